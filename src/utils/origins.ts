/**
 * Compares and builds URLs of websites. Two URLs belong to the same site if their origins are equal, whatever their
 * paths. Always compare parsed origins: `https://ours.example@theirs.example` starts like our own URL but leads to
 * another site.
 */

/** Whether a text begins like the URL of a website. The rest of the URL may be invalid. */
export const isHttpUrl = (text: string) => /^https?:\/\//i.test(text)

/**
 * Removes the slashes at the end and the spaces around a URL from the settings or from the server, so that a path can
 * be appended. Returns an empty string if there is no URL.
 */
export const normalizeBaseUrl = (url: unknown) =>
  String(url ?? '')
    .trim()
    .replace(/\/+$/, '')

/** Returns the origin of a URL, or an empty string for everything that isn't a valid http or https URL. */
export function getHttpOrigin(url: string): string {
  try {
    const { protocol, origin } = new URL(url)
    return /^https?:$/.test(protocol) ? origin : ''
  } catch {
    return ''
  }
}

export function isOnAnySite(url: string, siteUrls: readonly string[]): boolean {
  const origin = getHttpOrigin(url)
  return origin !== '' && siteUrls.some((siteUrl) => getHttpOrigin(siteUrl) === origin)
}

/**
 * Appends a path from outside, such as from a link, to `siteUrl`, which must not end with a slash. Returns `undefined`
 * if the path doesn't begin with a slash, or if the result would lead to another site.
 */
export function buildSiteUrl(siteUrl: string, path: string): string | undefined {
  const url = siteUrl + path
  return path.startsWith('/') && isOnAnySite(url, [siteUrl]) ? url : undefined
}

/**
 * Adds data about the user to a URL, but only if it is on a trusted site. The data goes to the very end, even after a
 * "#", because the platform's web pages read their parameters there.
 */
export function appendUserData(
  url: string,
  trustedSiteUrls: readonly string[],
  data: Record<string, string | number | null | undefined>,
): string {
  if (!isOnAnySite(url, trustedSiteUrls)) return url
  const query = Object.entries(data).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
  const separator = url.includes('?') ? '&' : '?'
  return url + separator + query.join('&')
}
