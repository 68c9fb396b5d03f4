/**
 * The endpoints for the performance sheets of practical classes and of trainings. Most figures have two endpoints: one
 * for assistants, who see their own sales, and one for managers, who see those of the company.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { groupBy, sumBy } from '../core/lists'
import { requireRole, hasRole } from '../database/account/roles'
import { toYuan } from '../database/payment/orders'
import { findActivity, getPracticeRecords } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { calculateCommissionCents, COMPANY_ACCOUNTS, findRecommendedCompany } from '../database/referral/commissions'
import { findPeriod, getActivityPeriodKey, getTrainingPeriodKey } from '../database/referral/periods'
import { getClassSales, getTrainingSales } from '../database/referral/sales'
import { findAssistant } from '../database/training/assistants'
import { getTrainings } from '../database/training/trainings'
import { getActivityType } from './activityType'
import { summarizeCommissions, toBuyerRows, toDeductionFields, toTotals } from './performanceFields'
import {
  createSheet,
  restrictToAssistant,
  restrictToCompany,
  restrictToRecommendedCompanies,
} from './performanceSheets'
import { getConfirmationStatus, submitConfirmation } from './periodConfirmation'

/** Returns the sheet of the requested activity. It is empty if no activity has the requested id and type. */
function getClassSheet({ db, fields }: Call) {
  const activity = findActivity(db, fields.activiteId)
  const hasRequestedType = activity && getActivityType(activity) === Number(fields.activiteType)
  const period = hasRequestedType ? findPeriod(db, getActivityPeriodKey(activity.id)) : undefined
  return createSheet(db, getClassSales(db), period)
}

/** Returns the sheet of the requested training. */
const getTrainingSheet = ({ db, fields }: Call) =>
  createSheet(db, getTrainingSales(db), findPeriod(db, getTrainingPeriodKey(fields.ticketId)))

// The parts of these sheets that a role can see. All of these functions reject users who don't have the role.
const classSheet = {
  forAssistant: (call: Call) => restrictToAssistant(call, getClassSheet(call)),
  forManager: (call: Call) => restrictToCompany(call, getClassSheet(call)),
  /** Also for managers. */
  ofRecommendedCompanies: (call: Call) => restrictToRecommendedCompanies(call, getClassSheet(call)),
}
const trainingSheet = {
  forAssistant: (call: Call) => restrictToAssistant(call, getTrainingSheet(call)),
  forManager: (call: Call) => restrictToCompany(call, getTrainingSheet(call)),
}

function requireManagerOrAssistant(call: Call) {
  const isManager = hasRole(call.db, call.requireUser().userId, 'manager')
  if (!isManager) requireRole(call, 'sales') // The role of assistants.
}

/** Returns the company's assistants, by whom a manager can filter the sales. */
function listAssistants(call: Call) {
  requireRole(call, 'manager')
  const assistantIds = COMPANY_ACCOUNTS.flatMap((account) => account.assistantIds)
  return assistantIds.map((id) => ({ salesUserId: id, salesUserName: findAssistant(id)?.name }))
}

/** The id of one of the company's bank accounts (对公账户), which the server calls "public". */
const getAccountId = ({ fields }: Call) => Number(fields.publicId)

export default defineEndpoints({
  // Practical classes: what the user can select

  /** The classes with their activities. There is a sheet for each activity. */
  strategySearchTerm(call) {
    requireManagerOrAssistant(call)
    const { activities } = getPracticeRecords(call.db)
    return strategies.map(({ id, name }) => ({
      strategyId: id,
      strategyName: name,
      activites: activities
        .filter(({ strategyId }) => strategyId === id)
        .map((activity) => ({ id: activity.id, title: activity.name, activiteType: getActivityType(activity) })),
    }))
  },
  /** The assistants by whom a manager can filter the sheet. */
  salesSearchTerm: listAssistants,

  // Practical classes: the totals and the buyers, for assistants

  /** The totals. */
  renderSalesCountView: (call) => toTotals(classSheet.forAssistant(call)),
  /** The buyers. */
  renderSalesPageView: (call) => toBuyerRows(call.db, classSheet.forAssistant(call)),

  // Practical classes: the totals, the buyers, the recommended companies and the deductions, for managers

  /** The totals. */
  renderCompanyCountView(call) {
    const ownSheet = classSheet.forManager(call)
    return toTotals(ownSheet, {
      own: summarizeCommissions(ownSheet, { nameField: 'companyName' }),
      recommended: summarizeCommissions(classSheet.ofRecommendedCompanies(call), { nameField: 'companyName' }),
    })
  },
  /** The buyers. */
  renderCompanyListPage: (call) => toBuyerRows(call.db, classSheet.forManager(call)),

  /** The sales of each recommended company, with the commission for them. */
  renderCompanyRecommend(call) {
    const { sales } = classSheet.ofRecommendedCompanies(call)
    const recommendCommissions = [...groupBy(sales, findRecommendedCompany)].map(([company, companySales]) => ({
      companyName: company?.name,
      countPerformance: toYuan(sumBy(companySales, ({ paidCents }) => paidCents)),
      recommendCommission: toYuan(sumBy(companySales, calculateCommissionCents)),
    }))
    return { recommendCommissions }
  },

  /** The refunds that reduce the commission for the company's own sales. */
  companyCommissionDeductionsDetail: (call) => toDeductionFields(classSheet.forManager(call), getAccountId(call)),
  /** The refunds that reduce the commission for recommended companies. */
  companyRecommendDeductionsDetail: (call) =>
    toDeductionFields(classSheet.ofRecommendedCompanies(call), getAccountId(call)),

  // Practical classes: the confirmation of a period. Both functions check that the user is a manager.

  /** Whether the manager can confirm the period now. */
  readyConfirm: (call) => getConfirmationStatus(call, getClassSheet(call)),
  /** Confirms the figures, or reports that they are wrong. */
  confirm: (call) => submitConfirmation(call, getClassSheet(call)),

  // Trainings, in the same order

  /** The trainings that have a sheet. */
  trainingTicketSearchTerm(call) {
    requireManagerOrAssistant(call)
    const soldPeriodKeys = new Set(getTrainingSales(call.db).map(({ period }) => period.key))
    return getTrainings(call.db)
      .filter(({ id }) => soldPeriodKeys.has(getTrainingPeriodKey(id)))
      .sort((a, b) => a.startsAt - b.startsAt)
      .map(({ id, title }) => ({ ticketId: id, title }))
  },
  trainingSalesSearchTerm: listAssistants,

  trainingRenderSalesCountView: (call) => toTotals(trainingSheet.forAssistant(call)),
  trainingRenderSalesPageView: (call) => toBuyerRows(call.db, trainingSheet.forAssistant(call)),

  trainingRenderCompanyCountView(call) {
    const sheet = trainingSheet.forManager(call)
    return toTotals(sheet, { own: summarizeCommissions(sheet, { nameField: 'companyPublicName' }) })
  },
  trainingRenderCompanyList: (call) => toBuyerRows(call.db, trainingSheet.forManager(call)),
  /** The refunds that reduce the commission for trainings. In spite of its name, this endpoint isn't for classes. */
  companyDeductionsDetail: (call) => toDeductionFields(trainingSheet.forManager(call), getAccountId(call)),

  trainingReadyConfirm: (call) => getConfirmationStatus(call, getTrainingSheet(call)),
  trainingRegistrationConfirm: (call) => submitConfirmation(call, getTrainingSheet(call)),
})
