/** What users earn when others order something through their links, or send them tips: money or health beans. */

import { REWARD_STATE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { formatYuan, parseCents } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { MEMBERSHIP_COVER } from '../database/wallet/seeds'
import { getRewardAccount, getWithdrawalCents, MIN_WITHDRAWAL_CENTS } from '../database/wallet/withdrawals'
import { getRequestedPage, toEntryRow } from './rewardRows'

const BEAN_RULES = `1. 新用户通过您分享的链接购买后，您会获得健康豆；收到的感恩也计入健康豆。
2. 每个线上课程有8元做公益，不参与奖励。
3. 1个健康豆抵扣1元，可用于线上课程、会员和兑换坊。
4. 健康豆不能提现，已使用的不予退还。`
const MONEY_RULES = `1. 奖励在学员付款7天后入账，入账后可以提现。
2. 每次提现全部可提现金额，最低${MIN_WITHDRAWAL_CENTS / 100}元。
3. 手续费为提现金额的0.6%，每笔最低2元。
4. 审核通过后7个工作日内到账，审核期间不能再次申请。`

/** `rewardType` is one of `REWARD_TYPE`. */
const isAboutMoney = (rewardType: string) => Number(rewardType) === REWARD_TYPE.MONEY

function getBeanIncome(call: Call) {
  const { earnings, balance, spentTotal } = getBeanLedger(call.db, call.requireUser())
  return {
    rewardType: REWARD_TYPE.BEANS,
    usefulReward: formatYuan(balance),
    alreadyUseReward: formatYuan(spentTotal),
    rewardList: getRequestedPage(call, earnings).map((reward) => toEntryRow(call.db, reward)),
    // The server sends these fields only for money. They are listed because an endpoint has to return all fields.
    unUsefulReward: undefined,
    minimum: undefined,
    locked: undefined,
    companyPosition: undefined,
    usefulOnlineReward: undefined,
    usefulRecommendCompanyReward: undefined,
  }
}

type RewardAccount = ReturnType<typeof getRewardAccount>

/** The app sends the requested state, one of `REWARD_STATE`, in the field `type`. */
function filterByState({ rewards, getRewardState }: RewardAccount, state: string = REWARD_STATE.ANY) {
  return state === REWARD_STATE.ANY ? rewards : rewards.filter((reward) => getRewardState(reward) === state)
}

function getMoneyIncome(call: Call) {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const account = getRewardAccount(db, userId)
  const { withdrawable } = account
  const matchingRewards = filterByState(account, fields.type)
  return {
    rewardType: REWARD_TYPE.MONEY,
    usefulReward: formatYuan(getWithdrawalCents(withdrawable)),
    alreadyUseReward: formatYuan(account.withdrawnCents),
    rewardList: getRequestedPage(call, matchingRewards).map((reward) => toEntryRow(db, reward)),
    unUsefulReward: formatYuan(account.withheldCents),
    minimum: formatYuan(MIN_WITHDRAWAL_CENTS),
    locked: account.hasWithdrawalInReview,
    companyPosition: Number(hasRole(db, userId, 'manager')),
    usefulOnlineReward: formatYuan(withdrawable.onlineCents),
    usefulRecommendCompanyReward: formatYuan(withdrawable.companyCents),
  }
}

/** The list of rewards on two pages. The server calls it `withdrawalLists`, although it contains no withdrawals. */
function listSettledRewards(call: Call) {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const account = getRewardAccount(db, userId)
  const canSeePhones = hasRole(db, userId, 'teamRecommender')
  // Pending rewards aren't part of the total above the list, so the list doesn't contain them either.
  const settledRewards = filterByState(account, fields.type).filter(({ isPending }) => !isPending)
  const rows = getRequestedPage(call, settledRewards).map((reward) => {
    const { headImg, nickname, telephone, type, price, dealPrice, orderNo } = toEntryRow(db, reward)
    return {
      id: reward.key,
      buyUserId: reward.buyerId,
      headimgurl: headImg,
      nickname,
      telephone: canSeePhones ? telephone : undefined,
      type,
      money: price,
      dealprice: dealPrice,
      orderCode: orderNo,
    }
  })
  return { allMoney: formatYuan(account.earnedCents), hasTelPermission: canSeePhones, withdrawalLists: rows }
}

export default defineEndpoints({
  incomeDetails: (call) => (isAboutMoney(call.fields.rewardType) ? getMoneyIncome(call) : getBeanIncome(call)),
  rewardRule: ({ fields }) => (isAboutMoney(fields.type) ? MONEY_RULES : BEAN_RULES),
  getMoneyStatus: listSettledRewards,
  cumulativeRewardList: listSettledRewards,

  /** The page of a single reward. */
  getShareDetails: ({ db, fields, requireUser }) => {
    // After a refund there are two rewards for the same order. The second one is negative.
    const isTakenBack = parseCents(fields.money) < 0
    const { rewards } = getRewardAccount(db, requireUser().userId)
    const orderRewards = rewards.filter(({ orderNo }) => orderNo === fields.orderCode)
    const reward = orderRewards.find(({ cents }) => (isTakenBack ? cents < 0 : cents >= 0))
    if (!reward) return rejectRequest('没有找到这条收益记录')

    const { headImg, nickname, type, price, dealPrice } = toEntryRow(db, reward)
    return {
      headImgUrl: headImg,
      nickname,
      money: price,
      incomDate: sendAsMilliseconds(reward.earnedAt),
      logo: reward.picture ?? MEMBERSHIP_COVER,
      name: reward.title,
      type,
      price: dealPrice,
    }
  },

  /** What the user can still withdraw for the sales of recommended companies, with one row for each company. */
  rewardRecommendCompanyPend: ({ db, requireUser }) => {
    const { unclaimedCompanyRewards } = getRewardAccount(db, requireUser().userId)
    const companyNames = new Set(unclaimedCompanyRewards.map(({ companyName }) => companyName))
    const records = [...companyNames].map((saleCompanyName) => {
      const rewards = unclaimedCompanyRewards.filter(({ companyName }) => companyName === saleCompanyName)
      return {
        saleCompanyName,
        saleAmount: formatYuan(sumBy(rewards, ({ paidCents }) => paidCents)),
        profitAmount: formatYuan(sumBy(rewards, ({ cents }) => cents)),
      }
    })
    return { records }
  },
})
