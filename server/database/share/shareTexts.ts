/** The title, text and picture of shared links. They depend on which page is shared. */

import { findByKey } from '../../core/lists'

/** The types that the app sends for the shared pages. */
const PAGE_TYPE = {
  APP: 1,
  COURSES: 4,
  DAILY_AUDIO: 5,
  VIDEOS: 6,
  ARTICLES: 7,
  SELF_CHECK_INVITATION: 8,
  SELF_CHECK_RESULT: 9,
  STORY_CONTEST: 10,
  LIVE_STREAM: 11,
  LECTURES: 12,
  FAMILY_CLASS: 14,
  SHOP: 15,
  TEACHER: 16,
  SELF_CHECK_COMPARISON: 17,
  GROWTH_CAMP: 18,
  TRAINING: 23,
  DAILY_TASKS: 24,
  YEAR_REPORT: 25,
  LANTERN_QUIZ: 26,
  LEARNING_CIRCLE: 27,
  FOOD_DIARY: 28,
  WEEKLY_NEWS: 29,
}

/**
 * What a shared link shows for one type of page. All three fields are required, because
 * `getShareText` falls back to the app's entry as a whole: it never fills a single missing field
 * from there. `picture` holds a bare name such as `family-1`, without folder or file extension, so
 * code that builds a URL from it has to add both.
 */
interface ShareText {
  title: string
  content: string
  /** The name of a picture in `/static/square`. */
  picture: string
}

/**
 * The texts by page type. The numbers of `PAGE_TYPE` become string keys here, as in every
 * JavaScript object, so the `type` that `getShareText` receives as a string can match them: `5`
 * leads to the entry of `DAILY_AUDIO`. No entry has the key `13`, so that type gets the texts of
 * `APP`. The entry of `APP` therefore has to stay, or the fallback would return `undefined`.
 * Because the keys are typed as `string`, the compiler doesn't report a page type without an
 * entry; whoever adds one to `PAGE_TYPE` should add its texts here too. The fallback returns the
 * object itself and not a copy, so callers mustn't change it.
 */
const SHARE_TEXTS: Record<string, ShareText> = {
  [PAGE_TYPE.APP]: {
    title: '和我一起学习家庭健康',
    content: '每天十分钟，听懂孩子的身体和情绪。加入我们，做更从容的父母。',
    picture: 'family-1',
  },
  [PAGE_TYPE.COURSES]: {
    title: '这个专栏值得全家一起听',
    content: '从睡眠、饮食到情绪，老师把复杂的道理讲得明明白白。',
    picture: 'study-2',
  },
  [PAGE_TYPE.DAILY_AUDIO]: {
    title: '每天一分钟，养成一个好习惯',
    content: '一分钟的小知识，吃早饭的时候就能听完。',
    picture: 'habit-3',
  },
  [PAGE_TYPE.VIDEOS]: {
    title: '几分钟看懂一个健康问题',
    content: '短视频讲透日常小困扰，看完就能用起来。',
    picture: 'eyes-4',
  },
  [PAGE_TYPE.ARTICLES]: {
    title: '今天的健康好文',
    content: '挑给忙碌爸妈的图文，三分钟读完。',
    picture: 'reading-5',
  },
  [PAGE_TYPE.SELF_CHECK_INVITATION]: {
    title: '邀请你一起做健康自检',
    content: '和好友比一比生活习惯，发现自己还能更好的地方。',
    picture: 'talk-6',
  },
  [PAGE_TYPE.SELF_CHECK_RESULT]: {
    title: '这是我的健康自检结果',
    content: '花五分钟回答几个问题，看看身体想告诉你什么。',
    picture: 'sport-7',
  },
  [PAGE_TYPE.STORY_CONTEST]: {
    title: '听听他们的家庭故事',
    content: '真实的改变，来自平凡的每一天。为你喜欢的故事投上一票吧。',
    picture: 'family-8',
  },
  [PAGE_TYPE.LIVE_STREAM]: {
    title: '直播间见，老师在线答疑',
    content: '带上你的问题，我们在直播间等你。',
    picture: 'talk-9',
  },
  [PAGE_TYPE.LECTURES]: {
    title: '公益讲座，免费开讲',
    content: '一个晚上，弄懂孩子成长里的一个关键问题。',
    picture: 'school-10',
  },
  [PAGE_TYPE.FAMILY_CLASS]: {
    title: '送你一份家庭健康课',
    content: '四大基石，从今天的一顿饭、一次散步开始。',
    picture: 'food-11',
  },
  [PAGE_TYPE.SHOP]: {
    title: '健康豆可以换好物啦',
    content: '学习攒下的健康豆，换一件家里用得上的东西。',
    picture: 'fruit-12',
  },
  [PAGE_TYPE.TEACHER]: {
    title: '我喜欢的老师开课了',
    content: '讲得温和、实在，推荐你也来听听。',
    picture: 'mother-13',
  },
  [PAGE_TYPE.SELF_CHECK_COMPARISON]: {
    title: '和我比一比健康习惯',
    content: '我们的自检对比出来了，你也来试试？',
    picture: 'sport-14',
  },
  [PAGE_TYPE.GROWTH_CAMP]: {
    title: '孩子健康成长营',
    content: '吃好、睡好、动起来，陪孩子一起长大。',
    picture: 'growth-15',
  },
  [PAGE_TYPE.TRAINING]: {
    title: '线下实训，等你一起来',
    content: '两天时间，跟着老师把方法练到会。',
    picture: 'school-16',
  },
  [PAGE_TYPE.DAILY_TASKS]: {
    title: '新的一天，从小任务开始',
    content: '完成学习任务，和大家一起坚持。',
    picture: 'nature-17',
  },
  [PAGE_TYPE.YEAR_REPORT]: {
    title: '我的年度学习报告',
    content: '这一年，我们又一起成长了许多。',
    picture: 'study-18',
  },
  [PAGE_TYPE.LANTERN_QUIZ]: {
    title: '元宵猜灯谜',
    content: '答对健康小灯谜，还有小礼物等着你。',
    picture: 'music-19',
  },
  [PAGE_TYPE.LEARNING_CIRCLE]: {
    title: '学习圈里的真实分享',
    content: '看看大家是怎么把学到的用在生活里的。',
    picture: 'talk-20',
  },
  [PAGE_TYPE.FOOD_DIARY]: {
    title: '今天吃得怎么样？',
    content: '记下一日三餐，看看营养够不够、搭配好不好。',
    picture: 'food-22',
  },
  [PAGE_TYPE.WEEKLY_NEWS]: {
    title: '一周健康要闻',
    content: '这周值得知道的几件事，都替你整理好了。',
    picture: 'reading-21',
  },
}

/** Returns the texts for this type of page, or those for the whole app if there are none. */
export const getShareText = (type: string): ShareText => findByKey(SHARE_TEXTS, type) ?? SHARE_TEXTS[PAGE_TYPE.APP]
