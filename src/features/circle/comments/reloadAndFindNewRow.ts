import type { Flag } from '@/apis/records/common'
import type { PagedListState } from '@/composables'

interface WrittenRow {
  /** The current user has written the row. Lists of the circle have this field. */
  isMyself?: Flag
  /** The same in lists of homework. */
  own?: boolean
}

/**
 * Reloads a list after the user has written a comment or reply, and returns the new row. New rows may come last, on a
 * page that isn't loaded. Then the row is found with `loadAllRows` and added at the top of the list, so that the user
 * sees it.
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

  // If this fails, the list only lacks the new row until it is loaded completely.
  const allRows = await loadAllRows().catch(() => [])
  const newestRow = allRows.filter(isNewOwnRow).at(-1)
  if (newestRow) list.prependRow(newestRow)
  return newestRow
}
