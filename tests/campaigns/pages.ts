import { pageList } from '../support/pageList.ts'

const lottery = (page: string) => `/pages/home/newDayActivity/${page}`
const lantern = (page: string) => `/pages/grow/lanternFestival/${page}`
const quiz = { newDaysActivityId: '11', lanternFestival: '元宵猜灯谜' }

export default pageList([
  { path: lottery('NewDayActivity?activityId=1'), expectedText: /每日任务.*去完成/s },
  { path: lottery('AllResult?id=4&lotteryName=幸运奖&activityId=3'), expectedText: /幸运奖.*妈妈/s },
  { path: lottery('OpenGuide'), expectedText: '请在Velmora中打开' },
  { path: lantern('LanternFestival?activityId=14'), expectedText: /查看我的答题.*查看全部幸运奖名单/s },
  { path: lantern('Answer?levelStatus=true&topicStatus=1'), localStorage: quiz, expectedText: '当前题目：1/3' },
  {
    path: lantern('AllPrizeReasult?id=4&lotteryName=幸运奖&activityId=14'),
    localStorage: quiz,
    expectedText: /幸运奖.*妈妈/s,
  },
  { path: '/pages/home/lectureTrain/LectureTrain?activityId=31', expectedText: /2\.4万.*评论\(23\)/s },
  { path: '/pages/grow/webView/WebView?id=21&type=1&linkUrl=/pages/reading/Reading', expectedText: '亲子共读月' },
  { path: '/pages/home/wrappedPage/WrappedPage?url=%2Fsite%2Freaders%3Fweek%3D1', expectedText: 'Velmora' },
  { path: '/pages/meet/promotion/PromotionDetail?id=1', expectedText: '家庭陪伴计划' },
  { path: '/pages/home/annualReport/AnnualReport', expectedText: '小鹿妈妈 请查收：' },
  { path: '/pages/home/shareAnnualReport/ShareAnnualReport', expectedText: '朋友圈' },
  { path: '/pages/home/security/Security', expectedText: '请输入防伪码：' },
  {
    path: '/pages/home/commodityTraceability/CommodityTraceability?bookId=1&securityCode=88880001',
    expectedText: '验证成功 正品保证',
  },
  {
    path: '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring',
    expectedText: '一、您的孩子多大了？',
  },
])
