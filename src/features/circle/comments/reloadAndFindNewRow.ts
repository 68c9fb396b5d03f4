import type { Flag } from '@/apis/records/common'
import type { PagedListState } from '@/composables'

/** The current user has written the row if one of these fields is set. */
interface WrittenRow {
  /** Only in lists of the circle. */
  isMyself?: Flag
  /** Only in lists of homework. */
  own?: boolean
}

/**
 * Reloads a list after the user has written a comment or reply, and returns the new row. The server may put new rows at
 * the end, on a page that isn't loaded yet. The row is then looked up with `loadAllRows` and added at the top of the
 * list, so that the user sees it.
 */
export async function reloadAndFindNewRow<Row extends WrittenRow>(
  list: PagedListState<Row>,
  loadAllRows: () => Promise<Row[]>,
): Promise<Row | undefined> {
  const keysBefore = new Set(list.rows.value.map(list.getKey))
  const isNewOwnRow = (row: Row) => (row.isMyself || row.own) && !keysBefore.has(list.getKey(row))

  await list.reload()
  const loadedRow = list.rows.value.find(isNewOwnRow)
  if (loadedRow || list.isComplete.value) return loadedRow

  // If this request fails, the new row only appears once the user has scrolled to it.
  const allRows = await loadAllRows().catch(() => [])
  // Among the rows that aren't loaded may be older ones of the same user. The newest comes last.
  const newRow = allRows.filter(isNewOwnRow).at(-1)
  if (newRow) list.prependRow(newRow)
  return newRow
}
