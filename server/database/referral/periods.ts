/**
 * A period (期次) is one activity of a practical class, or one training. Sales are settled by period: after it has
 * started, the company that has sold the tickets confirms the figures of the period.
 */

import { CONFIRMATION_TYPE } from '../../../src/apis/records/performanceSheets'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { findActivity, getPracticeRecords } from '../practice/activities'
import { getTrainings } from '../training/trainings'

export interface Period {
  key: string
  /** The periods of a series follow each other. Refunds can be deducted in a later period of the same series. */
  series: string
  startsAt: number
}

/** An activity and a training can have the same id, so the key of a period says which of the two it is. */
export const getActivityPeriodKey = (activityId: number | string) => `activity ${activityId}`
export const getTrainingPeriodKey = (trainingId: number | string) => `training ${trainingId}`

/** Returns all periods, the earliest first. */
function getPeriods(db: Database): Period[] {
  const activityPeriods = getPracticeRecords(db).activities.map(({ id, strategyId, startsAt }) => ({
    key: getActivityPeriodKey(id),
    series: `class ${strategyId}`,
    startsAt,
  }))
  const trainingPeriods = getTrainings(db).map(({ id, startsAt }) => ({
    key: getTrainingPeriodKey(id),
    series: 'trainings',
    startsAt,
  }))
  return [...activityPeriods, ...trainingPeriods].sort((a, b) => a.startsAt - b.startsAt)
}

export const findPeriod = (db: Database, key: string) => getPeriods(db).find((period) => period.key === key)

interface Confirmation {
  confirmedAt: number
  /** Instead of confirming the figures, a company can report that they are incorrect. The remark then says why. */
  type: CodeOf<typeof CONFIRMATION_TYPE>
  remark: string
}

/** In the seed data, the company has confirmed the period of this activity. */
const CONFIRMED_ACTIVITY_ID = 403

/** The company's confirmations, by the key of the period. */
export const getConfirmations = defineTable((db) => {
  const { startsAt } = findActivity(db, CONFIRMED_ACTIVITY_ID)!
  const confirmation = { confirmedAt: startsAt + 20 * DAY, type: CONFIRMATION_TYPE.CORRECT, remark: '' }
  return new Map<string, Confirmation>([[getActivityPeriodKey(CONFIRMED_ACTIVITY_ID), confirmation]])
})

/**
 * Returns the period in which a refund is deducted. This is usually the period of the sale. But if the company had
 * already confirmed that period when the ticket was refunded, the refund is deducted in the next period of the series
 * that wasn't confirmed yet. Returns `undefined` until the series has such a period.
 */
export function findDeductionPeriod(db: Database, salePeriod: Period, refundedAt: number): Period | undefined {
  const periodsInSeries = getPeriods(db).filter(({ series }) => series === salePeriod.series)
  const saleIndex = periodsInSeries.findIndex(({ key }) => key === salePeriod.key)
  const wasConfirmedBeforeRefund = ({ key }: Period) => {
    const confirmation = getConfirmations(db).get(key)
    return confirmation !== undefined && confirmation.confirmedAt <= refundedAt
  }
  return periodsInSeries.slice(saleIndex).find((period) => !wasConfirmedBeforeRefund(period))
}
