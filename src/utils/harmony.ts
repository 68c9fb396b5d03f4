/** The pages also run as web pages inside the Harmony shell, whose server takes only whole numbers as promoters. */

const SHELL = 'VLMR-HarmonyShell/1.0'
const LARGEST = 2_147_483_647

export const isHarmonyShell = (userAgent?: string) => (userAgent ?? '').trim().split(/\s+/).includes(SHELL)

export function promoterFor<T>(id: T, inShell: boolean): T | '' {
  const number = typeof id === 'number' || (typeof id === 'string' && /^\d+$/.test(id)) ? Number(id) : NaN
  return !inShell || (Number.isInteger(number) && number >= 1 && number <= LARGEST) ? id : ''
}
