import { pageList } from '../support/pageList.ts'

const lottery = (page: string) => `/pages/home/newDayActivity/${page}`
const lantern = (page: string) => `/pages/grow/lanternFestival/${page}`
const quiz = { newDaysActivityId: '11', lanternFestival: '元宵猜灯谜' }

export default pageList([
  { address: lottery('NewDayActivity?activityId=1'), shows: /每日任务.*去完成/s },
  { address: lottery('AllResult?id=4&lotteryName=幸运奖&activityId=3'), shows: /幸运奖.*妈妈/s },
  { address: lottery('OpenGuide'), shows: '请在Velmora中打开' },
  { address: lantern('LanternFestival?activityId=14'), shows: /查看我的答题.*查看全部幸运奖名单/s },
  { address: lantern('Answer?levelStatus=true&topicStatus=1'), records: quiz, shows: '当前题目：1/3' },
  { address: lantern('AllPrizeReasult?id=4&lotteryName=幸运奖&activityId=14'), records: quiz, shows: /幸运奖.*妈妈/s },
  { address: '/pages/home/lectureTrain/LectureTrain?activityId=31', shows: /2\.4万.*评论\(23\)/s },
  { address: '/pages/grow/webView/WebView?id=21&type=1&linkUrl=/pages/reading/Reading', shows: '亲子共读月' },
  { address: '/pages/home/wrappedPage/WrappedPage?url=%2Fsite%2Freaders%3Fweek%3D1', shows: 'Velmora' },
  { address: '/pages/meet/promotion/PromotionDetail?id=1', shows: '家庭陪伴计划' },
  { address: '/pages/home/annualReport/AnnualReport', shows: '小鹿妈妈 请查收：' },
  { address: '/pages/home/shareAnnualReport/ShareAnnualReport', shows: '朋友圈' },
  { address: '/pages/home/security/Security', shows: '请输入防伪码：' },
  {
    address: '/pages/home/commodityTraceability/CommodityTraceability?bookId=1&securityCode=88880001',
    shows: '验证成功 正品保证',
  },
  { address: '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring', shows: '一、您的孩子多大了？' },
])
