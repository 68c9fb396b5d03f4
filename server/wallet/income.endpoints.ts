import { ENTRY, INCOME, REWARD_STATE } from '../../src/apis/records/wallet'
import { holds } from '../database/account/standing'
import { getPerson, getPhone } from '../database/circle/people'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import type { Database } from '../core/database'
import { inMilliseconds } from '../core/time'
import { parseCents, formatYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { ENTRY_TYPES, isWecomCustomer, type Reward } from '../database/wallet/rewards'
import { MEMBERSHIP_COVER } from '../database/wallet/seeds'
import { getTotalAmount, MIN_WITHDRAWAL_CENTS, getRewardAccount } from '../database/wallet/withdrawals'

const BEAN_RULES = `1. 新用户通过您分享的链接购买后，您会获得健康豆；收到的感恩也计入健康豆。
2. 每个线上课程有8元做公益，不参与奖励。
3. 1个健康豆抵扣1元，可用于线上课程、会员和兑换坊。
4. 健康豆不能提现，已使用的不予退还。`
const MONEY_RULES = `1. 奖励在学员付款7天后入账，入账后可以提现。
2. 每次提现全部可提现金额，最低100元。
3. 手续费为提现金额的0.6%，每笔最低2元。
4. 审核通过后7个工作日内到账，审核期间不能再次申请。`

const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.pageNumber, fields.pageSize)

function toEntryRow(db: Database, { buyerId, type, forumName, orderNo, paid, cents: earned }: Reward) {
  const { nickName: nickname, headImgUrl: headImg } = getPerson(db, buyerId)
  const buyer = { headImg, nickname, telephone: getPhone(db, buyerId), qwFriend: isWecomCustomer(db, buyerId) }
  return { ...buyer, type, forumName, orderNo, price: formatYuan(earned), dealPrice: formatYuan(paid) }
}

const NO_MONEY = {
  unUsefulReward: undefined,
  minimum: undefined,
  locked: undefined,
  companyPosition: undefined,
  usefulOnlineReward: undefined,
  usefulRecommendCompanyReward: undefined,
}
function getBeanIncome(call: Call) {
  const { earnings, held, spent } = getBeanLedger(call.db, call.requireUser())
  return {
    rewardType: INCOME.BEANS,
    usefulReward: formatYuan(held),
    alreadyUseReward: formatYuan(spent),
    ...NO_MONEY,
    rewardList: getRequestedPage(call, earnings).map((one) => toEntryRow(call.db, one)),
  }
}

function filterByState({ rewards, stateOf }: ReturnType<typeof getRewardAccount>, state: string = REWARD_STATE.ANY) {
  return rewards.filter((one) => state === REWARD_STATE.ANY || stateOf(one) === state)
}

function getMoneyIncome(call: Call) {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const account = getRewardAccount(db, userId)
  return {
    rewardType: INCOME.MONEY,
    usefulReward: formatYuan(getTotalAmount(account.usable)),
    alreadyUseReward: formatYuan(account.paidOut),
    unUsefulReward: formatYuan(account.withheld),
    minimum: formatYuan(MIN_WITHDRAWAL_CENTS),
    locked: account.locked,
    companyPosition: Number(holds(db, userId, 'manager')),
    usefulOnlineReward: formatYuan(account.usable.online),
    usefulRecommendCompanyReward: formatYuan(account.usable.company),
    rewardList: getRequestedPage(call, filterByState(account, fields.type)).map((one) => toEntryRow(db, one)),
  }
}

function listSales(call: Call) {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const account = getRewardAccount(db, userId)
  const hasTelPermission = holds(db, userId, 'teamRecommender')
  // Pending rewards aren't included, as in the total above the list.
  const settledRewards = filterByState(account, fields.type).filter(({ pending }) => !pending)
  const withdrawalLists = getRequestedPage(call, settledRewards).map((reward) => {
    const { headImg, nickname, telephone, type, price, dealPrice, orderNo } = toEntryRow(db, reward)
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
  return { allMoney: formatYuan(account.earned), hasTelPermission, withdrawalLists }
}

export default defineEndpoints({
  incomeDetails: (call) => (Number(call.fields.rewardType) ? getMoneyIncome(call) : getBeanIncome(call)),
  rewardRule: ({ fields }) => (Number(fields.type) ? MONEY_RULES : BEAN_RULES),
  getMoneyStatus: listSales,
  cumulativeRewardList: listSales,

  getShareDetails: ({ db, fields, requireUser }) => {
    const isRefund = parseCents(fields.money) < 0
    const reward =
      getRewardAccount(db, requireUser().userId).rewards.find(
        (one) => one.orderNo === fields.orderCode && one.cents < 0 === isRefund,
      ) ?? rejectRequest('没有找到这条收益记录')
    const { headImg, nickname, type, price, dealPrice } = toEntryRow(db, reward)
    const { time: incomDate, picture: logo = MEMBERSHIP_COVER, title: name } = reward
    return {
      headImgUrl: headImg,
      nickname,
      money: price,
      incomDate: inMilliseconds(incomDate),
      logo,
      name,
      type,
      price: dealPrice,
    }
  },

  rewardRecommendCompanyPend: ({ db, requireUser }) => {
    const { companies } = getRewardAccount(db, requireUser().userId)
    const records = [...new Set(companies.map(({ company }) => company))].map((saleCompanyName) => {
      const own = companies.filter(({ company }) => company === saleCompanyName)
      return {
        saleCompanyName,
        saleAmount: formatYuan(sumBy(own, (one) => one.paid)),
        profitAmount: formatYuan(sumBy(own, (one) => one.cents)),
      }
    })
    return { records }
  },

  getIntegralInfo: ({ db, requireUser }) => {
    const { held, earned, spent } = getBeanLedger(db, requireUser())
    return { integralSum: held / 100, integralIncome: earned / 100, integralConsume: (0 - spent) / 100 }
  },

  getIncomeIntegralList: (call) => {
    const { earnings, earned } = getBeanLedger(call.db, call.requireUser())
    const incomeIntegralList = getRequestedPage(call, earnings).map((reward) => {
      const { headImg, nickname, type, price, dealPrice } = toEntryRow(call.db, reward)
      return { headimgurl: headImg, nickname, type, produceId: reward.buyerId, integral: price, amountPrice: dealPrice }
    })
    return { incomeSum: formatYuan(earned), total: earnings.length, incomeIntegralList }
  },

  getIntegralConsume: (call) => {
    const { spendings, spent } = getBeanLedger(call.db, call.requireUser())
    const integralList = getRequestedPage(call, spendings).map(({ kind, createdAt, beans }) => ({
      type: ENTRY_TYPES.get(kind) ?? ENTRY.COURSE,
      payTime: createdAt,
      integral: formatYuan(beans),
    }))
    return { totalConsume: formatYuan(spent), total: spendings.length, integralList }
  },
})
