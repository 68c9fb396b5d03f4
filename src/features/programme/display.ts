/** Many classes and groups are named by a number alone, to which this adds the unit: `3班`. The number 0 means none. */
function formatName(value: unknown, unit: string): string {
  const name = String(value ?? '').trim()
  if (name === '0') return ''
  const isNumber = /^\d+$/.test(name)
  return isNumber ? name + unit : name
}
export const displayClassName = (value: unknown) => formatName(value, '班')
export const displayGroupName = (value: unknown) => formatName(value, '组')

export const displayScore = (value: unknown) => (Number.isFinite(value) ? String(value) : '—')
