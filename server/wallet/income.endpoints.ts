/**
 * The endpoints for what users earn when others order something through their links, or send them tips: money or health
 * beans.
 */

import { REWARD_STATE, REWARD_TYPE } from '../../src/apis/records/wallet'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { groupBy, paginate, sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { getPerson, getPhone } from '../database/circle/people'
import { membership } from '../database/lessons/columns'
import { formatYuan, parseCents } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { isWecomCustomer, sumCents, type Reward } from '../database/wallet/rewards'
import { getRewardAccount, getTotalCents, MIN_WITHDRAWAL_CENTS } from '../database/wallet/withdrawals'
import { BEAN_RULES, MONEY_RULES } from './rewardRules'

export default defineEndpoints({
  /** The rewards in money or in beans, depending on `rewardType`. */
  incomeDetails: (call) => (isAboutMoney(call.fields.rewardType) ? getMoneyIncome(call) : getBeanIncome(call)),
  /** How users earn rewards. */
  rewardRule: ({ fields }) => (isAboutMoney(fields.type) ? MONEY_RULES : BEAN_RULES),
  /** The rewards for what others have bought. */
  getMoneyStatus: listEarnedRewards,
  /** The same list, for another page. */
  cumulativeRewardList: listEarnedRewards,
  /** One reward. */
  getShareDetails: getSingleReward,
  /** The rewards for the sales of recommended companies that the user hasn't withdrawn yet. */
  rewardRecommendCompanyPend: listUnclaimedCompanyRewards,
})

/** Whether a request is about money instead of beans. `rewardType` is a value of `REWARD_TYPE` as text. */
function isAboutMoney(rewardType: string) {
  return Number(rewardType) === REWARD_TYPE.MONEY
}

function getBeanIncome({ db, fields, requireUser }: Call) {
  const { earnings, balance, spentTotal } = getBeanLedger(db, requireUser())
  return {
    rewardType: REWARD_TYPE.BEANS,
    usefulReward: formatYuan(balance),
    alreadyUseReward: formatYuan(spentTotal),
    rewardList: paginate(earnings, fields.pageNumber, fields.pageSize).map((reward) => toIncomeRow(db, reward)),
    // The server sends these fields only for money. They are listed because an endpoint has to return all fields.
    unUsefulReward: undefined,
    minimum: undefined,
    locked: undefined,
    companyPosition: undefined,
    usefulOnlineReward: undefined,
    usefulRecommendCompanyReward: undefined,
  }
}

function getMoneyIncome({ db, fields, requireUser }: Call) {
  const { userId } = requireUser()
  const { rewards, nextWithdrawal, ...account } = getRewardAccount(db, userId)
  const matchingRewards = filterByState(rewards, fields.type)
  return {
    rewardType: REWARD_TYPE.MONEY,
    usefulReward: formatYuan(getTotalCents(nextWithdrawal)),
    alreadyUseReward: formatYuan(account.withdrawnCents),
    rewardList: paginate(matchingRewards, fields.pageNumber, fields.pageSize).map((reward) => toIncomeRow(db, reward)),
    unUsefulReward: formatYuan(account.withheldCents),
    minimum: formatYuan(MIN_WITHDRAWAL_CENTS),
    locked: account.hasWithdrawalInReview,
    companyPosition: Number(hasRole(db, userId, 'manager')),
    usefulOnlineReward: formatYuan(nextWithdrawal.onlineCents),
    usefulRecommendCompanyReward: formatYuan(nextWithdrawal.companyCents),
  }
}

/** Returns the rewards in one state, which the app sends in the field `type`. */
function filterByState<T extends { state: string }>(rewards: T[], requestedState: string = REWARD_STATE.ANY): T[] {
  if (requestedState === REWARD_STATE.ANY) return rewards
  return rewards.filter(({ state }) => state === requestedState)
}

function toIncomeRow(db: Database, reward: Reward) {
  const buyer = getPerson(db, reward.buyerId)
  return {
    headImg: buyer.headImgUrl,
    nickname: buyer.nickName,
    telephone: getPhone(db, reward.buyerId),
    qwFriend: isWecomCustomer(db, reward.buyerId),
    type: reward.type,
    forumName: reward.forumName,
    orderNo: reward.orderNo,
    price: formatYuan(reward.cents),
    dealPrice: formatYuan(reward.paidCents),
  }
}

/** Lists the rewards without the pending ones, because the total above the list doesn't contain those either. */
function listEarnedRewards({ db, fields, requireUser }: Call) {
  const { userId } = requireUser()
  const { rewards, earnedCents } = getRewardAccount(db, userId)
  const canSeePhones = hasRole(db, userId, 'teamRecommender')
  const earnedRewards = filterByState(rewards, fields.type).filter(({ isPending }) => !isPending)
  const rows = paginate(earnedRewards, fields.pageNumber, fields.pageSize).map((reward) => {
    const buyer = getPerson(db, reward.buyerId)
    return {
      id: reward.key,
      buyUserId: reward.buyerId,
      headimgurl: buyer.headImgUrl,
      nickname: buyer.nickName,
      telephone: canSeePhones ? getPhone(db, reward.buyerId) : undefined,
      type: reward.type,
      money: formatYuan(reward.cents),
      dealprice: formatYuan(reward.paidCents),
      orderCode: reward.orderNo,
    }
  })
  return {
    allMoney: formatYuan(earnedCents),
    hasTelPermission: canSeePhones,
    withdrawalLists: rows, // Despite its name, this field contains no withdrawals.
  }
}

function getSingleReward({ db, fields, requireUser }: Call) {
  // After a refund there are two rewards for the same order. The second one is negative.
  const isTakenBack = parseCents(fields.money) < 0
  const { rewards } = getRewardAccount(db, requireUser().userId)
  const orderRewards = rewards.filter(({ orderNo }) => orderNo === fields.orderCode)
  const reward = orderRewards.find(({ cents }) => (isTakenBack ? cents < 0 : cents >= 0))
  if (!reward) return throwRejection('没有找到这条收益记录')

  const buyer = getPerson(db, reward.buyerId)
  return {
    headImgUrl: buyer.headImgUrl,
    nickname: buyer.nickName,
    money: formatYuan(reward.cents),
    incomDate: sendAsMilliseconds(reward.earnedAt),
    logo: reward.picture ?? membership.cover,
    name: reward.title,
    type: reward.type,
    price: formatYuan(reward.paidCents),
  }
}

/** Lists what the user can still withdraw for the sales of recommended companies, with one row for each company. */
function listUnclaimedCompanyRewards({ db, requireUser }: Call) {
  const { unclaimedCompanyRewards } = getRewardAccount(db, requireUser().userId)
  const rewardsByCompany = groupBy(unclaimedCompanyRewards, ({ companyName }) => companyName)
  const records = [...rewardsByCompany].map(([companyName, rewards]) => ({
    saleCompanyName: companyName,
    saleAmount: formatYuan(sumBy(rewards, ({ paidCents }) => paidCents)),
    profitAmount: formatYuan(sumCents(rewards)),
  }))
  return { records }
}
