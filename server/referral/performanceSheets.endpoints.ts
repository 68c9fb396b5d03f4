import { defineEndpoints, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { requireRole, hasRole } from '../database/account/roles'
import { findActivity, getPracticeRecords } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { findPeriod, getActivityPeriodKey, getTrainingPeriodKey } from '../database/referral/periods'
import {
  calculateCommissionCents,
  COMPANY_ACCOUNTS,
  findRecommendedCompany,
  getClassSales,
  getTrainingSales,
} from '../database/referral/sales'
import { findAssistant } from '../database/training/assistants'
import { getTrainings } from '../database/training/trainings'
import { getActivityType } from './activityType'
import {
  toBuyerRows,
  toCompanyFields,
  toDeductionFields,
  toPerformanceFields,
  toRecommendationFields,
} from './performanceFields'
import {
  createSheet,
  filterForAssistant,
  filterForManager,
  filterRecommendedCompanies,
  filterSheet,
} from './performanceSheets'
import { confirmPeriod, getConfirmationStatus } from './periodConfirmation'

/**
 * The performance sheets of practical classes and of trainings. Assistants and managers have an endpoint each for the
 * same data.
 */

/** The sheet of the activity that the app has chosen. */
function getActivitySheet({ db, fields }: Call) {
  const activity = findActivity(db, fields.activiteId)
  const hasRequestedType = activity && getActivityType(activity) === Number(fields.activiteType)
  const period = hasRequestedType ? findPeriod(db, getActivityPeriodKey(activity.id)) : undefined
  return createSheet(db, getClassSales(db), period)
}

/** The sheet of the training that the app has chosen. */
const getTrainingSheet = ({ db, fields }: Call) =>
  createSheet(db, getTrainingSales(db), findPeriod(db, getTrainingPeriodKey(fields.ticketId)))

/** Rejects the call unless the user is a manager or an assistant. */
function assertCanSeeSheets(call: Call) {
  const isManager = hasRole(call.db, call.requireUser().userId, 'manager')
  if (!isManager) requireRole(call, 'sales')
}

function listAssistants(call: Call) {
  requireRole(call, 'manager')
  const assistantIds = COMPANY_ACCOUNTS.flatMap((account) => account.assistantIds)
  return assistantIds.map((id) => ({ salesUserId: id, salesUserName: findAssistant(id)?.name }))
}

const getAccountId = ({ fields }: Call) => Number(fields.publicId)

export default defineEndpoints({
  // Practical classes

  strategySearchTerm(call) {
    assertCanSeeSheets(call)
    const { activities } = getPracticeRecords(call.db)
    return strategies.map(({ id, name }) => ({
      strategyId: id,
      strategyName: name,
      activites: activities
        .filter(({ strategyId }) => strategyId === id)
        .map((activity) => ({ id: activity.id, title: activity.name, activiteType: getActivityType(activity) })),
    }))
  },
  salesSearchTerm: listAssistants,
  renderSalesCountView: (call) => toPerformanceFields(filterForAssistant(call, getActivitySheet(call))),
  renderSalesPageView: (call) => toBuyerRows(call.db, filterForAssistant(call, getActivitySheet(call))),
  renderCompanyListPage: (call) => toBuyerRows(call.db, filterForManager(call, getActivitySheet(call))),

  renderCompanyCountView(call) {
    const sheet = getActivitySheet(call)
    return {
      ...toCompanyFields(filterForManager(call, sheet), 'companyName'),
      ...toRecommendationFields(filterRecommendedCompanies(call, sheet)),
    }
  },

  renderCompanyRecommend(call) {
    const sheet = filterRecommendedCompanies(call, getActivitySheet(call))
    const companies = new Set(sheet.sales.map(findRecommendedCompany))
    const recommendCommissions = [...companies].map((company) => {
      const { sales } = filterSheet(sheet, (sale) => findRecommendedCompany(sale) === company)
      return {
        companyName: company?.name,
        countPerformance: sumBy(sales, ({ paidCents }) => paidCents) / 100,
        recommendCommission: sumBy(sales, calculateCommissionCents) / 100,
      }
    })
    return { recommendCommissions }
  },

  companyCommissionDeductionsDetail: (call) =>
    toDeductionFields(filterForManager(call, getActivitySheet(call)), getAccountId(call)),
  companyRecommendDeductionsDetail: (call) =>
    toDeductionFields(filterRecommendedCompanies(call, getActivitySheet(call)), getAccountId(call)),
  readyConfirm: (call) => getConfirmationStatus(call, getActivitySheet(call)),
  confirm: (call) => confirmPeriod(call, getActivitySheet(call)),

  // Trainings

  trainingTicketSearchTerm(call) {
    assertCanSeeSheets(call)
    const soldPeriodKeys = new Set(getTrainingSales(call.db).map(({ period }) => period.key))
    return getTrainings(call.db)
      .filter(({ id }) => soldPeriodKeys.has(getTrainingPeriodKey(id)))
      .sort((a, b) => a.startsAt - b.startsAt)
      .map(({ id, title }) => ({ ticketId: id, title }))
  },
  trainingSalesSearchTerm: listAssistants,
  trainingRenderSalesCountView: (call) => toPerformanceFields(filterForAssistant(call, getTrainingSheet(call))),
  trainingRenderSalesPageView: (call) => toBuyerRows(call.db, filterForAssistant(call, getTrainingSheet(call))),
  trainingRenderCompanyCountView: (call) =>
    toCompanyFields(filterForManager(call, getTrainingSheet(call)), 'companyPublicName'),
  trainingRenderCompanyList: (call) => toBuyerRows(call.db, filterForManager(call, getTrainingSheet(call))),
  companyDeductionsDetail: (call) =>
    toDeductionFields(filterForManager(call, getTrainingSheet(call)), getAccountId(call)),
  trainingReadyConfirm: (call) => getConfirmationStatus(call, getTrainingSheet(call)),
  trainingRegistrationConfirm: (call) => confirmPeriod(call, getTrainingSheet(call)),
})
