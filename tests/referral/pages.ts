import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'
import { pageList } from '../support/pageList.ts'

const SHEETS = '/pages/profile/achievementSheet'
const RUN = 'activiteId=301&activiteType=2&strategyId=3'
const DEDUCTIONS = `${SHEETS}/recommendDeductionDetail?${RUN}&type=company&publicId=1&queryConfirmRefund=true`

export default pageList([
  { address: '/pages/profile/recommendLearn/RecommendLearn', shows: '去邀请' },
  { address: '/pages/profile/teamPosterInvite/TeamPosterInvite', user: 1, shows: '终身会员' },
  { address: '/pages/profile/selectReferrer/SelectReferrer', user: 1, shows: '13800001007' },
  { address: '/pages/profile/reference/Reference', shows: '确定修改' },
  { address: '/pages/profile/inviteLearn/InviteLearn', shows: '邀请好友一起学习' },
  {
    address: '/pages/profile/activityShare/ActivityShare?activityId=21&type=1&linkUrl=/pages/reading/Reading',
    shows: '查看活动',
  },
  {
    address: '/pages/profile/videoShare/VideoShare',
    records: { videoShareQrcode: createQrCodePng('https://velmora.example/sharer/xiaolu').toString('base64') },
    shows: '我已在微信扫码确认',
  },
  { address: '/pages/grow/fansManage/FansManage', shows: '电话：未授权' },
  { address: '/pages/grow/personFansManage/PersonFansManage?searchUserId=1002', shows: '橙子妈妈' },
  { address: '/pages/profile/mineShare/MineShare', shows: '把手机请出卧室' },
  { address: '/pages/profile/shareContents/ShareContents', shows: '班主任点评' },
  { address: '/pages/profile/incomeStatistics/IncomeStatistics', shows: '活动标题：' },
  { address: '/pages/profile/profitDetail/ProfitDetail', shows: '我的学员：' },
  {
    address:
      '/pages/profile/activityProfitDetail/ActivityProfitDetail?activityId=401&activityType=2&strategyId=4&typeId=4',
    shows: '支付金额：',
  },
  { address: '/pages/profile/recommend/Recommend', shows: '青禾教育' },
  { address: `/pages/profile/companyRecommend/CompanyRecommend?${RUN}`, shows: '远帆文化' },
  { address: `${SHEETS}/AchievementSheet?type=company`, shows: /确认（\d\d天/ },
  { address: `${SHEETS}/landingTrainingPerformance?type=company`, shows: '实发提成' },
  { address: `${SHEETS}/landingTrainingPerformance?type=sale`, user: 5, shows: '支付金额：' },
  { address: `${SHEETS}/landIngDeductionDetails?ticketId=90&type=company&publicId=1`, shows: '退款时间:' },
  { address: `${DEDUCTIONS}&isCommissionDeduction=1`, shows: '退款金额：' },
  { address: `${DEDUCTIONS}&isCommissionDeduction=2`, shows: '总业绩(￥)' },
])
