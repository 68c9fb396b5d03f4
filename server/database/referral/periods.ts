import { VERDICT } from '../../../src/apis/records/referral'
import { DAY } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { findActivity, practiceRecords, type Activity } from '../practice/activities'
import { trainings } from '../training/trainings'

/** A run of a class or a training. A company gets its figures for each period. Its sales end when it starts. */
export interface Period {
  key: string
  /** Periods with the same series follow each other. A late refund of one is deducted in the next. */
  series: string
  startsAt: number
}

export const classKey = (runId: number | string) => `class ${runId}`
export const trainingKey = (id: number | string) => `training ${id}`

const ACTIVITY_TYPE = { OFFLINE: 1, ONLINE: 2 }
export const getActivityType = (run: Activity) =>
  run.deliveryMode === 'OFFLINE' ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE

/** The earliest period is the first. */
function getPeriods(db: Database): Period[] {
  const classPeriods = practiceRecords(db).activities.map(({ id, strategyId, startsAt }) => ({
    key: classKey(id),
    series: `strategy ${strategyId}`,
    startsAt,
  }))
  const trainingPeriods = trainings(db).map(({ id, startsAt }) => ({
    key: trainingKey(id),
    series: 'trainings',
    startsAt,
  }))
  return [...classPeriods, ...trainingPeriods].sort((a, b) => a.startsAt - b.startsAt)
}

export const findPeriod = (db: Database, key: string) => getPeriods(db).find((one) => one.key === key)

interface Confirmation {
  time: number
  /** One of `VERDICT`. */
  verdict: number
  remark: string
}

const CONFIRMED_RUN = 403
/** By the key of the period. */
export const confirmations = defineTable((db) => {
  const time = findActivity(db, CONFIRMED_RUN)!.startsAt + 20 * DAY
  return new Map<string, Confirmation>([[classKey(CONFIRMED_RUN), { time, verdict: VERDICT.RIGHT, remark: '' }]])
})

/** Returns the period in which a refund is deducted: the first of the series that wasn't confirmed yet, because confirmed figures don't change. */
export function findDeductionPeriod(db: Database, own: Period, refunded: number): Period | undefined {
  const series = getPeriods(db).filter((one) => one.series === own.series)
  return series
    .slice(series.findIndex(({ key }) => key === own.key))
    .find(({ key }) => (confirmations(db).get(key)?.time ?? Infinity) > refunded)
}
