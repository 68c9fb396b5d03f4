/** The number of rows per request, in the long lists of the shop. */
export const PAGE_SIZE = 20

/** Appears below the last row of such a list. */
export const LIST_END_TEXT = '~没有更多数据了~'
