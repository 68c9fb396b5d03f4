/** The number of rows that the lists about volunteers, consultees and archives load at once. */
export const PAGE_SIZE = 30
