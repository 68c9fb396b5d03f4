import { ENTRY, INCOME, REWARD_STATE } from '../../src/apis/records/wallet'
import { holds } from '../world/account/standing'
import { personOf, phoneOf } from '../world/circle/people'
import { family, pageOf, refuse, type Call } from '../core/family'
import { sumOf } from '../core/rows'
import type { World } from '../core/world'
import { inMs } from '../core/time'
import { cents, yuan } from '../world/payment/orders'
import { beanLedgerOf } from '../world/wallet/beans'
import { ENTRY_TYPES, isWecomCustomer, type Reward } from '../world/wallet/rewards'
import { MEMBERSHIP_COVER } from '../world/wallet/seeds'
import { amountOf, MINIMUM, purseOf } from '../world/wallet/withdrawals'

const BEAN_RULES = `1. 新用户通过您分享的链接购买后，您会获得健康豆；收到的感恩也计入健康豆。
2. 每个线上课程有8元做公益，不参与奖励。
3. 1个健康豆抵扣1元，可用于线上课程、会员和兑换坊。
4. 健康豆不能提现，已使用的不予退还。`
const MONEY_RULES = `1. 奖励在学员付款7天后入账，入账后可以提现。
2. 每次提现全部可提现金额，最低100元。
3. 手续费为提现金额的0.6%，每笔最低2元。
4. 审核通过后7个工作日内到账，审核期间不能再次申请。`

const paged = <T>({ fields }: Call, rows: T[]) => pageOf(rows, fields.pageNumber, fields.pageSize)

function entryRow(world: World, { buyerId, type, forumName, orderNo, paid, cents: earned }: Reward) {
  const { nickName: nickname, headImgUrl: headImg } = personOf(world, buyerId)
  const buyer = { headImg, nickname, telephone: phoneOf(world, buyerId), qwFriend: isWecomCustomer(world, buyerId) }
  return { ...buyer, type, forumName, orderNo, price: yuan(earned), dealPrice: yuan(paid) }
}

const NO_MONEY = {
  unUsefulReward: undefined,
  minimum: undefined,
  locked: undefined,
  companyPosition: undefined,
  usefulOnlineReward: undefined,
  usefulRecommendCompanyReward: undefined,
}
function beanIncome(call: Call) {
  const { earnings, held, spent } = beanLedgerOf(call.world, call.me())
  return {
    rewardType: INCOME.BEANS,
    usefulReward: yuan(held),
    alreadyUseReward: yuan(spent),
    ...NO_MONEY,
    rewardList: paged(call, earnings).map((one) => entryRow(call.world, one)),
  }
}

function inState({ rewards, stateOf }: ReturnType<typeof purseOf>, state: string = REWARD_STATE.ANY) {
  return rewards.filter((one) => state === REWARD_STATE.ANY || stateOf(one) === state)
}

function moneyIncome(call: Call) {
  const { world, fields } = call
  const { userId } = call.me()
  const purse = purseOf(world, userId)
  return {
    rewardType: INCOME.MONEY,
    usefulReward: yuan(amountOf(purse.usable)),
    alreadyUseReward: yuan(purse.paidOut),
    unUsefulReward: yuan(purse.withheld),
    minimum: yuan(MINIMUM),
    locked: purse.locked,
    companyPosition: Number(holds(world, userId, 'manager')),
    usefulOnlineReward: yuan(purse.usable.online),
    usefulRecommendCompanyReward: yuan(purse.usable.company),
    rewardList: paged(call, inState(purse, fields.type)).map((one) => entryRow(world, one)),
  }
}

function sales(call: Call) {
  const { world, fields } = call
  const { userId } = call.me()
  const purse = purseOf(world, userId)
  const hasTelPermission = holds(world, userId, 'teamRecommender')
  // Like the total over them, these are the rewards that have been booked.
  const booked = inState(purse, fields.type).filter(({ pending }) => !pending)
  const withdrawalLists = paged(call, booked).map((reward) => {
    const { headImg, nickname, telephone, type, price, dealPrice, orderNo } = entryRow(world, reward)
    return {
      id: reward.key,
      buyUserId: reward.buyerId,
      headimgurl: headImg,
      nickname,
      telephone: hasTelPermission ? telephone : undefined,
      type,
      money: price,
      dealprice: dealPrice,
      orderCode: orderNo,
    }
  })
  return { allMoney: yuan(purse.earned), hasTelPermission, withdrawalLists }
}

export default family({
  incomeDetails: (call) => (Number(call.fields.rewardType) ? moneyIncome(call) : beanIncome(call)),
  rewardRule: ({ fields }) => (Number(fields.type) ? MONEY_RULES : BEAN_RULES),
  getMoneyStatus: sales,
  cumulativeRewardList: sales,

  getShareDetails: ({ world, fields, me }) => {
    const isRefund = cents(fields.money) < 0
    const reward =
      purseOf(world, me().userId).rewards.find(
        (one) => one.orderNo === fields.orderCode && one.cents < 0 === isRefund,
      ) ?? refuse(1, '没有找到这条收益记录')
    const { headImg, nickname, type, price, dealPrice } = entryRow(world, reward)
    const { time: incomDate, picture: logo = MEMBERSHIP_COVER, title: name } = reward
    return {
      headImgUrl: headImg,
      nickname,
      money: price,
      incomDate: inMs(incomDate),
      logo,
      name,
      type,
      price: dealPrice,
    }
  },

  rewardRecommendCompanyPend: ({ world, me }) => {
    const { companies } = purseOf(world, me().userId)
    const records = [...new Set(companies.map(({ company }) => company))].map((saleCompanyName) => {
      const own = companies.filter(({ company }) => company === saleCompanyName)
      return {
        saleCompanyName,
        saleAmount: yuan(sumOf(own, (one) => one.paid)),
        profitAmount: yuan(sumOf(own, (one) => one.cents)),
      }
    })
    return { records }
  },

  getIntegralInfo: ({ world, me }) => {
    const { held, earned, spent } = beanLedgerOf(world, me())
    return { integralSum: held / 100, integralIncome: earned / 100, integralConsume: (0 - spent) / 100 }
  },

  getIncomeIntegralList: (call) => {
    const { earnings, earned } = beanLedgerOf(call.world, call.me())
    const incomeIntegralList = paged(call, earnings).map((reward) => {
      const { headImg, nickname, type, price, dealPrice } = entryRow(call.world, reward)
      return { headimgurl: headImg, nickname, type, produceId: reward.buyerId, integral: price, amountPrice: dealPrice }
    })
    return { incomeSum: yuan(earned), total: earnings.length, incomeIntegralList }
  },

  getIntegralConsume: (call) => {
    const { spendings, spent } = beanLedgerOf(call.world, call.me())
    const integralList = paged(call, spendings).map(({ kind, created, beans }) => ({
      type: ENTRY_TYPES.get(kind) ?? ENTRY.COURSE,
      payTime: created,
      integral: yuan(beans),
    }))
    return { totalConsume: yuan(spent), total: spendings.length, integralList }
  },
})
