/*
 * Answers requests about the sales of a class or training period, the commissions on them and
 * their confirmation. The request's fields first select one period, whose sales become a sheet. A
 * function such as `getOwnSheet` or `getCompanySheet` then narrows it to what the role may see,
 * and a last one turns it into response fields. The role check happens in the narrowing step, so a
 * sheet mustn't reach `toBuyerRows` or `toDeductionFields` without it. The confirmation endpoints
 * pass the whole sheet, so search fields can't affect their outcome.
 */
import { requireRole, hasRole } from '../database/account/roles'
import { defineEndpoints, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { findActivity, practiceRecords } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { trainings } from '../database/training/trainings'
import { getActivityType, classKey, findPeriod, trainingKey } from '../database/referral/periods'
import { getClassSales, calculateCommission, findRecommendedCompany, getTicketSales } from '../database/referral/sales'
import {
  toBuyerRows,
  getOwnSheet,
  toCommissionFields,
  getCompanySheet,
  confirmSheet,
  toDeductionFields,
  filterSheet,
  toPerformanceFields,
  getConfirmationStatus,
  getRecommendedSheet,
  listSalesPeople,
  createSheet,
  type Sheet,
} from './sheets'

function ofClass({ db, fields }: Call) {
  const run = findActivity(db, fields.activiteId)
  // An activity whose type differs from the requested one counts as not found. Without a period
  // the sheet is empty, so the views show zeros and empty lists instead of a rejection.
  const meant = run && getActivityType(run) === Number(fields.activiteType)
  return createSheet(db, getClassSales(db), meant ? findPeriod(db, classKey(run.id)) : undefined)
}
/**
 * `ticketId` is the id of a training, as `trainingTicketSearchTerm` returns it.
 */
const ofTraining = ({ db, fields }: Call) =>
  createSheet(db, getTicketSales(db), findPeriod(db, trainingKey(fields.ticketId)))

function needSheets(call: Call) {
  // Managers pass without the role `sales`. For other users, `requireRole` decides.
  if (!hasRole(call.db, call.requireUser().userId, 'manager')) requireRole(call, 'sales')
}

function companyFigures(sheet: Sheet, nameField: Parameters<typeof toCommissionFields>[1]) {
  const { earned, earnedRows, due, dueRows } = toCommissionFields(sheet, nameField)
  // The spread must come first: `toPerformanceFields` sets the commission fields to undefined,
  // which would otherwise erase the figures below.
  return {
    ...toPerformanceFields(sheet),
    countCommission: earned,
    countCommissionCompany: earnedRows,
    countActualCommission: due,
    countActualCommissionCompany: dueRows,
  }
}

export default defineEndpoints({
  strategySearchTerm: (call) => {
    needSheets(call)
    return strategies.map(({ id, name }) => ({
      strategyId: id,
      strategyName: name,
      activites: practiceRecords(call.db)
        .activities.filter(({ strategyId }) => strategyId === id)
        .map((run) => ({ id: run.id, title: run.name, activiteType: getActivityType(run) })),
    }))
  },
  salesSearchTerm: listSalesPeople,
  renderSalesCountView: (call) => toPerformanceFields(getOwnSheet(call, ofClass(call))),
  renderSalesPageView: (call) => toBuyerRows(call.db, getOwnSheet(call, ofClass(call))),
  renderCompanyListPage: (call) => toBuyerRows(call.db, getCompanySheet(call, ofClass(call))),

  renderCompanyCountView: (call) => {
    // The search fields narrow the company's own figures but not those for recommendations,
    // because `getRecommendedSheet` doesn't apply them.
    const sheet = ofClass(call)
    const recommended = toCommissionFields(getRecommendedSheet(call, sheet), 'companyName')
    return {
      ...companyFigures(getCompanySheet(call, sheet), 'companyName'),
      countRecommendCommission: recommended.earned,
      countRecommendCommissionCompany: recommended.earnedRows,
      countActualRecommendCommission: recommended.due,
      countActualRecommendCommissionCompany: recommended.dueRows,
    }
  },

  renderCompanyRecommend: (call) => {
    const sheet = getRecommendedSheet(call, ofClass(call))
    // Groups by object identity, so `findRecommendedCompany` has to return the same object for
    // each sale of a company. Amounts are in hundredths of a yuan: payments of 19900 and 9900 give
    // a `countPerformance` of 298. Refunded sales are included.
    const recommendCommissions = [...new Set(sheet.sales.map(findRecommendedCompany))].map((company) => {
      const { sales } = filterSheet(sheet, (sale) => findRecommendedCompany(sale) === company)
      return {
        companyName: company?.name,
        countPerformance: sumBy(sales, ({ paid }) => paid) / 100,
        recommendCommission: sumBy(sales, calculateCommission) / 100,
      }
    })
    return { recommendCommissions }
  },

  companyCommissionDeductionsDetail: (call) => toDeductionFields(call, getCompanySheet(call, ofClass(call))),
  companyRecommendDeductionsDetail: (call) => toDeductionFields(call, getRecommendedSheet(call, ofClass(call))),
  readyConfirm: (call) => getConfirmationStatus(call, ofClass(call)),
  confirm: (call) => confirmSheet(call, ofClass(call)),

  trainingTicketSearchTerm: (call) => {
    needSheets(call)
    // Only trainings with at least one ticket sale are offered. `filter` creates a new array, so
    // the sort below doesn't reorder the list that `trainings` returns.
    const sold = new Set(getTicketSales(call.db).map(({ period }) => period.key))
    return trainings(call.db)
      .filter(({ id }) => sold.has(trainingKey(id)))
      .sort((a, b) => a.startsAt - b.startsAt)
      .map(({ id, title }) => ({ ticketId: id, title }))
  },
  trainingSalesSearchTerm: listSalesPeople,
  trainingRenderSalesCountView: (call) => toPerformanceFields(getOwnSheet(call, ofTraining(call))),
  trainingRenderSalesPageView: (call) => toBuyerRows(call.db, getOwnSheet(call, ofTraining(call))),
  trainingRenderCompanyCountView: (call) =>
    companyFigures(getCompanySheet(call, ofTraining(call)), 'companyPublicName'),
  trainingRenderCompanyList: (call) => toBuyerRows(call.db, getCompanySheet(call, ofTraining(call))),
  companyDeductionsDetail: (call) => toDeductionFields(call, getCompanySheet(call, ofTraining(call))),
  trainingReadyConfirm: (call) => getConfirmationStatus(call, ofTraining(call)),
  trainingRegistrationConfirm: (call) => confirmSheet(call, ofTraining(call)),
})
