/** Packages come over HTTPS only; answers the address without blanks around it, or nothing. */
export function httpsAddress(address: unknown): string | undefined {
  const text = typeof address === 'string' ? address.trim() : ''
  return /^https:\/\/\S+$/i.test(text) ? text : undefined
}
