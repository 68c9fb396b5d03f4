export const NOTHING_HERE = '/static/shop/order-empty.png'
export const NOTHING_SAID = '/static/mine/emptyBuy.png'

/** An answer that is no list counts as an empty one. */
export const listOf = <T>(answer: T[] | null | undefined): T[] => (Array.isArray(answer) ? answer : [])

export type Numbered<T> = T & { place: number }

/** Rows that have no id go by their place in the whole list. */
export const numbered = <T>(answer: T[] | null | undefined, page: number, size: number): Numbered<T>[] =>
  listOf(answer).map((row, i) => ({ ...row, place: (page - 1) * size + i }))
