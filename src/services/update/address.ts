/**
 * Returns the trimmed address, or `undefined` if it isn't an HTTPS address. Packages are never loaded over plain HTTP.
 */
export function parseHttpsUrl(address: unknown): string | undefined {
  const text = typeof address === 'string' ? address.trim() : ''
  return /^https:\/\/\S+$/i.test(text) ? text : undefined
}
