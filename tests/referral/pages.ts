/** The pages about fans, invitations and commissions. `tests/everyPage` opens each of them. */

import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'
import { definePages } from '../support/definePages.ts'

const PERFORMANCE_SHEET_FOLDER = '/pages/profile/achievementSheet'

/** One activity of the class about sleep. The pages with performance sheets spell these fields "activite". */
const SLEEP_CLASS_QUERY = 'activiteId=301&activiteType=2&strategyId=3'

/**
 * Returns the path of the page with the deductions from a commission: from the one for the company's own sales (1), or
 * from the one for those of recommended companies (2).
 */
function getDeductionsPath(reducedCommission: 1 | 2) {
  const query = `type=company&publicId=1&queryConfirmRefund=true&isCommissionDeduction=${reducedCommission}`
  return `${PERFORMANCE_SHEET_FOLDER}/recommendDeductionDetail?${SLEEP_CLASS_QUERY}&${query}`
}

export default definePages([
  // Fans and invitations
  { path: '/pages/grow/fansManage/FansManage', expectedText: '电话：未授权' },
  { path: '/pages/grow/personFansManage/PersonFansManage?searchUserId=1002', expectedText: '橙子妈妈' },
  { path: '/pages/profile/reference/Reference', expectedText: '确定修改' },
  { path: '/pages/profile/inviteLearn/InviteLearn', expectedText: '邀请好友一起学习' },
  { path: '/pages/profile/recommendLearn/RecommendLearn', expectedText: '去邀请' },
  { path: '/pages/profile/teamPosterInvite/TeamPosterInvite', user: 'teamLeader', expectedText: '终身会员' },
  { path: '/pages/profile/selectReferrer/SelectReferrer', user: 'teamLeader', expectedText: '13800001007' },
  {
    path: '/pages/profile/videoShare/VideoShare',
    localStorage: { videoShareQrcode: createQrCodePng('https://velmora.example/sharer/xiaolu').toString('base64') },
    expectedText: '我已在微信扫码确认',
  },

  // Things that users share
  {
    path: '/pages/profile/activityShare/ActivityShare?activityId=21&type=1&linkUrl=/pages/reading/Reading',
    expectedText: '查看活动',
  },
  { path: '/pages/profile/mineShare/MineShare', expectedText: '把手机请出卧室' },
  { path: '/pages/profile/shareContents/ShareContents', expectedText: '班主任点评' },

  // Commissions of an assistant
  { path: '/pages/profile/incomeStatistics/IncomeStatistics', expectedText: '活动标题：' },
  { path: '/pages/profile/profitDetail/ProfitDetail', expectedText: '我的学员：' },
  {
    path: '/pages/profile/activityProfitDetail/ActivityProfitDetail?activityId=401&activityType=2&strategyId=4&typeId=4',
    expectedText: '支付金额：',
  },

  // Performance sheets and their deductions
  // The button to confirm the figures contains the number of days that are left for it.
  { path: `${PERFORMANCE_SHEET_FOLDER}/AchievementSheet?type=company`, expectedText: /确认（\d\d天/ },
  { path: `${PERFORMANCE_SHEET_FOLDER}/landingTrainingPerformance?type=company`, expectedText: '实发提成' },
  {
    path: `${PERFORMANCE_SHEET_FOLDER}/landingTrainingPerformance?type=sale`,
    user: 'salesperson',
    expectedText: '支付金额：',
  },
  {
    path: `${PERFORMANCE_SHEET_FOLDER}/landIngDeductionDetails?ticketId=90&type=company&publicId=1`,
    expectedText: '退款时间:',
  },
  { path: getDeductionsPath(1), expectedText: '退款金额：' },
  { path: getDeductionsPath(2), expectedText: '总业绩(￥)' },

  // Recommended companies
  { path: '/pages/profile/recommend/Recommend', expectedText: '青禾教育' },
  { path: `/pages/profile/companyRecommend/CompanyRecommend?${SLEEP_CLASS_QUERY}`, expectedText: '远帆文化' },
])
