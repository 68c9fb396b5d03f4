/**
 * Converts performance sheets to the fields that the server sends. Totals are sent as text, and the amounts of single
 * rows as numbers. Fields without a value are `undefined`, because an endpoint has to return all fields of its type.
 */

import { TICKET_STATE } from '../../src/apis/records/performanceSheets'
import type { Database } from '../core/database'
import { sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { formatYuan } from '../database/payment/orders'
import { getConfirmations } from '../database/referral/periods'
import {
  calculateCommissionCents,
  findRecommendedCompany,
  getCommissionAccountId,
  type Sale,
} from '../database/referral/sales'
import { findAssistant } from '../database/training/assistants'
import { filterSheet, sumCommissionsByAccount, type PerformanceSheet } from './performanceSheets'

const toYuan = (cents: number) => cents / 100

// Totals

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

/** Returns how much was sold, and to how many buyers. */
export function toPerformanceFields({ sales }: PerformanceSheet) {
  const validSales = sales.filter(({ refundedAt }) => !refundedAt)
  return {
    ...NO_COMMISSIONS,
    countPerformance: formatYuan(sumBy(validSales, ({ paidCents }) => paidCents)),
    personQuantity: validSales.length,
  }
}

/** The field that contains the name of an account: `companyName` for classes, `companyPublicName` for trainings. */
type AccountNameField = 'companyName' | 'companyPublicName'

/**
 * Like `toPerformanceFields`, with the company's commissions before and after deductions. The sheet must contain only
 * the company's own sales.
 */
export function toOwnCommissionFields(sheet: PerformanceSheet, nameField: AccountNameField) {
  const commissions = summarizeCommissions(sheet, nameField)
  return {
    ...toPerformanceFields(sheet),
    countCommission: commissions.earnedTotal,
    countCommissionCompany: commissions.earnedRows,
    countActualCommission: commissions.payableTotal,
    countActualCommissionCompany: commissions.payableRows,
  }
}

/**
 * Returns the company's commissions for the sales of recommended companies. The sheet must contain only these sales.
 * The server sends them only for classes.
 */
export function toRecommendationFields(sheet: PerformanceSheet) {
  const commissions = summarizeCommissions(sheet, 'companyName')
  return {
    countRecommendCommission: commissions.earnedTotal,
    countRecommendCommissionCompany: commissions.earnedRows,
    countActualRecommendCommission: commissions.payableTotal,
    countActualRecommendCommissionCompany: commissions.payableRows,
  }
}

/** Returns the commissions before deductions (earned) and after them (payable), each with a row for every account. */
function summarizeCommissions(sheet: PerformanceSheet, nameField: AccountNameField) {
  const accounts = sumCommissionsByAccount(sheet)
  const toRow = (account: { id: number; name: string }, cents: number, hasAbatement?: boolean) => ({
    companyName: undefined,
    companyPublicName: undefined,
    [nameField]: account.name,
    publicId: account.id,
    amount: toYuan(cents),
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
  sales.map((sale) => {
    const isRefunded = sale.refundedAt !== undefined
    return {
      ...toPurchaseFields(sale),
      type: sale.type,
      isConfirm: Number(getConfirmations(db).has(sale.period.key)),
      orderState: Number(isRefunded),
      refundPrice: isRefunded ? toYuan(sale.paidCents) : undefined,
      state: getTicketState(sale),
    }
  })

function getTicketState({ refundedAt, hasSignedIn }: Sale): number {
  if (refundedAt) return TICKET_STATE.REFUNDED
  return hasSignedIn ? TICKET_STATE.SIGNED_IN : TICKET_STATE.NOT_SIGNED_IN
}

// Deductions

/** Returns the refunds that have reduced the commission on one account. */
export function toDeductionFields(sheet: PerformanceSheet, accountId: number) {
  const { deductedSales } = filterSheet(sheet, (sale) => getCommissionAccountId(sale) === accountId)
  return {
    deductionsAmount: formatYuan(sumBy(deductedSales, calculateCommissionCents)),
    deductionsList: deductedSales.map((sale) => ({
      ...toDeductedSaleFields(sale),
      title: sale.period.key === sheet.period?.key ? '本期退款扣减' : '往期退款扣减',
      status: 1, // Refunded. The mock server has no other deductions.
    })),
  }
}

/** For a sale of a recommended company, the server sends the name of the company, but nothing about the buyer. */
function toDeductedSaleFields(sale: Sale) {
  const price = toYuan(sale.paidCents)
  const company = findRecommendedCompany(sale)
  if (!company) {
    return { ...toPurchaseFields(sale), refundAmount: price, companyName: undefined, totalPrice: undefined }
  }
  return {
    companyName: company.name,
    totalPrice: price,
    commission: toYuan(calculateCommissionCents(sale)),
    buyerName: undefined,
    mobile: undefined,
    payAmount: undefined,
    payTime: undefined,
    refundTime: undefined,
    refundAmount: undefined,
    saleUserName: undefined,
  }
}

/** The fields that buyers and deductions have in common. */
const toPurchaseFields = (sale: Sale) => ({
  buyerName: sale.buyerName,
  mobile: sale.buyerPhone,
  commission: toYuan(calculateCommissionCents(sale)),
  payAmount: toYuan(sale.paidCents),
  payTime: sendAsMilliseconds(sale.paidAt),
  refundTime: sendAsMilliseconds(sale.refundedAt),
  saleUserName: findAssistant(sale.assistantId)?.name,
})
