import { SALE_KIND, SIGN_IN } from '../../src/apis/records/referral'
import { callerAs } from '../world/account/standing'
import { family, pageOf, refuse, type Call } from '../core/family'
import { sumOf } from '../core/rows'
import { yuan } from '../world/payment/orders'
import { runOf, strategies, type Run } from '../world/practice/runs'
import { activityTypeOf } from '../world/referral/periods'
import { classSales, commissionOn, type Sale } from '../world/referral/sales'

/** An assistant's own students. Their commission is earned once they have signed in. */
function students(call: Call): Sale[] {
  const { userId } = callerAs(call, 'sales')
  return classSales(call.world).filter(({ assistantId, refunded }) => assistantId === userId && !refunded)
}

const stateOf = ({ signedIn }: Sale) => (signedIn ? SIGN_IN.DONE : SIGN_IN.NOT_YET)
const keysOf = (run: Run) => ({ activityType: activityTypeOf(run), strategyId: run.strategyId, typeId: run.strategyId })

const totals = (sales: Sale[]) => ({
  finishTotalMoney: yuan(sumOf(sales, (sale) => (sale.signedIn ? commissionOn(sale) : 0))),
  noSignInTotalMoney: yuan(sumOf(sales, (sale) => (sale.signedIn ? 0 : commissionOn(sale)))),
})

function summary(run: Run, all: Sale[]) {
  const sales = all.filter((sale) => sale.run === run)
  const oldSignUpTotal = sales.filter(({ kind }) => kind === SALE_KIND.REPEAT).length
  return { ...totals(sales), title: run.name, oldSignUpTotal, newSignUpTotal: sales.length - oldSignUpTotal }
}

function rows({ fields: { searchKey = '', type, pageNumber, pageSize } }: Call, sales: Sale[]) {
  const asked = sales.filter(
    (sale) => sale.phone.includes(searchKey) && (!Number(type) || stateOf(sale) === Number(type)),
  )
  return pageOf(asked, pageNumber, pageSize).map((sale) => ({
    ...keysOf(sale.run!),
    userImageUrl: sale.face,
    name: sale.name,
    telephone: sale.phone,
    state: stateOf(sale),
    money: yuan(commissionOn(sale)),
    price: yuan(sale.paid),
    ticketExchange: sale.kind === SALE_KIND.EXCHANGE,
    payTime: sale.time,
    activityTitle: sale.run!.name,
    activityId: sale.run!.id,
  }))
}

export default family({
  practiceProfitList: (call) => {
    const sales = students(call)
    return { ...totals(sales), profitPojoList: rows(call, sales) }
  },

  getAllPracticeType: (call) => {
    const sold = new Set(students(call).map(({ run }) => run!.strategyId))
    return strategies.filter(({ id }) => sold.has(id)).map(({ id, name }) => ({ typeId: id, typeName: name }))
  },

  activityProfitList: (call) => {
    const { typeId, pageNumber, pageSize } = call.fields
    const sales = students(call)
    const sold = [...new Set(sales.map(({ run }) => run!))].filter(
      (run) => !typeId || run.strategyId === Number(typeId),
    )
    return pageOf(sold, pageNumber, pageSize).map((run) => ({ id: run.id, ...keysOf(run), ...summary(run, sales) }))
  },

  activityProfitDetails: (call) => {
    const all = students(call)
    const run = runOf(call.world, call.fields.activityId) ?? refuse(1, '活动不存在')
    const own = all.filter((sale) => sale.run === run)
    return { ...summary(run, own), profitPojoList: rows(call, own) }
  },
})
