/**
 * The endpoints for the students to whom an assistant has sold tickets to practical classes, and for the commissions.
 * The assistant earns a commission once the student has signed in at the class.
 *
 * An activity is one run of a class. The server calls a class both a "strategy" and a "type". The `activityType` is
 * something else: online or offline.
 */

import { COMMISSION_STATE } from '../../src/apis/records/assistantCommissions'
import { SALE_TYPE } from '../../src/apis/records/performanceSheets'
import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { requireRole } from '../database/account/roles'
import { formatYuan } from '../database/payment/orders'
import { requireActivity, type Activity } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { calculateCommissionCents } from '../database/referral/commissions'
import { getClassSales, type ClassSale, type Sale } from '../database/referral/sales'
import { getActivityType } from './activityType'

export default defineEndpoints({
  /** The students of all activities. */
  practiceProfitList(call) {
    const sales = getOwnSales(call)
    return { ...toCommissionTotals(sales), profitPojoList: getStudentPage(call, sales) }
  },

  /** The classes by which the user can filter the activities. */
  getAllPracticeType(call) {
    const soldStrategyIds = new Set(getOwnSales(call).map(({ activity }) => activity.strategyId))
    return strategies
      .filter(({ id }) => soldStrategyIds.has(id))
      .map(({ id, name }) => ({ typeId: id, typeName: name }))
  },

  /** The activities for which the user has sold tickets. */
  activityProfitList(call) {
    const { typeId: requestedStrategyId, pageNumber, pageSize } = call.fields
    const sales = getOwnSales(call)
    const soldActivities = [...new Set(sales.map(({ activity }) => activity))]
    const activities = soldActivities.filter(
      ({ strategyId }) => !requestedStrategyId || strategyId === Number(requestedStrategyId),
    )
    return paginate(activities, pageNumber, pageSize).map((activity) => ({
      id: activity.id,
      ...toActivityKeys(activity),
      ...summarizeActivity(activity, filterByActivity(sales, activity)),
    }))
  },

  /** One activity with its students. */
  activityProfitDetails(call) {
    const sales = getOwnSales(call)
    const activity = requireActivity(call.db, call.fields.activityId)
    const activitySales = filterByActivity(sales, activity)
    return { ...summarizeActivity(activity, activitySales), profitPojoList: getStudentPage(call, activitySales) }
  },
})

/** Returns the tickets to practical classes that the user has sold, except for refunded ones. */
function getOwnSales(call: Call): ClassSale[] {
  const { userId } = requireRole(call, 'sales')
  return getClassSales(call.db).filter(({ assistantId, refundedAt }) => assistantId === userId && !refundedAt)
}

const filterByActivity = (sales: ClassSale[], activity: Activity) => sales.filter((sale) => sale.activity === activity)

function toCommissionTotals(sales: Sale[]) {
  const earnedSales = sales.filter(({ hasSignedIn }) => hasSignedIn)
  const pendingSales = sales.filter(({ hasSignedIn }) => !hasSignedIn)
  return {
    finishTotalMoney: formatYuan(sumBy(earnedSales, calculateCommissionCents)),
    noSignInTotalMoney: formatYuan(sumBy(pendingSales, calculateCommissionCents)),
  }
}

function summarizeActivity(activity: Activity, activitySales: Sale[]) {
  const retrainCount = activitySales.filter(({ type }) => type === SALE_TYPE.RETRAIN).length
  return {
    ...toCommissionTotals(activitySales),
    title: activity.name,
    oldSignUpTotal: retrainCount, // "Old" students are those who attend the class again.
    newSignUpTotal: activitySales.length - retrainCount,
  }
}

const toActivityKeys = (activity: Activity) => ({
  activityType: getActivityType(activity),
  strategyId: activity.strategyId,
  typeId: activity.strategyId,
})

/**
 * Returns the requested page of the students who match the request: `searchKey` is a part of the phone number, and
 * `type` one of `COMMISSION_STATE`.
 */
function getStudentPage({ fields }: Call, sales: ClassSale[]) {
  const { searchKey: phoneQuery = '', type, pageNumber, pageSize } = fields
  const requestedState = Number(type) || COMMISSION_STATE.ANY
  const matchingSales = sales.filter((sale) => {
    const matchesState = requestedState === COMMISSION_STATE.ANY || getCommissionState(sale) === requestedState
    return matchesState && sale.buyerPhone.includes(phoneQuery)
  })
  return paginate(matchingSales, pageNumber, pageSize).map(toStudentRow)
}

const toStudentRow = (sale: ClassSale) => ({
  ...toActivityKeys(sale.activity),
  userImageUrl: sale.buyerAvatar,
  name: sale.buyerName,
  telephone: sale.buyerPhone,
  state: getCommissionState(sale),
  money: formatYuan(calculateCommissionCents(sale)),
  price: formatYuan(sale.paidCents),
  ticketExchange: sale.type === SALE_TYPE.EXCHANGE,
  payTime: sale.paidAt,
  activityTitle: sale.activity.name,
  activityId: sale.activity.id,
})

const getCommissionState = ({ hasSignedIn }: Sale): number =>
  hasSignedIn ? COMMISSION_STATE.EARNED : COMMISSION_STATE.PENDING
