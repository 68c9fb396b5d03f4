/** The rules for rewards, as the app shows them. */

import { MIN_WITHDRAWAL_CENTS } from '../database/wallet/withdrawals'

export const BEAN_RULES = `1. 新用户通过您分享的链接购买后，您会获得健康豆；收到的感恩也计入健康豆。
2. 每个线上课程有8元做公益，不参与奖励。
3. 1个健康豆抵扣1元，可用于线上课程、会员和兑换坊。
4. 健康豆不能提现，已使用的不予退还。`

export const MONEY_RULES = `1. 奖励在学员付款7天后入账，入账后可以提现。
2. 每次提现全部可提现金额，最低${MIN_WITHDRAWAL_CENTS / 100}元。
3. 手续费为提现金额的0.6%，每笔最低2元。
4. 审核通过后7个工作日内到账，审核期间不能再次申请。`
