/** Classes and groups often go by their number alone; 0 is none. */
function numbered(value: unknown, unit: string): string {
  const name = String(value ?? '').trim()
  if (name === '0') return ''
  return /^\d+$/.test(name) ? name + unit : name
}
export const displayClassName = (value: unknown) => numbered(value, '班')
export const displayGroupName = (value: unknown) => numbered(value, '组')

export const displayScore = (value: unknown) => (Number.isFinite(value) ? String(value) : '—')
