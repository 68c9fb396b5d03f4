/** How the class programme shows the names of classes and groups, and scores. */

/**
 * Returns the name of a class or group. Many have a number instead of a name, which gets a unit, as in `3班`. The number
 * 0 means that there is no class or group.
 */
function formatName(nameOrNumber: unknown, unit: string): string {
  const name = String(nameOrNumber ?? '').trim()
  if (name === '0') return ''
  const isNumber = /^\d+$/.test(name)
  return isNumber ? name + unit : name
}

export const displayClassName = (nameOrNumber: unknown) => formatName(nameOrNumber, '班')
export const displayGroupName = (nameOrNumber: unknown) => formatName(nameOrNumber, '组')

export const displayScore = (score: unknown) => (Number.isFinite(score) ? String(score) : '—')
