/** Performance sheets (业绩统计) list what was sold in a period, and the refunds that are deducted in it. */

import type { Database } from '../core/database'
import type { Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { requireRole } from '../database/account/roles'
import {
  calculateCommissionCents,
  COMPANY_ACCOUNTS,
  getCommissionAccountId,
  isOwnSale,
} from '../database/referral/commissions'
import { findDeductionPeriod, type Period } from '../database/referral/periods'
import type { Sale } from '../database/referral/sales'

export interface PerformanceSheet {
  /** Missing if the app has requested a period that doesn't exist. Then the sheet is empty. */
  period?: Period
  /** All sales of this period, including refunded ones. */
  sales: Sale[]
  /**
   * The sales whose refunds are deducted in this period. Some are from an earlier period, which the company had already
   * confirmed before the refund.
   */
  deductedSales: Sale[]
}

/** Returns the sheet of a period. `allSales` are the sales of all periods. */
export function createSheet(db: Database, allSales: Sale[], period: Period | undefined): PerformanceSheet {
  if (!period) return { sales: [], deductedSales: [] }
  const { key } = period
  function isDeductedHere(sale: Sale): boolean {
    if (sale.refundedAt === undefined) return false
    return findDeductionPeriod(db, sale.period, sale.refundedAt)?.key === key
  }
  return {
    period,
    sales: allSales.filter((sale) => sale.period.key === key),
    deductedSales: allSales.filter(isDeductedHere),
  }
}

export const filterSheet = (sheet: PerformanceSheet, shouldKeep: (sale: Sale) => boolean): PerformanceSheet => ({
  period: sheet.period,
  sales: sheet.sales.filter(shouldKeep),
  deductedSales: sheet.deductedSales.filter(shouldKeep),
})

/**
 * Returns the commissions that the company receives on each of its accounts, before and after deductions. Leaves out
 * accounts that have neither a commission nor a deduction.
 */
export function sumCommissionsByAccount(sheet: PerformanceSheet) {
  const accounts = COMPANY_ACCOUNTS.map(({ id, name }) => {
    const { sales, deductedSales } = filterSheet(sheet, (sale) => getCommissionAccountId(sale) === id)
    const earnedCents = sumBy(sales, calculateCommissionCents)
    const deductedCents = sumBy(deductedSales, calculateCommissionCents)
    return {
      id,
      name,
      earnedCents,
      payableCents: earnedCents - deductedCents,
      hasDeductions: deductedSales.length > 0,
    }
  })
  return accounts.filter(({ earnedCents, hasDeductions }) => earnedCents > 0 || hasDeductions)
}

// Each of these functions returns the part of a sheet that a role can see, and rejects users without the role.

/** Returns an assistant's own sales that match the search. The role of assistants is called `sales`. */
export function restrictToAssistant(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  const { userId } = requireRole(call, 'sales')
  return filterSheet(sheet, (sale) => sale.assistantId === userId && matchesSearch(sale, call.fields))
}

/** Returns the sales of the company's own assistants that match the search, for managers. */
export function restrictToCompany(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  requireRole(call, 'manager')
  const { salesUserId: assistantId } = call.fields
  return filterSheet(sheet, (sale) => {
    const matchesAssistant = !assistantId || sale.assistantId === Number(assistantId)
    return isOwnSale(sale) && matchesAssistant && matchesSearch(sale, call.fields)
  })
}

/**
 * Returns the sales of the companies that the company has recommended, for managers. The search doesn't apply to these.
 */
export function restrictToRecommendedCompanies(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  requireRole(call, 'manager')
  return filterSheet(sheet, (sale) => !isOwnSale(sale))
}

/**
 * Whether a sale matches the search. `searchField` is a part of the buyer's name or phone number, and `countType` one
 * of `SALE_TYPE`.
 */
function matchesSearch(sale: Sale, { searchField: searchText = '', countType }: Call['fields']): boolean {
  const matchesType = !countType || sale.type === Number(countType)
  const matchesText = sale.buyerName.includes(searchText) || sale.buyerPhone.includes(searchText)
  return matchesType && matchesText
}
