/** The seed data of the short videos. `shortVideos.ts` adds the categories, pictures and files. */

import { VIDEO_CARD_TYPE, type ShortVideoItem } from '../../../src/apis/records/videos'

/** The content to which the card below a video leads, such as a lesson or a product of the other seed data. */
export type VideoCard = Pick<
  ShortVideoItem,
  'resourceType' | 'resourceId' | 'resourceName' | 'resourceImg' | 'resourceLink' | 'teacId'
>

/** The codes of the categories. */
export const CATEGORY = { SLEEP: 1, FOOD: 2, EMOTIONS: 3, EXERCISE: 4 }

/**
 * The video files by name. Several videos use the same file. The server draws the cover picture, and `topic` says what
 * it shows.
 */
export const VIDEO_FILES = {
  bedtime: { category: CATEGORY.SLEEP, topic: 'sleep' },
  goodnight: { category: CATEGORY.SLEEP, topic: 'baby' },
  'morning-table': { category: CATEGORY.FOOD, topic: 'food' },
  'rainbow-plate': { category: CATEGORY.FOOD, topic: 'vegetable' },
  'hug-first': { category: CATEGORY.EMOTIONS, topic: 'emotion' },
  'go-outside': { category: CATEGORY.EXERCISE, topic: 'nature' },
  stretch: { category: CATEGORY.EXERCISE, topic: 'sport' },
}

export interface SeedVideo {
  id: number
  title: string
  fileName: keyof typeof VIDEO_FILES
  initialPlayCount: number
  card?: VideoCard
}

/**
 * The videos of the video tab, with a card of each type. Counts such as 99,999 and 9,999 show how the app shortens a
 * count close to the next unit.
 */
export const feedVideoSeeds: SeedVideo[] = [
  {
    id: 7001,
    fileName: 'bedtime',
    title: '每晚同样的三件事，孩子自己就困了',
    initialPlayCount: 158_420,
    card: {
      resourceType: VIDEO_CARD_TYPE.COURSE,
      resourceId: 2001,
      resourceName: '睡前一小时，先让家慢下来',
      resourceImg: '/static/cover/sleep-1.png',
    },
  },
  {
    id: 7002,
    fileName: 'morning-table',
    title: '十分钟端上桌的早餐，照着做就行',
    initialPlayCount: 99_999,
    card: { resourceType: VIDEO_CARD_TYPE.DIET },
  },
  {
    id: 7003,
    fileName: 'hug-first',
    title: '孩子大哭的时候，先抱抱，再说话',
    initialPlayCount: 86_310,
    card: {
      resourceType: VIDEO_CARD_TYPE.CHAT_LESSON,
      resourceId: 803,
      resourceName: '孩子发脾气，你是哪种家长',
      resourceImg: '/static/cover/emotion-3.png',
    },
  },
  {
    id: 7004,
    fileName: 'go-outside',
    title: '最便宜的护眼办法，就在门外',
    initialPlayCount: 64_208,
    card: {
      resourceType: VIDEO_CARD_TYPE.COLUMN,
      resourceId: 22,
      resourceName: '好视力，从小养',
      resourceImg: '/static/cover/eyes-2.png',
      teacId: 105,
    },
  },
  {
    id: 7005,
    fileName: 'stretch',
    title: '客厅里的体能课，爸爸带着做',
    initialPlayCount: 26_103,
    card: { resourceType: VIDEO_CARD_TYPE.GOALS },
  },
  {
    id: 7006,
    fileName: 'bedtime',
    title: '给他找一个陪睡的小伙伴',
    initialPlayCount: 20_000,
    card: {
      resourceType: VIDEO_CARD_TYPE.GOODS,
      resourceId: 101,
      resourceName: '晚安小熊 可水洗安抚玩偶',
      resourceImg: '/static/goods/teddy-bear-303.png',
    },
  },
  {
    id: 7007,
    fileName: 'morning-table',
    title: '早上没胃口？先别急着催',
    initialPlayCount: 17_652,
    card: {
      resourceType: VIDEO_CARD_TYPE.AUDIO,
      resourceId: 3008,
      resourceName: '早上没胃口，先喝两口温水',
      resourceImg: '/static/cover/water-8.png',
    },
  },
  {
    id: 7008,
    fileName: 'stretch',
    title: '肩膀总是酸，身体在提醒你什么',
    initialPlayCount: 12_940,
    card: { resourceType: VIDEO_CARD_TYPE.SELF_CHECK, resourceId: 1, resourceName: '健康自检' },
  },
  {
    id: 7009,
    fileName: 'hug-first',
    title: '道理都懂，就是忍不住吼，怎么办',
    initialPlayCount: 9_999,
    card: { resourceType: VIDEO_CARD_TYPE.CLASS, resourceId: 4 },
  },
  {
    id: 7010,
    fileName: 'go-outside',
    title: '周末出门，包里带上这三样',
    initialPlayCount: 8_307,
    card: {
      resourceType: VIDEO_CARD_TYPE.LINK,
      resourceId: 0,
      resourceName: '家庭好物馆：老师们自己也在用的小东西',
      resourceLink: '/mall',
    },
  },
  {
    id: 7011,
    fileName: 'rainbow-plate',
    title: '数一数，今天的盘子里有几种颜色',
    initialPlayCount: 7_115,
    card: {
      resourceType: VIDEO_CARD_TYPE.COLUMN,
      resourceId: 12,
      resourceName: '一家人的餐桌',
      resourceImg: '/static/cover/food-2.png',
      teacId: 1,
    },
  },
  { id: 7012, fileName: 'bedtime', title: '洗完澡再讲故事，顺序别弄反', initialPlayCount: 5_480 },
  { id: 7013, fileName: 'hug-first', title: '“我知道你很难过”，这句话真管用', initialPlayCount: 4_263 },
  { id: 7014, fileName: 'go-outside', title: '阴天也值得出门跑一跑', initialPlayCount: 3_019 },
  { id: 7015, fileName: 'goodnight', title: '爷爷奶奶也学得会的哄睡三步', initialPlayCount: 1_876 },
  { id: 7016, fileName: 'morning-table', title: '让孩子自己打一个鸡蛋', initialPlayCount: 942 },
  { id: 7017, fileName: 'stretch', title: '写完一页作业，起来伸个懒腰', initialPlayCount: 0 },
]

/** Videos in which the students of a past class appear. */
export const highlightSeeds: SeedVideo[] = [
  { id: 7501, fileName: 'hug-first', title: '结营那天，我们都想抱抱自己的孩子', initialPlayCount: 99_999 },
  { id: 7502, fileName: 'morning-table', title: '二班的早餐打卡合集', initialPlayCount: 12_480 },
  { id: 7503, fileName: 'go-outside', title: '第九天的作业：带孩子去放风筝', initialPlayCount: 6_732 },
  { id: 7504, fileName: 'bedtime', title: '十五天，家里的晚上安静下来了', initialPlayCount: 3_158 },
]
