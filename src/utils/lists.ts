/** The rows of an answer: what is no list holds nothing, and a gap in a list is no row. */
export const listOf = <T>(list: T[] | null | undefined): NonNullable<T>[] =>
  Array.isArray(list) ? list.filter((row): row is NonNullable<T> => row !== null && row !== undefined) : []

export type Placed<T> = T & { place: number }

/** Numbers a page of rows through all pages, from 1: for rankings, and as the key of rows that have no id. */
export const placed = <T>(rows: T[] | null | undefined, page: number, size: number): Array<Placed<T>> =>
  listOf(rows).map((row, i) => ({ ...row, place: (page - 1) * size + i + 1 }))

/** What the server has said of a row: its number and a made-up key differ on each page. */
const saidOf = (row: unknown) =>
  JSON.stringify(row, (name, value) => (name === 'place' || name === 'key' ? undefined : value))

/**
 * Whether a page is the one before it once more: some servers send their last page for every page behind it. Where only
 * their place tells rows apart and all of them are alike, they count as new: a ranking may end in many "微信用户".
 */
export const comesAgain = <T>(page: T[], before: T[], key: (row: T) => unknown = saidOf): boolean =>
  page.length > 0 &&
  page.length === before.length &&
  page.every((row, i) => key(row) === key(before[i]) || saidOf(row) === saidOf(before[i])) &&
  (key(page[0]) === key(before[0]) || new Set(page.map(saidOf)).size > 1)
