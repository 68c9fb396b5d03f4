type Count = number | string | null | undefined

// The unit 万 is ten thousand. Smaller counts stay the same.

/** Writes 15999 as 1.6万, rounded to one decimal. */
export function formatCount<T extends Count>(count: T): T | string {
  return Number(count) >= 10000 ? formatTenThousands(Math.round(Number(count) / 1000)) : count
}

/** Writes 15999 as 1.5万, without the further decimals. */
export function formatCountRoundedDown<T extends Count>(count: T): T | string {
  return Number(count) >= 10000 ? formatTenThousands(Math.floor(Number(count) / 1000)) : count
}

const formatTenThousands = (thousands: number) => `${(thousands / 10).toFixed(1)}万`

/** The text beside a like or comment button: the count, or the label if there are none yet. */
export const formatCountOrLabel = (count: Count, label: string) =>
  Number(count) > 0 ? formatCountRoundedDown(count) : label

/** Adds one to a count that may be formatted already. 1.5万 stays the same. */
export const incrementCount = (count: Count) => (String(count).includes('万') ? count! : Number(count ?? 0) + 1)

export const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(value, max))

/** Converts a color: `rgb(16, 157, 201)` becomes `#109dc9`. Other strings stay the same. */
export function rgbToHex(color: string): string {
  const match = /^\s*rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)/i.exec(color)
  if (!match) return color
  const [, ...channels] = match
  return `#${channels.map((channel) => Number(channel).toString(16).padStart(2, '0')).join('')}`
}

/** Sorts the entries of a record by their value, the largest first. */
export function sortObj<T>(record: Record<string, T>): Record<string, T> {
  return Object.fromEntries(Object.entries(record).sort(([, a], [, b]) => Number(b) - Number(a) || 0))
}

// The platform's names for these functions.
export { formatCount as tenThousand, formatCountRoundedDown as newTenThousand, rgbToHex as colorRGBtoHex }
