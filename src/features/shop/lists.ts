/** For the long lists of the shop: the rows per request, and the text below the last row. */
export const PAGE_SIZE = 20
export const LIST_END_TEXT = '~没有更多数据了~'
