export type Placed<T> = T & { place: number }

/** Numbers a page of rows through all pages, from 1: for rankings, and as the key of rows that have no id. */
export const placed = <T>(rows: T[], page: number, size: number): Array<Placed<T>> =>
  Array.from(rows, (row, i) => ({ ...row, place: (page - 1) * size + i + 1 }))
