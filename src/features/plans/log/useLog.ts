import { getPlanLog } from '@/apis/activity'
import type { Fields } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { usePaged, type Paged } from '@/habits'

/** Rows out of sight are taken off the page, so each remembers here whether its comments are unfolded. */
export type LogRow = PlanLogEntry & { showAll?: boolean }
export type Log = Paged<LogRow>

/** A plan's check-ins; `LogList` draws them. */
export const useLog = (filter: () => Fields, { now = true } = {}): Log =>
  usePaged<LogRow, Fields>({
    now,
    size: 30,
    filter,
    key: ({ id }) => id,
    load: ({ page, size, filter }) => getPlanLog({ ...filter, currentPage: page, pageSize: size }),
  })
