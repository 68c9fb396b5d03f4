import type { Database } from '../core/database'
import type { Call } from '../core/endpoints'
import { requireRole } from '../database/account/roles'
import { findDeductionPeriod, type Period } from '../database/referral/periods'
import { findOwnAccount, findRecommendedCompany, type Sale } from '../database/referral/sales'

/** A performance sheet (业绩统计) lists what was sold in a period, and the refunds that are deducted in it. */
export interface PerformanceSheet {
  /** Missing if the app has requested a period that doesn't exist. Then the sheet is empty. */
  period?: Period
  sales: Sale[]
  /** Refunded sales of this period, and of earlier ones if their refunds came too late to be deducted there. */
  refundedSales: Sale[]
}

export function createSheet(db: Database, allSales: Sale[], period: Period | undefined): PerformanceSheet {
  if (!period) return { sales: [], refundedSales: [] }
  const isDeductedHere = (sale: Sale) =>
    sale.refundedAt !== undefined && findDeductionPeriod(db, sale.period, sale.refundedAt)?.key === period.key
  return {
    period,
    sales: allSales.filter((sale) => sale.period.key === period.key),
    refundedSales: allSales.filter(isDeductedHere),
  }
}

export const filterSheet = (sheet: PerformanceSheet, keepsSale: (sale: Sale) => boolean): PerformanceSheet => ({
  period: sheet.period,
  sales: sheet.sales.filter(keepsSale),
  refundedSales: sheet.refundedSales.filter(keepsSale),
})

// Which sales a user can see depends on their role. These functions reject the call of a user who doesn't have the
// role.

/** For assistants: their own sales that match the search. */
export function filterForAssistant(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  const { userId } = requireRole(call, 'sales')
  return filterSheet(sheet, (sale) => sale.assistantId === userId && matchesSearch(sale, call.fields))
}

/** For managers: the sales of the company's own assistants that match the search. */
export function filterForManager(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  requireRole(call, 'manager')
  const { salesUserId } = call.fields
  return filterSheet(sheet, (sale) => {
    const isOfChosenAssistant = !salesUserId || sale.assistantId === Number(salesUserId)
    return Boolean(findOwnAccount(sale)) && isOfChosenAssistant && matchesSearch(sale, call.fields)
  })
}

/** For managers: the sales of the companies that their company has recommended. */
export function filterRecommendedCompanies(call: Call, sheet: PerformanceSheet): PerformanceSheet {
  requireRole(call, 'manager')
  return filterSheet(sheet, (sale) => findRecommendedCompany(sale) !== undefined)
}

/** `countType` is one of `PERFORMANCE_SALE_TYPE`. */
function matchesSearch(sale: Sale, { searchField = '', countType }: Call['fields']): boolean {
  const matchesType = !countType || sale.type === Number(countType)
  return matchesType && [sale.buyerName, sale.buyerPhone].some((text) => text.includes(searchField))
}
