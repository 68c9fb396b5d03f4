import { callerAs, holds } from '../world/account/standing'
import { family, type Call } from '../core/family'
import { sumOf } from '../core/rows'
import { runOf, runs, strategies } from '../world/practice/runs'
import { trainings } from '../world/training/trainings'
import { activityTypeOf, classKey, periodOf, trainingKey } from '../world/referral/periods'
import { classSales, commissionOn, recommendedOf, ticketSales } from '../world/referral/sales'
import {
  buyersOf,
  callersPart,
  commissionsOf,
  companyPart,
  confirmSheet,
  deductionsOf,
  narrowed,
  performanceOf,
  readinessOf,
  recommendedPart,
  salesPeople,
  sheetOf,
  type Sheet,
} from './sheets'

function ofClass({ world, fields }: Call) {
  const run = runOf(world, fields.activiteId)
  const meant = run && activityTypeOf(run) === Number(fields.activiteType)
  return sheetOf(world, classSales(world), meant ? periodOf(world, classKey(run.id)) : undefined)
}
const ofTraining = ({ world, fields }: Call) =>
  sheetOf(world, ticketSales(world), periodOf(world, trainingKey(fields.ticketId)))

function needSheets(call: Call) {
  if (!holds(call.world, call.me().userId, 'manager')) callerAs(call, 'sales')
}

function companyFigures(sheet: Sheet, nameField: Parameters<typeof commissionsOf>[1]) {
  const { earned, earnedRows, due, dueRows } = commissionsOf(sheet, nameField)
  return {
    ...performanceOf(sheet),
    countCommission: earned,
    countCommissionCompany: earnedRows,
    countActualCommission: due,
    countActualCommissionCompany: dueRows,
  }
}

export default family({
  strategySearchTerm: (call) => {
    needSheets(call)
    return strategies.map(({ id, name }) => ({
      strategyId: id,
      strategyName: name,
      activites: runs(call.world)
        .all.filter(({ strategyId }) => strategyId === id)
        .map((run) => ({ id: run.id, title: run.name, activiteType: activityTypeOf(run) })),
    }))
  },
  salesSearchTerm: salesPeople,
  renderSalesCountView: (call) => performanceOf(callersPart(call, ofClass(call))),
  renderSalesPageView: (call) => buyersOf(call.world, callersPart(call, ofClass(call))),
  renderCompanyListPage: (call) => buyersOf(call.world, companyPart(call, ofClass(call))),

  renderCompanyCountView: (call) => {
    const sheet = ofClass(call)
    const recommended = commissionsOf(recommendedPart(call, sheet), 'companyName')
    return {
      ...companyFigures(companyPart(call, sheet), 'companyName'),
      countRecommendCommission: recommended.earned,
      countRecommendCommissionCompany: recommended.earnedRows,
      countActualRecommendCommission: recommended.due,
      countActualRecommendCommissionCompany: recommended.dueRows,
    }
  },

  renderCompanyRecommend: (call) => {
    const sheet = recommendedPart(call, ofClass(call))
    const recommendCommissions = [...new Set(sheet.sales.map(recommendedOf))].map((company) => {
      const { sales } = narrowed(sheet, (sale) => recommendedOf(sale) === company)
      return {
        companyName: company?.name,
        countPerformance: sumOf(sales, ({ paid }) => paid) / 100,
        recommendCommission: sumOf(sales, commissionOn) / 100,
      }
    })
    return { recommendCommissions }
  },

  companyCommissionDeductionsDetail: (call) => deductionsOf(call, companyPart(call, ofClass(call))),
  companyRecommendDeductionsDetail: (call) => deductionsOf(call, recommendedPart(call, ofClass(call))),
  readyConfirm: (call) => readinessOf(call, ofClass(call)),
  confirm: (call) => confirmSheet(call, ofClass(call)),

  trainingTicketSearchTerm: (call) => {
    needSheets(call)
    const sold = new Set(ticketSales(call.world).map(({ period }) => period.key))
    return trainings(call.world)
      .filter(({ id }) => sold.has(trainingKey(id)))
      .sort((a, b) => a.starts - b.starts)
      .map(({ id, title }) => ({ ticketId: id, title }))
  },
  trainingSalesSearchTerm: salesPeople,
  trainingRenderSalesCountView: (call) => performanceOf(callersPart(call, ofTraining(call))),
  trainingRenderSalesPageView: (call) => buyersOf(call.world, callersPart(call, ofTraining(call))),
  trainingRenderCompanyCountView: (call) => companyFigures(companyPart(call, ofTraining(call)), 'companyPublicName'),
  trainingRenderCompanyList: (call) => buyersOf(call.world, companyPart(call, ofTraining(call))),
  companyDeductionsDetail: (call) => deductionsOf(call, companyPart(call, ofTraining(call))),
  trainingReadyConfirm: (call) => readinessOf(call, ofTraining(call)),
  trainingRegistrationConfirm: (call) => confirmSheet(call, ofTraining(call)),
})
