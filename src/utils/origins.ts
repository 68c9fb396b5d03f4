/**
 * Compares and builds URLs of websites. A site is given by any of its URLs: only the origin counts, so the URL may
 * contain a path. Always compare parsed origins: `https://ours.example@theirs.example` starts like our own URL but
 * leads to another site.
 */

/** Tests only how the text begins. The rest of the URL may be invalid. */
export const isHttpUrl = (text: string) => /^https?:\/\//i.test(text)

/** Prepares a URL from the settings or from the server, so that a path can be added. A missing one becomes empty. */
export const normalizeBaseUrl = (url: unknown) =>
  String(url ?? '')
    .trim()
    .replace(/\/+$/, '')

/** Returns an empty string for everything that isn't a valid http or https URL. */
export function getHttpOrigin(url: string): string {
  try {
    const { protocol, origin } = new URL(url)
    return /^https?:$/.test(protocol) ? origin : ''
  } catch {
    return ''
  }
}

export function isOnAnySite(url: string, sites: readonly string[]): boolean {
  const origin = getHttpOrigin(url)
  return origin !== '' && sites.some((site) => getHttpOrigin(site) === origin)
}

/**
 * Adds a path that comes from outside, such as from a link, to the URL of a site, which has no slash at its end.
 * Returns `undefined` if the result would lead to another site.
 */
export function buildSiteUrl(site: string, path: string): string | undefined {
  const url = site + path
  return path.startsWith('/') && isOnAnySite(url, [site]) ? url : undefined
}

/**
 * Adds data about the user to a URL, but only if it is on a trusted site. The data goes to the very end, even after a
 * "#", because the platform's web pages read their parameters there.
 */
export function appendUserData(
  url: string,
  trustedSites: readonly string[],
  data: Record<string, string | number | null | undefined>,
): string {
  if (!isOnAnySite(url, trustedSites)) return url
  const query = Object.entries(data).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
  const separator = url.includes('?') ? '&' : '?' // A "?" before the "#" counts, too.
  return url + separator + query.join('&')
}
