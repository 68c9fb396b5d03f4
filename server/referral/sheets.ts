/*
 * Collects the sales and deductions of one period in a sheet, narrows it by role and search, and
 * computes the figures, rows and confirmation status from it. Filters apply to both lists alike,
 * so that commissions and deductions cover the same selection. Amounts stay in hundredths of a
 * yuan until a response field is built. A period can be confirmed once, and only while
 * `getConfirmationStatus` reports it as open.
 */
import { PERIOD_STATUS, TICKET_SALE, VERDICT } from '../../src/apis/records/referral'
import { requireRole } from '../database/account/roles'
import { rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { DAY, inMilliseconds } from '../core/time'
import type { Database } from '../core/database'
import { formatYuan } from '../database/payment/orders'
import { findAssistant } from '../database/training/assistants'
import { confirmations, findDeductionPeriod, type Period } from '../database/referral/periods'
import {
  findAccount,
  ACCOUNTS,
  calculateCommission,
  findRecommendedCompany,
  type Sale,
} from '../database/referral/sales'

/** The sales of a period, and the refunds that are deducted in it. Late refunds of earlier periods are among them. */
export interface Sheet {
  /**
   * Undefined if the request matches no period. Both lists are then empty.
   */
  period?: Period
  sales: Sale[]
  /**
   * Can overlap with `sales`: a sale refunded in its own period is in both lists, so its
   * commission is first earned and then subtracted.
   */
  deductions: Sale[]
}

/**
 * Deductions are picked from all sales, not just those of this period. If a sale of period A is
 * refunded and `findDeductionPeriod` returns period B, the sale stays in the `sales` of A and
 * appears in the `deductions` of B.
 */
export const createSheet = (db: Database, all: Sale[], period: Period | undefined): Sheet => ({
  period,
  sales: all.filter((sale) => sale.period.key === period?.key),
  deductions: all.filter(
    (sale) => period && sale.refunded && findDeductionPeriod(db, sale.period, sale.refunded)?.key === period.key,
  ),
})

export const filterSheet = ({ period, sales, deductions }: Sheet, keep: (sale: Sale) => unknown): Sheet => ({
  period,
  sales: sales.filter(keep),
  deductions: deductions.filter(keep),
})

function applySearch(sheet: Sheet, { searchField = '', countType }: Call['fields']) {
  // An empty `searchField` matches everybody, since each string includes the empty one.
  // `countType` arrives as text, so "0" still counts as a filter, while an empty or absent value
  // doesn't.
  const isAsked = ({ name, phone, kind }: Sale) =>
    (name.includes(searchField) || phone.includes(searchField)) && (!countType || kind === Number(countType))
  return filterSheet(sheet, isAsked)
}

/** For managers: the sales of the company's own assistants, with the filters that the app has sent. */
export function getCompanySheet(call: Call, sheet: Sheet): Sheet {
  requireRole(call, 'manager')
  const { salesUserId } = call.fields
  // Sales for which `findAccount` finds nothing are dropped even if the manager asks for that
  // assistant's id.
  const isOwn = (sale: Sale) => findAccount(sale) && (!salesUserId || sale.assistantId === Number(salesUserId))
  return applySearch(filterSheet(sheet, isOwn), call.fields)
}

export function getRecommendedSheet(call: Call, sheet: Sheet): Sheet {
  requireRole(call, 'manager')
  return filterSheet(sheet, findRecommendedCompany)
}

export function getOwnSheet(call: Call, sheet: Sheet): Sheet {
  // The id comes from the role check and not from the fields, so an assistant can't request the
  // sales of somebody else.
  const { userId } = requireRole(call, 'sales')
  return applySearch(
    filterSheet(sheet, ({ assistantId }) => assistantId === userId),
    call.fields,
  )
}

export function listSalesPeople(call: Call) {
  requireRole(call, 'manager')
  return ACCOUNTS.flatMap(({ staff }) => staff).map((id) => ({
    salesUserId: id,
    salesUserName: findAssistant(id)?.name,
  }))
}

/** The sheet of an assistant contains no commissions, and that of a training none for recommendations. */
const NO_COMMISSION = {
  countCommission: undefined,
  countCommissionCompany: undefined,
  countActualCommission: undefined,
  countActualCommissionCompany: undefined,
  countRecommendCommission: undefined,
  countRecommendCommissionCompany: undefined,
  countActualRecommendCommission: undefined,
  countActualRecommendCommissionCompany: undefined,
}
/**
 * Counts only sales without a refund, even if the refund is deducted in a later period. The
 * figures of a past period can therefore still shrink.
 */
export function toPerformanceFields({ sales }: Sheet) {
  const kept = sales.filter(({ refunded }) => !refunded)
  return {
    ...NO_COMMISSION,
    countPerformance: formatYuan(sumBy(kept, ({ paid }) => paid)),
    personQuantity: kept.length,
  }
}

/**
 * The account of the assistant takes precedence over that of the recommended company. A sale with
 * neither belongs to no account.
 */
const isPaidToAccount = (accountId: number) => (sale: Sale) =>
  (findAccount(sale)?.id ?? findRecommendedCompany(sale)?.accountId) === accountId

/**
 * Commission of refunded sales stays in `earned` and is taken off in `due`. With 500 earned and a
 * deduction of 800, `due` is -300. An account that has earned nothing remains in the list if it
 * has deductions, so that its negative amount stays visible.
 */
function sumByAccount(sheet: Sheet) {
  return ACCOUNTS.map(({ id, name }) => {
    const { sales, deductions } = filterSheet(sheet, isPaidToAccount(id))
    const earned = sumBy(sales, calculateCommission)
    return { id, name, earned, due: earned - sumBy(deductions, calculateCommission), deducted: deductions.length > 0 }
  }).filter(({ earned, deducted }) => earned || deducted)
}

/** The commissions before and after deductions, in total and for each account. `nameField` is the field for the name of an account. */
export function toCommissionFields(sheet: Sheet, nameField: 'companyName' | 'companyPublicName') {
  const accounts = sumByAccount(sheet)
  // Both name fields are present in each row, but only `nameField` has a value. `hasAbatement` is
  // left undefined in the rows before deductions.
  const row = (id: number, name: string, amount: number, hasAbatement?: boolean) => {
    const nameless = { companyName: undefined, companyPublicName: undefined }
    return { ...nameless, [nameField]: name, publicId: id, amount: amount / 100, hasAbatement }
  }
  return {
    earned: formatYuan(sumBy(accounts, ({ earned }) => earned)),
    earnedRows: accounts.map(({ id, name, earned }) => row(id, name, earned)),
    due: formatYuan(sumBy(accounts, ({ due }) => due)),
    dueRows: accounts.map(({ id, name, due, deducted }) => row(id, name, due, deducted)),
  }
}

/** The buyers of recommended companies aren't shown. */
const NO_PURCHASE = {
  buyerName: undefined,
  mobile: undefined,
  payAmount: undefined,
  payTime: undefined,
  refundTime: undefined,
  refundAmount: undefined,
  saleUserName: undefined,
}
const toPurchaseFields = (sale: Sale) => ({
  buyerName: sale.name,
  mobile: sale.phone,
  commission: calculateCommission(sale) / 100,
  payAmount: sale.paid / 100,
  payTime: inMilliseconds(sale.time),
  refundTime: inMilliseconds(sale.refunded),
  saleUserName: findAssistant(sale.assistantId)?.name,
})

/**
 * A refund takes precedence over attendance in `state`, and `refundPrice` is the full price.
 * `isConfirm` depends on the period of the sale itself.
 */
export const toBuyerRows = (db: Database, { sales }: Sheet) =>
  sales.map((sale) => ({
    ...toPurchaseFields(sale),
    type: sale.kind,
    isConfirm: Number(confirmations(db).has(sale.period.key)),
    orderState: Number(Boolean(sale.refunded)),
    refundPrice: sale.refunded && sale.paid / 100,
    state: sale.refunded ? TICKET_SALE.REFUNDED : sale.signedIn ? TICKET_SALE.SIGNED_IN : TICKET_SALE.NOT_SIGNED_IN,
  }))

export function toDeductionFields({ fields }: Call, sheet: Sheet) {
  // A missing `publicId` becomes NaN, which equals no account id, so the list is empty and the
  // total zero.
  const { deductions } = filterSheet(sheet, isPaidToAccount(Number(fields.publicId)))
  const deductionsList = deductions.map((sale) => {
    const company = findRecommendedCompany(sale)
    const about = company
      ? {
          ...NO_PURCHASE,
          companyName: company.name,
          totalPrice: sale.paid / 100,
          commission: calculateCommission(sale) / 100,
        }
      : { ...toPurchaseFields(sale), refundAmount: sale.paid / 100, companyName: undefined, totalPrice: undefined }
    // Compares the sale's own period with that of the sheet, to tell refunds of current sales from
    // those of earlier ones.
    return { ...about, title: sale.period.key === sheet.period?.key ? '本期退款扣减' : '往期退款扣减', status: 1 }
  })
  // The total adds up the commissions that are taken back, not the refunded prices.
  return { deductionsAmount: formatYuan(sumBy(deductions, calculateCommission)), deductionsList }
}

/**
 * Runs from the start of the period, so `remainingTime` is 0 from 30 days after that.
 */
const TIME_TO_CONFIRM_MS = 30 * DAY

export function getConfirmationStatus(call: Call, sheet: Sheet) {
  requireRole(call, 'manager')
  const { db } = call
  const { period } = sheet
  // Comes before the other checks, so a confirmed period keeps this status even if later refunds
  // make an account negative.
  if (period && confirmations(db).has(period.key)) return { status: PERIOD_STATUS.CONFIRMED, remainingTime: 0 }
  if (!period || period.startsAt > db.now()) return { status: PERIOD_STATUS.TOO_EARLY, remainingTime: 0 }
  // Only sales of the company's own assistants count here. One account below zero is enough, even
  // if the total is positive.
  const negative = sumByAccount(filterSheet(sheet, findAccount)).some(({ due }) => due < 0)
  return {
    status: negative ? PERIOD_STATUS.NEGATIVE : PERIOD_STATUS.OPEN,
    remainingTime: Math.max(0, Math.ceil((period.startsAt + TIME_TO_CONFIRM_MS - db.now()) / 1000)),
  }
}

export function confirmSheet(call: Call, sheet: Sheet) {
  const { db, fields } = call
  const verdict = Number(fields.type)
  const { remark = '' } = fields
  // This call also checks the role, so it has to come before anything is stored. Since a confirmed
  // period isn't open, a second confirmation can't overwrite the first.
  if (getConfirmationStatus(call, sheet).status !== PERIOD_STATUS.OPEN) rejectRequest('本期当前不能确认')
  if (verdict !== VERDICT.RIGHT && verdict !== VERDICT.WRONG) rejectRequest('确认信息不能为空')
  if (verdict === VERDICT.WRONG && !remark.trim()) rejectRequest('备注不能为空')
  // `period` exists here, because the status is open only with a period. A verdict of `WRONG` is
  // stored too, and also makes the period confirmed.
  confirmations(db).set(sheet.period!.key, { time: db.now(), verdict, remark })
  return true
}
