type Order = 1 | 0 | -1

/** Compares dotted versions part by part; what is missing or no number counts as 0. */
export function compareVersions(a: string, b: string): Order {
  const left = a.split('.')
  const right = b.split('.')
  for (let at = 0; at < Math.max(left.length, right.length); at++) {
    const difference = (Number.parseInt(left[at], 10) || 0) - (Number.parseInt(right[at], 10) || 0)
    if (difference) return difference > 0 ? 1 : -1
  }
  return 0
}

/** The strict form: no answer unless both are digits joined by dots. */
export function compareNumericVersions(a: unknown, b: unknown): Order | undefined {
  const left = groups(a)
  const right = groups(b)
  if (!left || !right) return undefined
  for (let at = 0; at < Math.max(left.length, right.length); at++) {
    const one = left[at] ?? 0n
    const other = right[at] ?? 0n
    if (one !== other) return one > other ? 1 : -1
  }
  return 0
}

const groups = (version: unknown) =>
  typeof version === 'string' && /^\d+(\.\d+)*$/.test(version) ? version.split('.').map(BigInt) : undefined

/** Hidden only while the installed app is newer than the published one, as it is during a review. */
export const shouldShowIosHomeConfig = (installed: unknown, online: unknown) =>
  compareNumericVersions(installed, online) !== 1
