import { LINKED, type ShortVideoItem } from '../../../src/apis/records/videos'
import type { About } from '../circle/post'

/** The short videos of the feed and of the class runs. Their ids stand apart from the long ones'. */

type Link = Pick<
  ShortVideoItem,
  'resourceType' | 'resourceId' | 'resourceName' | 'resourceImg' | 'resourceLink' | 'teacId'
>

export interface ShortVideo {
  id: number
  title: string
  category: number
  cover: string
  /** A recording's path on this server. */
  film: string
  /** Plays before this world began; likes, favourites and shares are a part of them. */
  plays: number
  link?: Link
  /** The class run whose highlight it is. */
  runId?: number
}

export const videoCategories = [
  { code: 1, value: '睡眠作息' },
  { code: 2, value: '饮食营养' },
  { code: 3, value: '情绪与相处' },
  { code: 4, value: '运动与户外' },
]

const FILMS = {
  bedtime: [1, 'sleep'],
  goodnight: [1, 'baby'],
  'morning-table': [2, 'food'],
  'rainbow-plate': [2, 'vegetable'],
  'hug-first': [3, 'emotion'],
  'go-outside': [4, 'nature'],
  stretch: [4, 'sport'],
} as const

function video(id: number, film: keyof typeof FILMS, title: string, plays: number, link?: Link): ShortVideo {
  const [category, topic] = FILMS[film]
  return {
    id,
    title,
    category,
    plays,
    link,
    film: `/media/${film}.webm`,
    cover: `/static/cover/${topic}-${id % 10}.png`,
  }
}

const to = (resourceType: number, resourceId?: number, resourceName?: string, picture?: string): Link => ({
  resourceType,
  resourceId,
  resourceName,
  resourceImg: picture && `/static/${picture}.png`,
})

export const feedVideos: ShortVideo[] = [
  video(
    7001,
    'bedtime',
    '每晚同样的三件事，孩子自己就困了',
    158_420,
    to(LINKED.COURSE, 2001, '睡前一小时，先让家慢下来', 'cover/sleep-1'),
  ),
  video(7002, 'morning-table', '十分钟端上桌的早餐，照着做就行', 99_999, to(LINKED.DIET)),
  video(
    7003,
    'hug-first',
    '孩子大哭的时候，先抱抱，再说话',
    86_310,
    to(LINKED.CHAT_LESSON, 803, '孩子发脾气，你是哪种家长', 'cover/emotion-3'),
  ),
  video(7004, 'go-outside', '最便宜的护眼办法，就在门外', 64_208, {
    ...to(LINKED.COLUMN, 22, '好视力，从小养', 'cover/eyes-2'),
    teacId: 105,
  }),
  video(7005, 'stretch', '客厅里的体能课，爸爸带着做', 26_103, to(LINKED.TARGETS)),
  video(
    7006,
    'bedtime',
    '给他找一个陪睡的小伙伴',
    20_000,
    to(LINKED.GOODS, 101, '晚安小熊 可水洗安抚玩偶', 'goods/teddy-bear-303'),
  ),
  video(
    7007,
    'morning-table',
    '早上没胃口？先别急着催',
    17_652,
    to(LINKED.AUDIO, 3008, '早上没胃口，先喝两口温水', 'cover/water-8'),
  ),
  video(7008, 'stretch', '肩膀总是酸，身体在提醒你什么', 12_940, to(LINKED.SELF_CHECK, 1, '健康自检')),
  video(7009, 'hug-first', '道理都懂，就是忍不住吼，怎么办', 9_999, to(LINKED.STRATEGY, 4)),
  video(7010, 'go-outside', '周末出门，包里带上这三样', 8_307, {
    ...to(LINKED.LINK, 0, '家庭好物馆：老师们自己也在用的小东西'),
    resourceLink: '/mall',
  }),
  video(7011, 'rainbow-plate', '数一数，今天的盘子里有几种颜色', 7_115, {
    ...to(LINKED.COLUMN, 12, '一家人的餐桌', 'cover/food-2'),
    teacId: 1,
  }),
  video(7012, 'bedtime', '洗完澡再讲故事，顺序别弄反', 5_480),
  video(7013, 'hug-first', '“我知道你很难过”，这句话真管用', 4_263),
  video(7014, 'go-outside', '阴天也值得出门跑一跑', 3_019),
  video(7015, 'goodnight', '爷爷奶奶也学得会的哄睡三步', 1_876),
  video(7016, 'morning-table', '让孩子自己打一个鸡蛋', 942),
  video(7017, 'stretch', '写完一页作业，起来伸个懒腰', 0),
]
/** It was taken down, and the feed still has its place. */
export const LOST_AFTER = 7012

const REVIEWED_RUN = 403
export const highlights: ShortVideo[] = [
  video(7501, 'hug-first', '结营那天，我们都想抱抱自己的孩子', 99_999),
  video(7502, 'morning-table', '二班的早餐打卡合集', 12_480),
  video(7503, 'go-outside', '第九天的作业：带孩子去放风筝', 6_732),
  video(7504, 'bedtime', '十五天，家里的晚上安静下来了', 3_158),
].map((one) => ({ ...one, runId: REVIEWED_RUN }))

export const shortVideos = [...feedVideos, ...highlights]
export const shortVideoOf = (id: number | string | undefined) => shortVideos.find((one) => one.id === Number(id))

/** A video as favourites name it. */
export const keptAs = ({ id, runId }: ShortVideo) => `${runId ? 'excellentVideo' : 'video'} ${id}`
/** The first member's favourites. */
export const keptAtFirst = [7002, 7005, 7006, 7011, 7014, 7502].map((id) => keptAs(shortVideoOf(id)!))

const VIDEO = 4
/** A short video has no lesson's page, so the circle shows no card that would lead there. */
const WITHOUT_CARD = 10
/** A video as the comments under it carry it. */
export const aboutVideo = ({ id, title, cover, plays }: ShortVideo): About => ({
  type: VIDEO,
  id,
  name: title,
  picture: cover,
  learners: plays,
  subtype: WITHOUT_CARD,
})
