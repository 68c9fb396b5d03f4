/** The pages of campaigns and events. `tests/everyPage` opens each of them. Ids and codes are from the seed data. */

import { CAMPAIGN_ID } from '../../server/campaigns/drawCampaignSeeds.ts'
import { definePages } from '../support/definePages.ts'

/** Selects the prize on the pages that show all winners of one prize. */
const LUCKY_PRIZE_QUERY = 'id=4&lotteryName=幸运奖'

/**
 * What the page of the lantern quiz stores for the other pages of the quiz: its id, which the page with the questions
 * needs, and its title.
 */
const QUIZ_STORAGE = { newDaysActivityId: String(CAMPAIGN_ID.OPEN_QUIZ), lanternFestival: '元宵猜灯谜' }

export default definePages([
  // The lottery
  {
    path: `/pages/home/newDayActivity/NewDayActivity?activityId=${CAMPAIGN_ID.OPEN_LOTTERY}`,
    expectedText: /每日任务.*去完成/s,
  },
  {
    path: `/pages/home/newDayActivity/AllResult?${LUCKY_PRIZE_QUERY}&activityId=${CAMPAIGN_ID.DRAWN_LOTTERY}`,
    expectedText: /幸运奖.*妈妈/s,
  },
  { path: '/pages/home/newDayActivity/OpenGuide', expectedText: '请在Velmora中打开' },

  // The lantern quiz
  {
    path: `/pages/grow/lanternFestival/LanternFestival?activityId=${CAMPAIGN_ID.DRAWN_QUIZ}`,
    expectedText: /查看我的答题.*查看全部幸运奖名单/s,
  },
  {
    // `levelStatus=true`: the user may answer the quiz. `topicStatus=1`: the user hasn't answered it yet.
    path: '/pages/grow/lanternFestival/Answer?levelStatus=true&topicStatus=1',
    localStorage: QUIZ_STORAGE,
    expectedText: '当前题目：1/3',
  },
  {
    path: `/pages/grow/lanternFestival/AllPrizeReasult?${LUCKY_PRIZE_QUERY}&activityId=${CAMPAIGN_ID.DRAWN_QUIZ}`,
    localStorage: QUIZ_STORAGE,
    expectedText: /幸运奖.*妈妈/s,
  },

  // Pages that show a web page in a frame
  { path: '/pages/grow/webView/WebView?id=21&type=1&linkUrl=/pages/reading/Reading', expectedText: '亲子共读月' },
  { path: '/pages/home/wrappedPage/WrappedPage?url=%2Fsite%2Freaders%3Fweek%3D1', expectedText: 'Velmora' },

  // A page that other apps show in a frame
  { path: '/pages/meet/promotion/PromotionDetail?id=1', expectedText: '家庭陪伴计划' },

  // The storytelling contest
  { path: '/pages/home/lectureTrain/LectureTrain?activityId=31', expectedText: /2\.4万.*评论\(23\)/s },

  // The yearly report
  { path: '/pages/home/annualReport/AnnualReport', expectedText: '小鹿妈妈 请查收：' },
  { path: '/pages/home/shareAnnualReport/ShareAnnualReport', expectedText: '朋友圈' },

  // The verification of books
  { path: '/pages/home/security/Security', expectedText: '请输入防伪码：' },
  {
    path: '/pages/home/commodityTraceability/CommodityTraceability?bookId=1&securityCode=88880001',
    expectedText: '验证成功 正品保证',
  },

  // Release events
  {
    path: '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring',
    expectedText: '一、您的孩子多大了？',
  },
])
