import { getPlanLog } from '@/apis/activity'
import type { Fields } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { usePaged, type Paged } from '@/habits'
import { listOf } from '@/utils/lists'

/** Rows out of sight are taken off the page, so each remembers here whether its comments are unfolded. */
export type LogRow = PlanLogEntry & { showAll?: boolean }
export interface Log extends Paged<LogRow> {
  /** An entry as the server has it now; nothing where it has left the log. */
  find(id: number): Promise<PlanLogEntry | undefined>
}

const SIZE = 30

/** A plan's check-ins; `LogList` draws them. */
export function useLog(filter: () => Fields, { now = true } = {}): Log {
  const fetchPage = async (page: number, asked: Fields) =>
    listOf(await getPlanLog({ ...asked, currentPage: page, pageSize: SIZE }))
  const log = usePaged<LogRow, Fields>({
    now,
    size: SIZE,
    filter,
    key: ({ id }) => id,
    load: ({ page, filter }) => fetchPage(page, filter),
  })

  async function find(id: number) {
    // New entries may have moved it on by a page.
    const last = Math.ceil(log.rows.value.length / SIZE) + 1
    for (let page = 1; page <= last; page++) {
      const rows = await fetchPage(page, filter())
      const found = rows.find((row) => row.id === id)
      if (found || rows.length < SIZE) return found
    }
  }
  return { ...log, find }
}
