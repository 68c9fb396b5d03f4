/** How many rows the lists of volunteers, consultees and archive entries load at once. */
export const PAGE_SIZE = 30
