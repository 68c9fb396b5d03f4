/**
 * Checks to which site a web address leads. Always compare parsed origins: `https://ours.example@theirs.example` starts
 * like our own address but leads to another site.
 */

export const isHttpUrl = (address: string) => /^https?:\/\//i.test(address)

export const normalizeBaseUrl = (site: unknown) =>
  String(site ?? '')
    .trim()
    .replace(/\/+$/, '')

/** Returns an empty string for everything that isn't a web address. */
export function getHttpOrigin(address: string): string {
  try {
    const { protocol, origin } = new URL(address)
    return /^https?:$/.test(protocol) ? origin : ''
  } catch {
    return ''
  }
}

/** Compares origins only, so the sites may contain a path. */
export function isOnAnySite(address: string, sites: readonly string[]): boolean {
  const origin = getHttpOrigin(address)
  return origin !== '' && sites.some((site) => getHttpOrigin(site) === origin)
}

/**
 * Adds a path that comes from outside, such as from a link, to a site. Returns `undefined` if the result would lead to
 * another site.
 */
export function buildSiteUrl(site: string, path: string): string | undefined {
  const address = site + path
  return path.startsWith('/') && isOnAnySite(address, [site]) ? address : undefined
}

/**
 * Adds data about the user to an address, but only if it is on a trusted site. The data goes to the very end, even
 * after a "#", because the platform's web pages read their query there.
 */
export function appendUserData(
  address: string,
  trustedSites: readonly string[],
  data: Record<string, string | number | null | undefined>,
): string {
  if (!isOnAnySite(address, trustedSites)) return address
  const query = Object.entries(data).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
  const separator = address.includes('?') ? '&' : '?'
  return address + separator + query.join('&')
}
