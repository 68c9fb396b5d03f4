import type { Fields } from '@/apis/http'
import { getPlanLog } from '@/apis/plans'
import type { PlanLogEntry } from '@/apis/records/plans'
import { usePagedList, type PagedListState } from '@/composables'
import { toList } from '@/utils/lists'

export type PlanLogRow = PlanLogEntry & {
  /**
   * The user has expanded the comments. This is stored in the row, because `LogList` only renders the rows that are on
   * screen. Their components lose their state when the user scrolls.
   */
  showAll?: boolean
}

export interface PlanLog extends PagedListState<PlanLogRow> {
  /** Loads an entry again. Resolves with `undefined` if it is no longer in the log. */
  fetchEntry(id: number): Promise<PlanLogEntry | undefined>
}

const PAGE_SIZE = 30

/**
 * The check-ins of a plan's members, for `LogList`. The filter contains the fields that `getPlanLog` expects besides
 * the page.
 */
export function usePlanLog(getFilter: () => Fields, { immediate = true } = {}): PlanLog {
  const fetchPage = async (page: number, fields: Fields) =>
    toList(await getPlanLog({ ...fields, currentPage: page, pageSize: PAGE_SIZE }))

  const log = usePagedList<PlanLogRow, Fields>({
    immediate,
    size: PAGE_SIZE,
    getFilter,
    getKey: ({ id }) => id,
    load: ({ page, filter }) => fetchPage(page, filter),
  })

  async function fetchEntry(id: number) {
    // Entries that were added since may have moved this one to the next page.
    const lastPage = Math.ceil(log.rows.value.length / PAGE_SIZE) + 1
    for (let page = 1; page <= lastPage; page++) {
      const rows = await fetchPage(page, getFilter())
      const entry = rows.find((row) => row.id === id)
      if (entry || rows.length < PAGE_SIZE) return entry
    }
    return undefined
  }

  return { ...log, fetchEntry }
}
