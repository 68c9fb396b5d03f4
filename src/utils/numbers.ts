type Count = number | string | null | undefined

const inTenThousands = (tenths: number) => `${(tenths / 10).toFixed(1)}万`

/** From 10000 on rounded to one decimal: 15999 is 1.6万. */
export function tenThousand<T extends Count>(count: T): T | string {
  return Number(count) >= 10000 ? inTenThousands(Math.round(Number(count) / 1000)) : count
}

/** From 10000 on cut after one decimal: 15999 is 1.5万. */
export function newTenThousand<T extends Count>(count: T): T | string {
  return Number(count) >= 10000 ? inTenThousands(Math.floor(Number(count) / 1000)) : count
}

/** What stands beside a like or a comment: how many there are, or its word while there is none. */
export const countOr = (count: Count, word: string) => (Number(count) > 0 ? newTenThousand(count) : word)

/** A count as it is shown, after one more reader: one in ten thousands stays as it is. */
export const oneMore = (shown: Count) => (String(shown).includes('万') ? shown! : Number(shown ?? 0) + 1)

export const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** `rgb(16, 157, 201)` as `#109dc9`; any other text stays as it is. */
export function colorRGBtoHex(color: string): string {
  const parts = /^\s*rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)/i.exec(color)
  if (!parts) return color
  return `#${parts
    .slice(1)
    .map((part) => Number(part).toString(16).padStart(2, '0'))
    .join('')}`
}

/** The same entries, the largest value first. */
export function sortObj<T>(record: Record<string, T>): Record<string, T> {
  return Object.fromEntries(Object.entries(record).sort(([, a], [, b]) => Number(b) - Number(a) || 0))
}
