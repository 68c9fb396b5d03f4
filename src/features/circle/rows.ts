export const NOTHING_HERE = '/static/shop/order-empty.png'
export const NOTHING_SAID = '/static/mine/emptyBuy.png'

/** An answer that is no list counts as an empty one. */
export const listOf = <T>(answer: T[] | null | undefined): T[] => (Array.isArray(answer) ? answer : [])
