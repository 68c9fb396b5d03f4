/** The seed data of `drawCampaigns.ts`. */

import type { CampaignTask } from '@/apis/records/campaigns'

/** Times are given in hours from now. Negative times are in the past. */
export interface DrawCampaignSeed {
  id: number
  kind: 'lottery' | 'quiz'
  title: string
  opensInHours: number
  closesInHours: number
  drawsInHours: number
  /** If true, the server rejects all requests for this campaign. */
  isWithdrawn?: true
}

/** There is a campaign for each phase that the app can show. */
export const CAMPAIGN_ID = {
  OPEN_LOTTERY: 1,
  /** The time for tasks is over, but the winners aren't drawn yet. */
  CLOSED_LOTTERY: 2,
  DRAWN_LOTTERY: 3,
  WITHDRAWN_LOTTERY: 4,
  OPEN_QUIZ: 11,
  FUTURE_QUIZ: 12,
  /** The quiz accepts no more answers, but the winners aren't drawn yet. */
  CLOSED_QUIZ: 13,
  DRAWN_QUIZ: 14,
} as const

export const CAMPAIGN_SEEDS: DrawCampaignSeed[] = [
  {
    id: CAMPAIGN_ID.OPEN_LOTTERY,
    kind: 'lottery',
    title: '新的一天，从小任务开始',
    opensInHours: -72,
    closesInHours: 240,
    drawsInHours: 264,
  },
  {
    id: CAMPAIGN_ID.CLOSED_LOTTERY,
    kind: 'lottery',
    title: '二十一天好习惯',
    opensInHours: -510,
    closesInHours: -6,
    drawsInHours: 30,
  },
  {
    id: CAMPAIGN_ID.DRAWN_LOTTERY,
    kind: 'lottery',
    title: '全家一起动起来',
    opensInHours: -720,
    closesInHours: -240,
    drawsInHours: -216,
  },
  {
    id: CAMPAIGN_ID.WITHDRAWN_LOTTERY,
    kind: 'lottery',
    title: '去年的学习季',
    opensInHours: -9000,
    closesInHours: -8600,
    drawsInHours: -8500,
    isWithdrawn: true,
  },
  {
    id: CAMPAIGN_ID.OPEN_QUIZ,
    kind: 'quiz',
    title: '元宵猜灯谜',
    opensInHours: -24,
    closesInHours: 120,
    drawsInHours: 144,
  },
  {
    id: CAMPAIGN_ID.FUTURE_QUIZ,
    kind: 'quiz',
    title: '灯谜会第二场',
    opensInHours: 53,
    closesInHours: 200,
    drawsInHours: 224,
  },
  {
    id: CAMPAIGN_ID.CLOSED_QUIZ,
    kind: 'quiz',
    title: '灯谜会热身赛',
    opensInHours: -96,
    closesInHours: -2,
    drawsInHours: 5,
  },
  {
    id: CAMPAIGN_ID.DRAWN_QUIZ,
    kind: 'quiz',
    title: '上一届灯谜会',
    opensInHours: -400,
    closesInHours: -300,
    drawsInHours: -280,
  },
]

/** The introduction on the page of each kind of campaign, as HTML. */
export const CAMPAIGN_INTRODUCTIONS = {
  lottery:
    '<p>好习惯，从每天的一件小事开始。活动期间，每天完成<strong>任意两项</strong>任务，就能领取一张抽奖券。</p><p>坚持的天数越多，中奖的机会越大。任务结束后统一开奖。</p>',
  quiz: '<p>花灯亮了，和孩子一起来猜几道健康小灯谜吧。<strong>全部答对</strong>即可领取一张抽奖券，答题截止后统一开奖。</p>',
}

/**
 * The prizes of each draw. The API calls the rank of a prize `lotteryName`, and what the winner gets `prize`. `count`
 * is the number of winners. The last prize has so many that its page links to a list of all winners.
 */
export const DRAW_PRIZES = [
  { prizeId: 1, lotteryName: '一等奖', count: 1, prize: '全年会员' },
  { prizeId: 2, lotteryName: '二等奖', count: 3, prize: '亲子绘本一套' },
  { prizeId: 3, lotteryName: '三等奖', count: 4, prize: '儿童保温杯' },
  { prizeId: 4, lotteryName: '幸运奖', count: 14, prize: '200健康豆' },
]

/**
 * The daily tasks of a lottery. The app's `NewDaysTaskType` explains the values of `taskType`. Both 5 and 10 are for
 * likes, and the app reports each like as both, so one task is enough. The paths are spelled like the app's routes.
 */
export const LOTTERY_TASKS: CampaignTask[] = [
  { taskType: 1, taskName: '每日签到', taskExplain: '每天打开一次Velmora' },
  { taskType: 2, taskName: '听一条健康音频', taskExplain: '完整收听一条“每天一分钟”' },
  {
    taskType: 3,
    taskName: '学完一节课',
    taskExplain: '把任意一节课程听到结束',
    jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=2001',
  },
  { taskType: 4, taskName: '分享活动', taskExplain: '把活动告诉一位朋友' },
  { taskType: 6, taskName: '学一节训练营课', taskExplain: '把训练营的一节课听到结束' },
  {
    taskType: 7,
    taskName: '小目标打卡',
    taskExplain: '为“喝够八杯水”打一次卡',
    jumpUrl: '/pages/home/targetRankeDetail/TargetRankeDetail?id=1&title=喝够八杯水',
  },
  {
    taskType: 8,
    taskName: '看完一个视频',
    taskExplain: '把一个视频从头看到尾',
    jumpUrl: '/pages/home/videodDetail/videodDetail?videoId=6001',
  },
  {
    taskType: 9,
    taskName: '给视频留言',
    taskExplain: '看完小视频，写下你的收获',
    jumpUrl: '/pages/home/videodDetail/videodDetail?videoId=6001',
  },
  {
    taskType: 10,
    taskName: '为留言点赞',
    taskExplain: '给同学的留言一点鼓励',
    jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=2001',
  },
]

/** The letters of the options, in order. A question can have at most four options. */
export const OPTION_LETTERS = 'ABCD'

interface QuizQuestion {
  text: string
  options: string[]
  rightAnswer: 'A' | 'B' | 'C' | 'D'
}

export const QUIZ_QUESTIONS: QuizQuestion[] = [
  {
    text: '白白圆圆一个球，锅里沉浮几回头，正月十五家家有。（打一食物）',
    options: ['饺子', '汤圆', '馒头', '月饼'],
    rightAnswer: 'B',
  },
  {
    text: '小小石头硬又白，整整齐齐排两排，天天早晚刷干净，结结实实不爱坏。（打一身体部位）',
    options: ['牙齿', '指甲', '耳朵'],
    rightAnswer: 'A',
  },
  {
    text: '为了保护视力，孩子每天最好在户外活动多久？',
    options: ['十分钟', '半小时', '一小时', '两小时'],
    rightAnswer: 'D',
  },
]
