import { COMMISSION_STATE } from '../../src/apis/records/assistantCommissions'
import { PERFORMANCE_SALE_TYPE } from '../../src/apis/records/performanceSheets'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { requireRole } from '../database/account/roles'
import { formatYuan } from '../database/payment/orders'
import { findActivity, type Activity } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { calculateCommissionCents, getClassSales, type Sale } from '../database/referral/sales'
import { getActivityType } from './activityType'

/**
 * The students to whom an assistant has sold tickets to practical classes, and the commissions for them. The assistant
 * earns a commission once the student has signed in at the class.
 */

/** Returns the user's sales of practical classes. Each of these sales has an `activity`. */
function getOwnSales(call: Call): Sale[] {
  const { userId } = requireRole(call, 'sales')
  return getClassSales(call.db).filter(({ assistantId, refundedAt }) => assistantId === userId && !refundedAt)
}

export default defineEndpoints({
  practiceProfitList(call) {
    const sales = getOwnSales(call)
    return { ...toTotals(sales), profitPojoList: toStudentRows(call, sales) }
  },

  getAllPracticeType(call) {
    const soldStrategyIds = new Set(getOwnSales(call).map(({ activity }) => activity!.strategyId))
    return strategies
      .filter(({ id }) => soldStrategyIds.has(id))
      .map(({ id, name }) => ({ typeId: id, typeName: name }))
  },

  activityProfitList(call) {
    const { typeId, pageNumber, pageSize } = call.fields
    const sales = getOwnSales(call)
    const activities = [...new Set(sales.map(({ activity }) => activity!))].filter(
      ({ strategyId }) => !typeId || strategyId === Number(typeId),
    )
    return paginate(activities, pageNumber, pageSize).map((activity) => ({
      id: activity.id,
      ...toActivityKeys(activity),
      ...toActivitySummary(activity, sales),
    }))
  },

  activityProfitDetails(call) {
    const sales = getOwnSales(call)
    const activity = findActivity(call.db, call.fields.activityId) ?? rejectRequest('活动不存在')
    const activitySales = sales.filter((sale) => sale.activity === activity)
    return { ...toActivitySummary(activity, sales), profitPojoList: toStudentRows(call, activitySales) }
  },
})

function toTotals(sales: Sale[]) {
  const earnedSales = sales.filter(({ hasSignedIn }) => hasSignedIn)
  const pendingSales = sales.filter(({ hasSignedIn }) => !hasSignedIn)
  return {
    finishTotalMoney: formatYuan(sumBy(earnedSales, calculateCommissionCents)),
    noSignInTotalMoney: formatYuan(sumBy(pendingSales, calculateCommissionCents)),
  }
}

function toActivitySummary(activity: Activity, allSales: Sale[]) {
  const sales = allSales.filter((sale) => sale.activity === activity)
  const oldSignUpTotal = sales.filter(({ type }) => type === PERFORMANCE_SALE_TYPE.RETRAIN).length
  return { ...toTotals(sales), title: activity.name, oldSignUpTotal, newSignUpTotal: sales.length - oldSignUpTotal }
}

const toActivityKeys = (activity: Activity) => ({
  activityType: getActivityType(activity),
  strategyId: activity.strategyId,
  typeId: activity.strategyId,
})

/** Returns one page of the students who match the search. `type` is one of `COMMISSION_STATE`. */
function toStudentRows({ fields }: Call, sales: Sale[]) {
  const { searchKey = '', type, pageNumber, pageSize } = fields
  const requestedState = Number(type) || COMMISSION_STATE.ANY
  const matchingSales = sales.filter((sale) => {
    const matchesState = requestedState === COMMISSION_STATE.ANY || getCommissionState(sale) === requestedState
    return matchesState && sale.buyerPhone.includes(searchKey)
  })
  return paginate(matchingSales, pageNumber, pageSize).map((sale) => ({
    ...toActivityKeys(sale.activity!),
    userImageUrl: sale.buyerAvatar,
    name: sale.buyerName,
    telephone: sale.buyerPhone,
    state: getCommissionState(sale),
    money: formatYuan(calculateCommissionCents(sale)),
    price: formatYuan(sale.paidCents),
    ticketExchange: sale.type === PERFORMANCE_SALE_TYPE.EXCHANGE,
    payTime: sale.paidAt,
    activityTitle: sale.activity!.name,
    activityId: sale.activity!.id,
  }))
}

const getCommissionState = ({ hasSignedIn }: Sale): number =>
  hasSignedIn ? COMMISSION_STATE.EARNED : COMMISSION_STATE.PENDING
