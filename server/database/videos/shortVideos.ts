import { POST_LESSON_TYPE } from '../../../src/apis/records/circle'
import { RESOURCE_TYPE, type ShortVideoItem } from '../../../src/apis/records/videos'
import type { About } from '../circle/post'

/** The short videos: those of the video tab, and the highlights of past classes. No long video has the same id. */

type Link = Pick<
  ShortVideoItem,
  'resourceType' | 'resourceId' | 'resourceName' | 'resourceImg' | 'resourceLink' | 'teacId'
>

export interface ShortVideo {
  id: number
  title: string
  category: number
  cover: string
  /** The path of the video file on this server. */
  film: string
  /** The number of plays when the mock server starts. The numbers of likes, favourites and shares are derived from it. */
  plays: number
  /** The content to which the video's card leads. */
  link?: Link
  /** The id of the class, for a highlight. */
  runId?: number
}

export const videoCategories = [
  { code: 1, value: '睡眠作息' },
  { code: 2, value: '饮食营养' },
  { code: 3, value: '情绪与相处' },
  { code: 4, value: '运动与户外' },
]

/** By file name: the category, and the topic whose picture fits. */
const VIDEO_FILES = {
  bedtime: [1, 'sleep'],
  goodnight: [1, 'baby'],
  'morning-table': [2, 'food'],
  'rainbow-plate': [2, 'vegetable'],
  'hug-first': [3, 'emotion'],
  'go-outside': [4, 'nature'],
  stretch: [4, 'sport'],
} as const

function createVideo(
  id: number,
  fileName: keyof typeof VIDEO_FILES,
  title: string,
  plays: number,
  link?: Link,
): ShortVideo {
  const [category, topic] = VIDEO_FILES[fileName]
  return {
    id,
    title,
    category,
    plays,
    link,
    film: `/media/${fileName}.webm`,
    cover: `/static/cover/${topic}-${id % 10}.png`,
  }
}

const createLink = (type: number, id?: number, name?: string, pictureName?: string): Link => ({
  resourceType: type,
  resourceId: id,
  resourceName: name,
  resourceImg: pictureName && `/static/${pictureName}.png`,
})

export const feedVideos: ShortVideo[] = [
  createVideo(
    7001,
    'bedtime',
    '每晚同样的三件事，孩子自己就困了',
    158_420,
    createLink(RESOURCE_TYPE.COURSE, 2001, '睡前一小时，先让家慢下来', 'cover/sleep-1'),
  ),
  createVideo(7002, 'morning-table', '十分钟端上桌的早餐，照着做就行', 99_999, createLink(RESOURCE_TYPE.DIET)),
  createVideo(
    7003,
    'hug-first',
    '孩子大哭的时候，先抱抱，再说话',
    86_310,
    createLink(RESOURCE_TYPE.CHAT_LESSON, 803, '孩子发脾气，你是哪种家长', 'cover/emotion-3'),
  ),
  createVideo(7004, 'go-outside', '最便宜的护眼办法，就在门外', 64_208, {
    ...createLink(RESOURCE_TYPE.COLUMN, 22, '好视力，从小养', 'cover/eyes-2'),
    teacId: 105,
  }),
  createVideo(7005, 'stretch', '客厅里的体能课，爸爸带着做', 26_103, createLink(RESOURCE_TYPE.TARGETS)),
  createVideo(
    7006,
    'bedtime',
    '给他找一个陪睡的小伙伴',
    20_000,
    createLink(RESOURCE_TYPE.GOODS, 101, '晚安小熊 可水洗安抚玩偶', 'goods/teddy-bear-303'),
  ),
  createVideo(
    7007,
    'morning-table',
    '早上没胃口？先别急着催',
    17_652,
    createLink(RESOURCE_TYPE.AUDIO, 3008, '早上没胃口，先喝两口温水', 'cover/water-8'),
  ),
  createVideo(
    7008,
    'stretch',
    '肩膀总是酸，身体在提醒你什么',
    12_940,
    createLink(RESOURCE_TYPE.SELF_CHECK, 1, '健康自检'),
  ),
  createVideo(7009, 'hug-first', '道理都懂，就是忍不住吼，怎么办', 9_999, createLink(RESOURCE_TYPE.STRATEGY, 4)),
  createVideo(7010, 'go-outside', '周末出门，包里带上这三样', 8_307, {
    ...createLink(RESOURCE_TYPE.LINK, 0, '家庭好物馆：老师们自己也在用的小东西'),
    resourceLink: '/mall',
  }),
  createVideo(7011, 'rainbow-plate', '数一数，今天的盘子里有几种颜色', 7_115, {
    ...createLink(RESOURCE_TYPE.COLUMN, 12, '一家人的餐桌', 'cover/food-2'),
    teacId: 1,
  }),
  createVideo(7012, 'bedtime', '洗完澡再讲故事，顺序别弄反', 5_480),
  createVideo(7013, 'hug-first', '“我知道你很难过”，这句话真管用', 4_263),
  createVideo(7014, 'go-outside', '阴天也值得出门跑一跑', 3_019),
  createVideo(7015, 'goodnight', '爷爷奶奶也学得会的哄睡三步', 1_876),
  createVideo(7016, 'morning-table', '让孩子自己打一个鸡蛋', 942),
  createVideo(7017, 'stretch', '写完一页作业，起来伸个懒腰', 0),
]
/** After this one, the list contains a video that is no longer available. */
export const LOST_AFTER = 7012

const CLASS_WITH_HIGHLIGHTS = 403
export const highlights: ShortVideo[] = [
  createVideo(7501, 'hug-first', '结营那天，我们都想抱抱自己的孩子', 99_999),
  createVideo(7502, 'morning-table', '二班的早餐打卡合集', 12_480),
  createVideo(7503, 'go-outside', '第九天的作业：带孩子去放风筝', 6_732),
  createVideo(7504, 'bedtime', '十五天，家里的晚上安静下来了', 3_158),
].map((highlight) => ({ ...highlight, runId: CLASS_WITH_HIGHLIGHTS }))

export const shortVideos = [...feedVideos, ...highlights]
export const shortVideoOf = (id: number | string | undefined) => shortVideos.find((video) => video.id === Number(id))

/** Under this name, a video is stored in the favourites. */
export const keptAs = ({ id, runId }: ShortVideo) => `${runId ? 'excellentVideo' : 'video'} ${id}`
/** The initial favourites of the first user. */
export const keptAtFirst = [7002, 7005, 7006, 7011, 7014, 7502].map((id) => keptAs(shortVideoOf(id)!))

/**
 * Describes a video in the comments on it. The circle shows no card for the video, because the card would lead to the page of a
 * long video, which short ones don't have.
 */
export const aboutVideo = ({ id, title, cover, plays }: ShortVideo): About => ({
  lessonType: POST_LESSON_TYPE.VIDEO,
  id,
  name: title,
  picture: cover,
  learnerCount: plays,
  hidesCard: true,
})
