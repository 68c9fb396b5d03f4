/** Returns the rows of a response without gaps, or an empty list if the server sent no list. */
export const toList = <T>(list: T[] | null | undefined): NonNullable<T>[] =>
  Array.isArray(list) ? list.filter((row): row is NonNullable<T> => row !== null && row !== undefined) : []

export type Numbered<T> = T & { rowNumber: number }

/**
 * Numbers the rows of a page. The numbers start from 1 on the first page and continue on the next ones. Rankings show
 * them, and rows without an id use them as their key.
 */
export const numberRows = <T>(rows: T[] | null | undefined, page: number, size: number): Array<Numbered<T>> =>
  toList(rows).map((row, i) => ({ ...row, rowNumber: (page - 1) * size + i + 1 }))

/**
 * Whether the server has sent the previous page again, as some servers do instead of an empty page after the last one.
 * `getKey` returns what identifies a row.
 */
export function isRepeatedPage<T>(
  page: T[],
  previousPage: T[],
  getKey: (row: T) => unknown = serializeServerFields,
): boolean {
  if (page.length === 0 || page.length !== previousPage.length) return false
  const hasSameKey = (row: T, i: number) => getKey(row) === getKey(previousPage[i])
  const hasSameFields = (row: T, i: number) => serializeServerFields(row) === serializeServerFields(previousPage[i])
  if (!page.every((row, i) => hasSameKey(row, i) || hasSameFields(row, i))) return false

  // Rows without ids have a new row number on each page, so only their fields can be compared. That proves nothing if
  // all rows of the page are alike: a ranking, for example, may end with several pages of users called "微信用户".
  const areRowsDifferent = new Set(page.map(serializeServerFields)).size > 1
  return hasSameKey(page[0], 0) || areRowsDifferent
}

/** Converts a row to JSON, without the fields that the app adds, because they are different on each page. */
function serializeServerFields(row: unknown): string {
  return JSON.stringify(row, (name, value) => (name === 'rowNumber' || name === 'key' ? undefined : value))
}
