import { TRAIN_TYPE, type ClientConfigField } from '../../../src/apis/records/training'
import { rejectRequest } from '../../core/endpoints'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

/** Trainings are events for which tickets are sold: camps, exams, summits and others. All prices are in cents. */

export interface Prices {
  price: number
  /** For users who have taken part in a practical class. */
  alumniPrice?: number
  /** Shown crossed out. */
  listPrice?: number
}

/** A price option of a ticket, or one of the exams that it covers. */
export interface Item extends Prices {
  id: number
  name: string
  places: number
}

export interface Lodging {
  room: string
  price: number
  meals: Array<{ id: number; name: string; price: number }>
}

export interface Training extends Prices {
  id: number
  /** One of `TRAIN_TYPE`. */
  kind: number
  title: string
  /** The name of the picture. */
  art: string
  address: string
  startsAt: number
  endsAt: number
  saleStartsAt: number
  places: number
  /** Tickets that were sold without an order in the app, for example by phone. */
  soldElsewhere: number
  /** The buyer can bring one companion. */
  allowsCompanion?: boolean
  items?: Item[]
  fields?: ClientConfigField[]
  /** `unset`: lodging is offered, but can't be booked in the app's own form. */
  lodging?: Lodging | 'unset'
  /** The price depends on the people who come. */
  hasIndividualPrice?: boolean
  /** The ticket can only be bought through the link of an assistant, and its page hides the price, the time and the place. */
  byInvitation?: boolean
}

