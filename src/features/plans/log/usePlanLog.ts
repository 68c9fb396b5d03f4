import type { Fields } from '@/apis/http'
import { getPlanLog } from '@/apis/plans'
import type { PlanCheckIn } from '@/apis/records/plans'
import { usePagedList, type PagedListState } from '@/composables'
import { toList } from '@/utils/lists'

export type PlanLogRow = PlanCheckIn & {
  /**
   * Whether the user has expanded the comments. This is stored in the row, because `LogList` only renders the rows that
   * are on screen. Their components lose their state when the user scrolls.
   */
  showAll?: boolean
}

export interface PlanLog extends PagedListState<PlanLogRow> {
  /** Loads an entry again. Resolves with `undefined` if it is no longer in the log. */
  fetchEntry(id: number): Promise<PlanCheckIn | undefined>
}

const PAGE_SIZE = 30

/**
 * The check-ins of a plan's members, for `LogList`. `getFilter` returns the fields that select them in a request for
 * `getPlanLog`: `planId`, `type` and `selectDay`. With `immediate: false`, nothing is loaded until the caller calls
 * `reload`.
 */
export function usePlanLog(getFilter: () => Fields, { immediate = true } = {}): PlanLog {
  const fetchPage = async (page: number, filter: Fields) =>
    toList(await getPlanLog({ ...filter, currentPage: page, pageSize: PAGE_SIZE }))

  const log = usePagedList<PlanLogRow, Fields>({
    immediate,
    size: PAGE_SIZE,
    getFilter,
    getKey: ({ id }) => id,
    load: ({ page, filter }) => fetchPage(page, filter),
  })

  /** Searches the pages that have been loaded, and the next one, because the server can't send a single entry. */
  async function fetchEntry(id: number) {
    // New check-ins may have moved the entry to the page after the last one that was loaded.
    const maxPage = Math.ceil(log.rows.value.length / PAGE_SIZE) + 1
    for (let page = 1; page <= maxPage; page++) {
      const rows = await fetchPage(page, getFilter())
      const entry = rows.find((row) => row.id === id)
      if (entry) return entry
      const isLastPage = rows.length < PAGE_SIZE
      if (isLastPage) return undefined
    }
    return undefined
  }

  return { ...log, fetchEntry }
}
