/** The title, text and picture of shared links. They depend on which page is shared. */

import { findByKey } from '../../core/lists'

const APP_TYPE = 1

interface ShareText {
  title: string
  content: string
  /** The name of a picture in `/static/square`. */
  picture: string
}

/** By the type that the app sends for the shared page. */
const SHARE_TEXTS: Record<string, ShareText> = {
  // The whole app
  1: {
    title: '和我一起学习家庭健康',
    content: '每天十分钟，听懂孩子的身体和情绪。加入我们，做更从容的父母。',
    picture: 'family-1',
  },
  // Courses
  4: {
    title: '这个专栏值得全家一起听',
    content: '从睡眠、饮食到情绪，老师把复杂的道理讲得明明白白。',
    picture: 'study-2',
  },
  // One-minute lessons
  5: {
    title: '每天一分钟，养成一个好习惯',
    content: '一分钟的小知识，吃早饭的时候就能听完。',
    picture: 'habit-3',
  },
  // Videos
  6: {
    title: '几分钟看懂一个健康问题',
    content: '短视频讲透日常小困扰，看完就能用起来。',
    picture: 'eyes-4',
  },
  // Articles
  7: {
    title: '今天的健康好文',
    content: '挑给忙碌爸妈的图文，三分钟读完。',
    picture: 'reading-5',
  },
  // An invitation to a health self-check
  8: {
    title: '邀请你一起做健康自检',
    content: '和好友比一比生活习惯，发现自己还能更好的地方。',
    picture: 'talk-6',
  },
  // The result of a health self-check
  9: {
    title: '这是我的健康自检结果',
    content: '花五分钟回答几个问题，看看身体想告诉你什么。',
    picture: 'sport-7',
  },
  // The contest of family stories
  10: {
    title: '听听他们的家庭故事',
    content: '真实的改变，来自平凡的每一天。为你喜欢的故事投上一票吧。',
    picture: 'family-8',
  },
  // Live streams
  11: {
    title: '直播间见，老师在线答疑',
    content: '带上你的问题，我们在直播间等你。',
    picture: 'talk-9',
  },
  // Public lectures
  12: {
    title: '公益讲座，免费开讲',
    content: '一个晚上，弄懂孩子成长里的一个关键问题。',
    picture: 'school-10',
  },
  // The family class
  14: {
    title: '送你一份家庭健康课',
    content: '四大基石，从今天的一顿饭、一次散步开始。',
    picture: 'food-11',
  },
  // The shop
  15: {
    title: '健康豆可以换好物啦',
    content: '学习攒下的健康豆，换一件家里用得上的东西。',
    picture: 'fruit-12',
  },
  // A teacher
  16: {
    title: '我喜欢的老师开课了',
    content: '讲得温和、实在，推荐你也来听听。',
    picture: 'mother-13',
  },
  // The comparison of two health self-checks
  17: {
    title: '和我比一比健康习惯',
    content: '我们的自检对比出来了，你也来试试？',
    picture: 'sport-14',
  },
  // The growth camp
  18: {
    title: '孩子健康成长营',
    content: '吃好、睡好、动起来，陪孩子一起长大。',
    picture: 'growth-15',
  },
  // A training
  23: {
    title: '线下实训，等你一起来',
    content: '两天时间，跟着老师把方法练到会。',
    picture: 'school-16',
  },
  // The campaign with daily tasks
  24: {
    title: '新的一天，从小任务开始',
    content: '完成学习任务，和大家一起坚持。',
    picture: 'nature-17',
  },
  // The report about the user's year
  25: {
    title: '我的年度学习报告',
    content: '这一年，我们又一起成长了许多。',
    picture: 'study-18',
  },
  // The lantern quiz
  26: {
    title: '元宵猜灯谜',
    content: '答对健康小灯谜，还有小礼物等着你。',
    picture: 'music-19',
  },
  // The learning circle
  27: {
    title: '学习圈里的真实分享',
    content: '看看大家是怎么把学到的用在生活里的。',
    picture: 'talk-20',
  },
  // The food diary
  28: {
    title: '今天吃得怎么样？',
    content: '记下一日三餐，看看营养够不够、搭配好不好。',
    picture: 'food-22',
  },
  // The weekly news
  29: {
    title: '一周健康要闻',
    content: '这周值得知道的几件事，都替你整理好了。',
    picture: 'reading-21',
  },
}

/** Pages without a type of their own have the texts of the whole app. */
export const getShareText = (type: string): ShareText => findByKey(SHARE_TEXTS, type) ?? SHARE_TEXTS[APP_TYPE]