const { PLAIN, EXAM, CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAIN_TYPE

const MEALS = [
  { id: 1, name: '第一天午餐', price: 4500 },
  { id: 2, name: '第一天晚餐', price: 5850 },
  { id: 3, name: '第二天午餐', price: 4500 },
]
const HOTEL: Lodging = { room: '双人标间住宿（2晚）', price: 56_000, meals: MEALS }

type TrainingSeed = Partial<Training> & Prices
const CAMP_FIELDS: TrainingSeed = {
  kind: CAMP,
  price: 198_000,
  alumniPrice: 168_000,
  allowsCompanion: true,
  lodging: HOTEL,
}
const AI_COURSE_FIELDS: TrainingSeed = {
  kind: AI,
  price: 298_000,
  alumniPrice: 258_000,
  allowsCompanion: true,
  lodging: HOTEL,
  hasIndividualPrice: true,
}

const SUMMIT_OPTIONS: Item[] = [
  { id: 11, name: '普通席', price: 68_000, alumniPrice: 58_000, places: 120 },
  { id: 12, name: '前排席（含午宴）', price: 128_000, alumniPrice: 108_000, places: 40 },
  { id: 13, name: '贵宾席（含闭门交流会与嘉宾晚宴）', price: 268_000, listPrice: 328_000, places: 12 },
  { id: 14, name: '早鸟票', price: 48_000, places: 0 },
]
const EXAMS: Item[] = [
  { id: 21, name: '家庭健康指导师（初级）', price: 68_000, listPrice: 88_000, places: 50 },
  { id: 22, name: '儿童营养指导师', price: 68_000, listPrice: 98_000, places: 30 },
  { id: 23, name: '亲子沟通指导师', price: 68_000, listPrice: 88_000, places: 30 },
  { id: 24, name: '家庭健康指导师（高级）', price: 68_000, listPrice: 128_000, places: 0 },
]
const EXAM_FIELDS: ClientConfigField[] = [
  { type: 'sex', title: '性别', status: 1 },
  { type: 'birthday', title: '出生日期', status: 1 },
  { type: 'image', title: '一寸照片', status: 1, desc: '近期免冠白底照，用于制作证书' },
  { type: 'image', title: '两寸照片', status: 0 },
  { type: 'image', title: '身份证', status: 1 },
  { type: 'image', title: '学历证明', status: 1, desc: '毕业证或在读证明，文字需清晰' },
]

/** By city. */
const ADDRESSES: Record<string, string> = {
  杭州: '杭州市西湖区青山路18号 湖畔研修中心',
  成都: '成都市锦江区锦华路66号 锦江书院',
  广州: '广州市海珠区滨江东路210号 江湾会议中心',
  北京: '北京市海淀区清河路9号 学知会堂',
  苏州: '苏州市吴中区太湖东路88号 太湖山庄',
}

type Seed = [id: number, title: string, art: string, city: string, startsInDays: number, fields: TrainingSeed]

const SEEDS: Seed[] = [
  [81, '亲子沟通两日实训营', 'camp-1', '杭州', 21, { ...CAMP_FIELDS, listPrice: 238_000 }],
  [82, '儿童睡眠调理实训营', 'sleep-2', '成都', 12, CAMP_FIELDS],
  [83, '家庭餐桌营养实训营', 'food-1', '广州', 16, CAMP_FIELDS],
  [84, '青春期对话实训营', 'talk-2', '北京', 45, { ...CAMP_FIELDS, soldElsewhere: 0 }],
  [85, '孩子情绪疏导实训营', 'emotion-1', '杭州', 6, { ...CAMP_FIELDS, soldElsewhere: 60 }],
  [86, '护眼与体态实训营', 'eyes-2', '苏州', 26, CAMP_FIELDS],
  [87, '爸爸成长实训营', 'father-1', '成都', 30, CAMP_FIELDS],
  [88, '亲子阅读实训营', 'reading-2', '北京', 18, CAMP_FIELDS],
  [89, '家庭运动实训营', 'sport-1', '广州', 24, CAMP_FIELDS],
  [91, '习惯养成小班实训营', 'habit-2', '杭州', 33, { ...CAMP_FIELDS, hasIndividualPrice: true }],
  [
    92,
    '家庭教育从业者交流会',
    'school-2',
    '北京',
    38,
    { kind: CAMP, price: 68_000, items: SUMMIT_OPTIONS.slice(0, 2) },
  ],
  [71, '家长公益开放日', 'family-2', '杭州', 9, { kind: PLAIN, price: 0, allowsCompanion: true }],
  [72, '指导师认证考试', 'study-1', '北京', 40, { kind: EXAM, price: 68_000, items: EXAMS, fields: EXAM_FIELDS }],
  [73, '居家护理周末营', 'cold-1', '成都', 14, { kind: OTHER_CAMP, price: 98_000, lodging: 'unset' }],
  [74, '换季健康周末营', 'winter-1', '广州', 28, { kind: OTHER_CAMP, price: 98_000, lodging: 'unset' }],
  [75, '家庭健康产业峰会', 'memory-2', '北京', 50, { kind: SUMMIT, price: 68_000, items: SUMMIT_OPTIONS }],
  [76, '儿童健康年度峰会', 'baby-1', '广州', 35, { kind: SUMMIT, price: 68_000, items: SUMMIT_OPTIONS }],
  [77, '太湖康养旅居', 'nature-1', '苏州', 42, { kind: SOJOURN, price: 368_000, listPrice: 428_000 }],
  [78, '导师闭门研讨会', 'talk-3', '杭州', 20, { kind: PLAIN, price: 128_000, byInvitation: true }],
  [79, '志愿者集训营', 'camp-3', '苏州', 22, { kind: OTHER_CAMP, price: 0, lodging: { ...HOTEL, price: 0 } }],
  [90, '入园适应实训营', 'school-1', '杭州', -20, CAMP_FIELDS],
  [95, 'AI短视频创作实战课', 'film-1', '杭州', 19, AI_COURSE_FIELDS],
  [96, 'AI口播与剪辑进阶课', 'film-3', '广州', 32, AI_COURSE_FIELDS],
]
/** The sale of this ticket hasn't begun yet. */
const UPCOMING_SALE_ID = 84

export const trainings = defineTable((db): Training[] =>
  SEEDS.map(([id, title, art, city, startsInDays, fields]) => {
    const startsAt = startOfDay(db.now()) + startsInDays * DAY + 9 * HOUR
    const duration = fields.lodging ? DAY + 8.5 * HOUR : 8.5 * HOUR
    return {
      id,
      kind: PLAIN,
      title: `${title}·${city}站`,
      art,
      address: ADDRESSES[city],
      startsAt,
      endsAt: startsAt + duration,
      saleStartsAt: id === UPCOMING_SALE_ID ? db.now() + 2 * DAY + 3 * HOUR : startsAt - 90 * DAY,
      places: fields.items?.reduce((sum, { places }) => sum + places, 0) ?? 60,
      soldElsewhere: fields.items ? 0 : 12 + ((id * 7) % 25),
      ...structuredClone(fields),
    }
  }),
)

export const findTraining = (db: Database, id: number | string | undefined) =>
  trainings(db).find((training) => training.id === Number(id))

/** Rejects the request if there is no such training. */
export const getTraining = (db: Database, id: number | string | undefined) =>
  findTraining(db, id) ?? rejectRequest('活动不存在或已下架')

export const getLodging = (training: Training | undefined) =>
  training?.lodging === 'unset' ? undefined : training?.lodging

/** The items of an exam ticket are the exams. They don't change its price. */
export const getPriceOptions = ({ kind, items = [] }: Training) => (kind === EXAM ? [] : items)
export const getCoverUrl = ({ art }: { art: string }) => `/static/cover/${art}.png`
