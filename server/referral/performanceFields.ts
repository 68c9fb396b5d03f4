/**
 * Converts performance sheets to the fields that the server sends. Totals are sent as text, and the amounts of single
 * rows as numbers. Fields without a value are `undefined`, because an endpoint has to return all fields of its type.
 */

import { REFUND_DEDUCTION_STATUS, TRAINING_SALE_STATE } from '../../src/apis/records/performanceSheets'
import type { Database } from '../core/database'
import { sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { formatYuan, toYuan } from '../database/payment/orders'
import {
  calculateCommissionCents,
  findRecommendedCompany,
  getCommissionAccountId,
} from '../database/referral/commissions'
import { getConfirmations } from '../database/referral/periods'
import type { Sale } from '../database/referral/sales'
import { findAssistant } from '../database/training/assistants'
import { filterSheet, sumCommissionsByAccount, type PerformanceSheet } from './performanceSheets'

// Totals

interface CommissionSummaries {
  /** The company's commissions for its own sales. Assistants don't see them. */
  own?: CommissionSummary
  /** The company's commissions for the sales of recommended companies. The server sends them only for classes. */
  recommended?: CommissionSummary
}

/** Returns how much was sold, to how many buyers, and the commissions for it. */
export function toTotals({ sales }: PerformanceSheet, { own, recommended }: CommissionSummaries = {}) {
  const validSales = sales.filter(({ refundedAt }) => !refundedAt)
  return {
    countPerformance: formatYuan(sumBy(validSales, ({ paidCents }) => paidCents)),
    personQuantity: validSales.length,
    countCommission: own?.earnedTotal,
    countCommissionCompany: own?.earnedRows,
    countActualCommission: own?.payableTotal,
    countActualCommissionCompany: own?.payableRows,
    countRecommendCommission: recommended?.earnedTotal,
    countRecommendCommissionCompany: recommended?.earnedRows,
    countActualRecommendCommission: recommended?.payableTotal,
    countActualRecommendCommissionCompany: recommended?.payableRows,
  }
}

interface SummaryOptions {
  /** The field that contains the name of an account: `companyName` for classes, `companyPublicName` for trainings. */
  nameField: 'companyName' | 'companyPublicName'
}

type CommissionSummary = ReturnType<typeof summarizeCommissions>

/** Returns the commissions before deductions (earned) and after them (payable), each with a row for every account. */
export function summarizeCommissions(sheet: PerformanceSheet, { nameField }: SummaryOptions) {
  const accounts = sumCommissionsByAccount(sheet)
  const toRow = ({ id, name }: { id: number; name: string }, cents: number) => ({
    publicId: id,
    companyName: nameField === 'companyName' ? name : undefined,
    companyPublicName: nameField === 'companyPublicName' ? name : undefined,
    amount: toYuan(cents),
  })
  return {
    earnedTotal: formatYuan(sumBy(accounts, ({ earnedCents }) => earnedCents)),
    earnedRows: accounts.map((account) => ({ ...toRow(account, account.earnedCents), hasAbatement: undefined })),
    payableTotal: formatYuan(sumBy(accounts, ({ payableCents }) => payableCents)),
    payableRows: accounts.map((account) => ({
      ...toRow(account, account.payableCents),
      hasAbatement: account.hasDeductions,
    })),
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
      refundPrice: isRefunded ? toYuan(sale.paidCents) : undefined,
      // The app reads `orderState` for classes, and `state` for trainings.
      orderState: Number(isRefunded),
      state: getTicketState(sale),
    }
  })

function getTicketState({ refundedAt, hasSignedIn }: Sale): number {
  if (refundedAt) return TRAINING_SALE_STATE.REFUNDED
  return hasSignedIn ? TRAINING_SALE_STATE.SIGNED_IN : TRAINING_SALE_STATE.NOT_SIGNED_IN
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
      status: REFUND_DEDUCTION_STATUS, // The mock server has no other deductions.
    })),
  }
}

/**
 * Returns the fields of a refunded sale. If a recommended company has sold it, they contain the name of the company,
 * but nothing about the buyer.
 */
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
