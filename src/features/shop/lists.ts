/** How the shop's long lists page and end. */
export const PAGE_SIZE = 20
export const LIST_END = '~没有更多数据了~'
/** Px of scrolling before the way back to the top is offered. */
export const TO_TOP_AFTER = 1000
