import { CONFIRMATION_TYPE, PERIOD_STATUS } from '../../src/apis/records/performanceSheets'
import { rejectRequest, type Call } from '../core/endpoints'
import { DAY } from '../core/time'
import { requireRole } from '../database/account/roles'
import { getConfirmations } from '../database/referral/periods'
import { findOwnAccount } from '../database/referral/sales'
import { sumCommissionsByAccount } from './performanceFields'
import { filterSheet, type PerformanceSheet } from './performanceSheets'

/** A manager confirms the figures of each period, or reports that they are wrong. */

const MAX_CONFIRMATION_DELAY_MS = 30 * DAY

export function getConfirmationStatus(call: Call, sheet: PerformanceSheet) {
  requireRole(call, 'manager')
  const { db } = call
  const { period } = sheet
  if (period && getConfirmations(db).has(period.key)) return { status: PERIOD_STATUS.CONFIRMED, remainingTime: 0 }
  if (!period || period.startsAt > db.now()) return { status: PERIOD_STATUS.TOO_EARLY, remainingTime: 0 }

  const ownSales = filterSheet(sheet, (sale) => findOwnAccount(sale) !== undefined)
  const isNegative = sumCommissionsByAccount(ownSales).some(({ payableCents }) => payableCents < 0)
  const remainingMs = period.startsAt + MAX_CONFIRMATION_DELAY_MS - db.now()
  return {
    status: isNegative ? PERIOD_STATUS.NEGATIVE : PERIOD_STATUS.OPEN,
    remainingTime: Math.max(0, Math.ceil(remainingMs / 1000)),
  }
}

export function confirmPeriod(call: Call, sheet: PerformanceSheet) {
  const { db, fields } = call
  const { remark = '' } = fields
  const type = Number(fields.type)
  if (getConfirmationStatus(call, sheet).status !== PERIOD_STATUS.OPEN) rejectRequest('本期当前不能确认')
  if (type !== CONFIRMATION_TYPE.CORRECT && type !== CONFIRMATION_TYPE.INCORRECT) rejectRequest('确认信息不能为空')
  if (type === CONFIRMATION_TYPE.INCORRECT && !remark.trim()) rejectRequest('备注不能为空')
  // Only an existing period has the status `OPEN`.
  const period = sheet.period!
  getConfirmations(db).set(period.key, { confirmedAt: db.now(), type, remark })
  return true
}
