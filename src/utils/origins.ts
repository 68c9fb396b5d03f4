/** Who is behind a web address. Only parsed origins tell: `https://ours.example@theirs.example` begins like ours. */

export const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

/** A configured site, ready for a path to follow. */
export const baseOf = (site: unknown) =>
  String(site ?? '')
    .trim()
    .replace(/\/+$/, '')

/** Empty for anything but a web address. */
export function originOf(address: string): string {
  try {
    const { protocol, origin } = new URL(address)
    return /^https?:$/.test(protocol) ? origin : ''
  } catch {
    return ''
  }
}

/** Whether an address has the origin of one of these sites, which may be given with a path. */
export function isOnSite(address: string, sites: readonly string[]): boolean {
  const origin = originOf(address)
  return origin !== '' && sites.some((site) => originOf(site) === origin)
}

/** A site's address with a path from outside; nothing when that is no path, or would lead to somebody else. */
export function addressOnSite(site: string, path: string): string | undefined {
  const address = site + path
  return path.startsWith('/') && isOnSite(address, [site]) ? address : undefined
}

/**
 * Adds the member's data to an address on one of the trusted sites, and leaves any other as it is.
 * The values go to the very end, also behind a "#": that is where the platform's pages read their query.
 */
export function withMemberData(
  address: string,
  trusted: readonly string[],
  data: Record<string, string | number | null | undefined>,
): string {
  if (!isOnSite(address, trusted)) return address
  const pairs = Object.entries(data).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
  return `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}`
}
