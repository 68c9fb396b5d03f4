import { POST_LESSON_TYPE } from '../../../src/apis/records/circle'
import { VIDEO_CARD_TYPE, type ShortVideoItem } from '../../../src/apis/records/videos'
import type { Favorite } from '../account/favorites'
import type { PostTopic } from '../circle/post'

/** The short videos: those of the video tab, and the highlights of past classes. No long video has the same id. */

export interface ShortVideo {
  id: number
  title: string
  /** The code of one of the `videoCategories`. */
  category: number
  cover: string
  /** The path of the video file on this server. */
  filePath: string
  /**
   * The number of plays when the mock server starts. The initial numbers of likes, favorites and shares are derived
   * from it.
   */
  initialPlayCount: number
  /** The content to which the video's card leads. */
  link?: ResourceLink
  /** The class to which a highlight belongs. The server calls a class with its dates an activity. */
  activityId?: number
}

type ResourceLink = Pick<
  ShortVideoItem,
  'resourceType' | 'resourceId' | 'resourceName' | 'resourceImg' | 'resourceLink' | 'teacId'
>

export const videoCategories = [
  { code: 1, value: '睡眠作息' },
  { code: 2, value: '饮食营养' },
  { code: 3, value: '情绪与相处' },
  { code: 4, value: '运动与户外' },
]

/** The video files by name. Several videos use the same file. `topic` selects the cover picture. */
const VIDEO_FILES = {
  bedtime: { category: 1, topic: 'sleep' },
  goodnight: { category: 1, topic: 'baby' },
  'morning-table': { category: 2, topic: 'food' },
  'rainbow-plate': { category: 2, topic: 'vegetable' },
  'hug-first': { category: 3, topic: 'emotion' },
  'go-outside': { category: 4, topic: 'nature' },
  stretch: { category: 4, topic: 'sport' },
}

interface SeedVideo extends Pick<ShortVideo, 'id' | 'title' | 'initialPlayCount' | 'link' | 'activityId'> {
  fileName: keyof typeof VIDEO_FILES
}

function createVideo({ fileName, ...video }: SeedVideo): ShortVideo {
  const { category, topic } = VIDEO_FILES[fileName]
  return {
    ...video,
    category,
    filePath: `/media/${fileName}.webm`,
    cover: `/static/cover/${topic}-${video.id % 10}.png`,
  }
}

const seedVideos: SeedVideo[] = [
  {
    id: 7001,
    fileName: 'bedtime',
    title: '每晚同样的三件事，孩子自己就困了',
    initialPlayCount: 158_420,
    link: {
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
    link: { resourceType: VIDEO_CARD_TYPE.DIET },
  },
  {
    id: 7003,
    fileName: 'hug-first',
    title: '孩子大哭的时候，先抱抱，再说话',
    initialPlayCount: 86_310,
    link: {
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
    link: {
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
    link: { resourceType: VIDEO_CARD_TYPE.GOALS },
  },
  {
    id: 7006,
    fileName: 'bedtime',
    title: '给他找一个陪睡的小伙伴',
    initialPlayCount: 20_000,
    link: {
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
    link: {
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
    link: { resourceType: VIDEO_CARD_TYPE.SELF_CHECK, resourceId: 1, resourceName: '健康自检' },
  },
  {
    id: 7009,
    fileName: 'hug-first',
    title: '道理都懂，就是忍不住吼，怎么办',
    initialPlayCount: 9_999,
    link: { resourceType: VIDEO_CARD_TYPE.CLASS, resourceId: 4 },
  },
  {
    id: 7010,
    fileName: 'go-outside',
    title: '周末出门，包里带上这三样',
    initialPlayCount: 8_307,
    link: {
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
    link: {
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
/** After this video, the recommended videos contain one that is no longer available. */
export const ID_BEFORE_UNAVAILABLE_VIDEO = 7012

const CLASS_WITH_HIGHLIGHTS = 403
const seedHighlights: SeedVideo[] = [
  { id: 7501, fileName: 'hug-first', title: '结营那天，我们都想抱抱自己的孩子', initialPlayCount: 99_999 },
  { id: 7502, fileName: 'morning-table', title: '二班的早餐打卡合集', initialPlayCount: 12_480 },
  { id: 7503, fileName: 'go-outside', title: '第九天的作业：带孩子去放风筝', initialPlayCount: 6_732 },
  { id: 7504, fileName: 'bedtime', title: '十五天，家里的晚上安静下来了', initialPlayCount: 3_158 },
]

export const feedVideos = seedVideos.map(createVideo)
export const highlights = seedHighlights.map((seed) => createVideo({ ...seed, activityId: CLASS_WITH_HIGHLIGHTS }))

export const shortVideos = [...feedVideos, ...highlights]
export const findShortVideo = (id: number | string | undefined) => shortVideos.find((video) => video.id === Number(id))

/** Returns the form in which a video is stored in the favorites of a user. */
export const toFavorite = ({ id, activityId }: ShortVideo): Favorite => ({
  type: activityId ? 'excellentVideo' : 'video',
  id,
})
/** The videos that are favorites of the first user from the start. */
export const INITIAL_FAVORITE_VIDEOS = [7002, 7005, 7006, 7011, 7014, 7502].map((id) => toFavorite(findShortVideo(id)!))

/**
 * Describes a video in the comments on it. The circle shows no card for the video, because the card would lead to the
 * page of a long video, which short ones don't have.
 */
export const describeVideo = ({ id, title, cover, initialPlayCount }: ShortVideo): PostTopic => ({
  lessonType: POST_LESSON_TYPE.VIDEO,
  id,
  name: title,
  picture: cover,
  learnerCount: initialPlayCount,
  hidesCard: true,
})
