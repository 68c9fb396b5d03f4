import type { Flag } from '@/apis/records/common'
import type { PagedListState } from '@/composables'

/**
 * Both fields say whether the current user has written the row: the first in lists of the circle, the second for homework.
 */
interface WrittenRow {
  isMyself?: Flag
  own?: boolean
}

/**
 * Reloads a list after the user has written a comment or reply, and returns the new row. If it isn't on one of the loaded
 * pages, it is found with `loadAllRows` and added at the top of the list.
 */
export async function reloadAndFindNewRow<Row extends WrittenRow>(
  list: PagedListState<Row>,
  loadAllRows: () => Promise<Row[]>,
): Promise<Row | undefined> {
  const knownKeys = new Set(list.rows.value.map(list.key))
  const isNewOwnRow = (row: Row) => (row.isMyself || row.own) && !knownKeys.has(list.key(row))

  await list.reload()
  const loadedRow = list.rows.value.find(isNewOwnRow)
  if (loadedRow || list.isComplete.value) return loadedRow

  const allRows = await loadAllRows().catch(() => [])
  const newestRow = allRows.filter(isNewOwnRow).at(-1) // The oldest rows come first.
  if (newestRow) list.prependRow(newestRow)
  return newestRow
}
