/** A manager confirms the figures of each period, or reports that they are wrong. Either is possible only once. */

import { CONFIRMATION_TYPE, PERIOD_STATUS } from '../../src/apis/records/performanceSheets'
import { throwRejection, type Call } from '../core/endpoints'
import { DAY } from '../core/time'
import { requireRole } from '../database/account/roles'
import { getConfirmations } from '../database/referral/periods'
import { isOwnSale } from '../database/referral/commissions'
import { filterSheet, sumCommissionsByAccount, type PerformanceSheet } from './performanceSheets'

/** Managers should confirm a period within this time after its start. They can still do so later. */
const CONFIRMATION_TIME_MS = 30 * DAY

/** Returns whether the manager can confirm the period of a sheet, and how many seconds are left for it. */
export function getConfirmationStatus(call: Call, sheet: PerformanceSheet) {
  requireRole(call, 'manager')
  const { db } = call
  const { period } = sheet
  if (!period || period.startsAt > db.now()) return { status: PERIOD_STATUS.TOO_EARLY, remainingTime: 0 }
  if (getConfirmations(db).has(period.key)) return { status: PERIOD_STATUS.CONFIRMED, remainingTime: 0 }

  const ownCommissions = sumCommissionsByAccount(filterSheet(sheet, isOwnSale))
  const isNegative = ownCommissions.some(({ payableCents }) => payableCents < 0)
  const remainingMs = period.startsAt + CONFIRMATION_TIME_MS - db.now()
  return {
    status: isNegative ? PERIOD_STATUS.NEGATIVE : PERIOD_STATUS.OPEN,
    remainingTime: Math.max(0, Math.ceil(remainingMs / 1000)),
  }
}

/** Stores what the manager says about the figures: that they are correct, or why they are wrong. */
export function submitConfirmation(call: Call, sheet: PerformanceSheet) {
  requireRole(call, 'manager')
  const { db, fields } = call
  const { remark = '' } = fields
  const type = Number(fields.type)
  const { period } = sheet
  const isOpen = getConfirmationStatus(call, sheet).status === PERIOD_STATUS.OPEN
  if (!period || !isOpen) return throwRejection('本期当前不能确认')
  if (type !== CONFIRMATION_TYPE.CORRECT && type !== CONFIRMATION_TYPE.INCORRECT) {
    return throwRejection('确认信息不能为空')
  }
  if (type === CONFIRMATION_TYPE.INCORRECT && !remark.trim()) return throwRejection('备注不能为空')
  getConfirmations(db).set(period.key, { confirmedAt: db.now(), type, remark })
  return true
}
