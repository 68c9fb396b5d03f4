import { SALE_KIND, SIGN_IN } from '../../src/apis/records/referral'
import { requireRole } from '../database/account/roles'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { formatYuan } from '../database/payment/orders'
import { findActivity, type Activity } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import { getActivityType } from '../database/referral/periods'
import { getClassSales, calculateCommission, type Sale } from '../database/referral/sales'

/** The getOwnStudents of the assistant who is logged in. The commission for a student counts after the student has signed in. */
function getOwnStudents(call: Call): Sale[] {
  const { userId } = requireRole(call, 'sales')
  return getClassSales(call.db).filter(({ assistantId, refunded }) => assistantId === userId && !refunded)
}

const getSignInState = ({ signedIn }: Sale) => (signedIn ? SIGN_IN.DONE : SIGN_IN.NOT_YET)
const toActivityKeys = (run: Activity) => ({
  activityType: getActivityType(run),
  strategyId: run.strategyId,
  typeId: run.strategyId,
})

const toTotals = (sales: Sale[]) => ({
  finishTotalMoney: formatYuan(sumBy(sales, (sale) => (sale.signedIn ? calculateCommission(sale) : 0))),
  noSignInTotalMoney: formatYuan(sumBy(sales, (sale) => (sale.signedIn ? 0 : calculateCommission(sale)))),
})

function toSummary(run: Activity, all: Sale[]) {
  const sales = all.filter((sale) => sale.run === run)
  const oldSignUpTotal = sales.filter(({ kind }) => kind === SALE_KIND.REPEAT).length
  return { ...toTotals(sales), title: run.name, oldSignUpTotal, newSignUpTotal: sales.length - oldSignUpTotal }
}

function toStudentRows({ fields: { searchKey = '', type, pageNumber, pageSize } }: Call, sales: Sale[]) {
  const asked = sales.filter(
    (sale) => sale.phone.includes(searchKey) && (!Number(type) || getSignInState(sale) === Number(type)),
  )
  return paginate(asked, pageNumber, pageSize).map((sale) => ({
    ...toActivityKeys(sale.run!),
    userImageUrl: sale.face,
    name: sale.name,
    telephone: sale.phone,
    state: getSignInState(sale),
    money: formatYuan(calculateCommission(sale)),
    price: formatYuan(sale.paid),
    ticketExchange: sale.kind === SALE_KIND.EXCHANGE,
    payTime: sale.time,
    activityTitle: sale.run!.name,
    activityId: sale.run!.id,
  }))
}

export default defineEndpoints({
  practiceProfitList: (call) => {
    const sales = getOwnStudents(call)
    return { ...toTotals(sales), profitPojoList: toStudentRows(call, sales) }
  },

  getAllPracticeType: (call) => {
    const sold = new Set(getOwnStudents(call).map(({ run }) => run!.strategyId))
    return strategies.filter(({ id }) => sold.has(id)).map(({ id, name }) => ({ typeId: id, typeName: name }))
  },

  activityProfitList: (call) => {
    const { typeId, pageNumber, pageSize } = call.fields
    const sales = getOwnStudents(call)
    const sold = [...new Set(sales.map(({ run }) => run!))].filter(
      (run) => !typeId || run.strategyId === Number(typeId),
    )
    return paginate(sold, pageNumber, pageSize).map((run) => ({
      id: run.id,
      ...toActivityKeys(run),
      ...toSummary(run, sales),
    }))
  },

  activityProfitDetails: (call) => {
    const all = getOwnStudents(call)
    const run = findActivity(call.db, call.fields.activityId) ?? rejectRequest('活动不存在')
    const own = all.filter((sale) => sale.run === run)
    return { ...toSummary(run, own), profitPojoList: toStudentRows(call, own) }
  },
})
