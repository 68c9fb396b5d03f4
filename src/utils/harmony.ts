/** The app's pages also run as web pages inside the Harmony shell, another app of the platform. */

const SHELL = 'VLMR-HarmonyShell/1.0'
const MAX_PROMOTER_ID = 2_147_483_647

export const isHarmonyShell = (userAgent?: string) => (userAgent ?? '').trim().split(/\s+/).includes(SHELL)

/**
 * Returns the id of the user who gets the credit for a purchase. The shell's server accepts only positive whole
 * numbers, so in the shell any other id becomes an empty string.
 */
export function toShellPromoterId<T>(id: T, isInShell: boolean): T | '' {
  if (!isInShell) return id
  const isNumeric = typeof id === 'number' || (typeof id === 'string' && /^\d+$/.test(id))
  const number = isNumeric ? Number(id) : NaN
  const isAccepted = Number.isInteger(number) && number >= 1 && number <= MAX_PROMOTER_ID
  return isAccepted ? id : ''
}
