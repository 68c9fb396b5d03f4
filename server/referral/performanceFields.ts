import { TICKET_STATE } from '../../src/apis/records/performanceSheets'
import type { Database } from '../core/database'
import { sumBy } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { formatYuan } from '../database/payment/orders'
import { getConfirmations } from '../database/referral/periods'
import {
  calculateCommissionCents,
  COMPANY_ACCOUNTS,
  findRecommendedCompany,
  getCommissionAccountId,
  type Sale,
} from '../database/referral/sales'
import { findAssistant } from '../database/training/assistants'
import { filterSheet, type PerformanceSheet } from './performanceSheets'

/** Converts performance sheets to the fields that the server sends. */

/** The sheet of an assistant contains no commissions, and that of a training none for recommended companies. */
const NO_COMMISSIONS = {
  countCommission: undefined,
  countCommissionCompany: undefined,
  countActualCommission: undefined,
  countActualCommissionCompany: undefined,
  countRecommendCommission: undefined,
  countRecommendCommissionCompany: undefined,
  countActualRecommendCommission: undefined,
  countActualRecommendCommissionCompany: undefined,
}

export function toPerformanceFields({ sales }: PerformanceSheet) {
  const validSales = sales.filter(({ refundedAt }) => !refundedAt)
  return {
    ...NO_COMMISSIONS,
    countPerformance: formatYuan(sumBy(validSales, ({ paidCents }) => paidCents)),
    personQuantity: validSales.length,
  }
}

// Commissions

/** The field that contains the name of an account. It differs between classes and trainings. */
type AccountNameField = 'companyName' | 'companyPublicName'

/** Returns the commissions of each account, without accounts that have neither sales nor refunds. */
export function sumCommissionsByAccount(sheet: PerformanceSheet) {
  const accounts = COMPANY_ACCOUNTS.map(({ id, name }) => {
    const { sales, refundedSales } = filterSheet(sheet, (sale) => getCommissionAccountId(sale) === id)
    const earnedCents = sumBy(sales, calculateCommissionCents)
    const deductedCents = sumBy(refundedSales, calculateCommissionCents)
    return { id, name, earnedCents, payableCents: earnedCents - deductedCents, hasDeductions: refundedSales.length > 0 }
  })
  return accounts.filter(({ earnedCents, hasDeductions }) => earnedCents > 0 || hasDeductions)
}

/** Returns the commissions for the company's own sales, before and after the deductions for refunds. */
export function toCompanyFields(sheet: PerformanceSheet, nameField: AccountNameField) {
  const commissions = toCommissionTotals(sheet, nameField)
  return {
    ...toPerformanceFields(sheet),
    countCommission: commissions.earnedTotal,
    countCommissionCompany: commissions.earnedRows,
    countActualCommission: commissions.payableTotal,
    countActualCommissionCompany: commissions.payableRows,
  }
}

/**
 * Like `toCompanyFields`, but for the sales of recommended companies. Only sheets of classes contain these commissions.
 */
export function toRecommendationFields(sheet: PerformanceSheet) {
  const commissions = toCommissionTotals(sheet, 'companyName')
  return {
    countRecommendCommission: commissions.earnedTotal,
    countRecommendCommissionCompany: commissions.earnedRows,
    countActualRecommendCommission: commissions.payableTotal,
    countActualRecommendCommissionCompany: commissions.payableRows,
  }
}

function toCommissionTotals(sheet: PerformanceSheet, nameField: AccountNameField) {
  const accounts = sumCommissionsByAccount(sheet)
  const toRow = (account: { id: number; name: string }, cents: number, hasAbatement?: boolean) => ({
    companyName: undefined,
    companyPublicName: undefined,
    [nameField]: account.name,
    publicId: account.id,
    amount: cents / 100,
    hasAbatement,
  })
  return {
    earnedTotal: formatYuan(sumBy(accounts, ({ earnedCents }) => earnedCents)),
    earnedRows: accounts.map((account) => toRow(account, account.earnedCents)),
    payableTotal: formatYuan(sumBy(accounts, ({ payableCents }) => payableCents)),
    payableRows: accounts.map((account) => toRow(account, account.payableCents, account.hasDeductions)),
  }
}

// Buyers

export const toBuyerRows = (db: Database, { sales }: PerformanceSheet) =>
  sales.map((sale) => ({
    ...toPurchaseFields(sale),
    type: sale.type,
    isConfirm: Number(getConfirmations(db).has(sale.period.key)),
    orderState: Number(Boolean(sale.refundedAt)),
    refundPrice: sale.refundedAt && sale.paidCents / 100,
    state: getTicketState(sale),
  }))

function getTicketState({ refundedAt, hasSignedIn }: Sale): number {
  if (refundedAt) return TICKET_STATE.REFUNDED
  return hasSignedIn ? TICKET_STATE.SIGNED_IN : TICKET_STATE.NOT_SIGNED_IN
}

const toPurchaseFields = (sale: Sale) => ({
  buyerName: sale.buyerName,
  mobile: sale.buyerPhone,
  commission: calculateCommissionCents(sale) / 100,
  payAmount: sale.paidCents / 100,
  payTime: inMilliseconds(sale.paidAt),
  refundTime: inMilliseconds(sale.refundedAt),
  saleUserName: findAssistant(sale.assistantId)?.name,
})

// Deductions

/** The refunds that have reduced the commission of one account. */
export function toDeductionFields(sheet: PerformanceSheet, accountId: number) {
  const { refundedSales } = filterSheet(sheet, (sale) => getCommissionAccountId(sale) === accountId)
  return {
    deductionsAmount: formatYuan(sumBy(refundedSales, calculateCommissionCents)),
    deductionsList: refundedSales.map((sale) => ({
      ...toRefundedSaleFields(sale),
      title: sale.period.key === sheet.period?.key ? '本期退款扣减' : '往期退款扣减',
      status: 1,
    })),
  }
}

/** For a sale of a recommended company, the server sends the name of the company, but nothing about the buyer. */
function toRefundedSaleFields(sale: Sale) {
  const company = findRecommendedCompany(sale)
  if (!company) {
    return {
      ...toPurchaseFields(sale),
      refundAmount: sale.paidCents / 100,
      companyName: undefined,
      totalPrice: undefined,
    }
  }
  return {
    buyerName: undefined,
    mobile: undefined,
    payAmount: undefined,
    payTime: undefined,
    refundTime: undefined,
    refundAmount: undefined,
    saleUserName: undefined,
    companyName: company.name,
    totalPrice: sale.paidCents / 100,
    commission: calculateCommissionCents(sale) / 100,
  }
}
