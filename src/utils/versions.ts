/** 1 if the first version is newer, -1 if it is older. */
type Comparison = 1 | 0 | -1

/** Compares versions such as "4.10.2". Parts that are missing or no number count as 0. */
export function compareVersions(a: string, b: string): Comparison {
  const partsA = a.split('.')
  const partsB = b.split('.')
  for (let i = 0; i < Math.max(partsA.length, partsB.length); i++) {
    const difference = (Number.parseInt(partsA[i], 10) || 0) - (Number.parseInt(partsB[i], 10) || 0)
    if (difference) return difference > 0 ? 1 : -1
  }
  return 0
}

/**
 * Compares two versions that consist of numbers and dots. Returns `undefined` if one of them contains anything else.
 */
export function compareNumericVersions(a: unknown, b: unknown): Comparison | undefined {
  const partsA = parseParts(a)
  const partsB = parseParts(b)
  if (!partsA || !partsB) return undefined
  for (let i = 0; i < Math.max(partsA.length, partsB.length); i++) {
    const partA = partsA[i] ?? 0n
    const partB = partsB[i] ?? 0n
    if (partA !== partB) return partA > partB ? 1 : -1
  }
  return 0
}

const parseParts = (version: unknown) =>
  typeof version === 'string' && /^\d+(\.\d+)*$/.test(version) ? version.split('.').map(BigInt) : undefined

/**
 * Whether the iOS app shows the content that is hidden while Apple reviews a new version. During a review, the
 * installed app is newer than the one in the App Store.
 */
export const shouldShowIosHomeConfig = (installed: unknown, online: unknown) =>
  compareNumericVersions(installed, online) !== 1
