import { VERDICT } from '../../../src/apis/records/referral'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { runOf, runs, type Run } from '../practice/runs'
import { trainings } from '../training/trainings'

/** What a company's figures are drawn up for: a run of a class, or a training. Its sales end when it starts. */
export interface Period {
  key: string
  /** Periods of one series follow each other, and hand on what came too late for them. */
  series: string
  title: string
  starts: number
}

export const classKey = (runId: number | string) => `class ${runId}`
export const trainingKey = (id: number | string) => `training ${id}`

const ACTIVITY_TYPE = { OFFLINE: 1, ONLINE: 2 }
export const activityTypeOf = (run: Run) =>
  run.deliveryMode === 'OFFLINE' ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE

/** The earliest first. */
const periods = (world: World): Period[] =>
  [
    ...runs(world).all.map(({ id, strategyId, name, starts }) => ({
      key: classKey(id),
      series: `strategy ${strategyId}`,
      title: name,
      starts,
    })),
    ...trainings(world).map(({ id, title, starts }) => ({ key: trainingKey(id), series: 'trainings', title, starts })),
  ].sort((a, b) => a.starts - b.starts)

export const periodOf = (world: World, key: string) => periods(world).find((one) => one.key === key)

interface Confirmation {
  time: number
  /** One of `VERDICT`. */
  verdict: number
  remark: string
}

const CONFIRMED_RUN = 403
/** By the period's key. */
export const confirmations = slice((world) => {
  const time = runOf(world, CONFIRMED_RUN)!.starts + 20 * DAY
  return new Map<string, Confirmation>([[classKey(CONFIRMED_RUN), { time, verdict: VERDICT.RIGHT, remark: '' }]])
})

/** Confirmed figures stay as they are, so a later refund is deducted in the next period that was still open. */
export function periodDeducting(world: World, own: Period, refunded: number): Period | undefined {
  const series = periods(world).filter((one) => one.series === own.series)
  return series
    .slice(series.findIndex(({ key }) => key === own.key))
    .find(({ key }) => (confirmations(world).get(key)?.time ?? Infinity) > refunded)
}
