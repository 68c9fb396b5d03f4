/** How the shop's long lists page and end. */
export const PAGE_SIZE = 20
export const LIST_END = '~没有更多数据了~'
