/*
 * Builds the list of trainings for a world from a short table of seeds, with dates counted from
 * that world's clock, so the events keep their distance from today. A seed's own part is laid over
 * computed defaults to make the full record. `slice` ties the list to its world, and the lookups
 * near the end search it by id. The last helpers take a training and settle its special cases,
 * such as a lodging that is `'unset'` or the items of an exam.
 */
import { TRAINING_KIND, type ClientConfigField } from '../../../src/apis/records/training'
import { refuse } from '../../core/family'
import { DAY, HOUR, midnightBefore } from '../../core/time'
import { slice, type World } from '../../core/world'

/** The events that tickets are sold for. All amounts are cents. */

export interface Prices {
  price: number
  /** For those who have been through a practical class. */
  alumniPrice?: number
  /** Shown struck through. */
  listPrice?: number
}

/** A price option, or an exam of an exam ticket. */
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
  kind: number
  title: string
  /** The name of its drawing. */
  art: string
  address: string
  starts: number
  ends: number
  saleStarts: number
  /**
   * Summed over the items where there are any, else 60. The exams have 50, 30, 30 and 0 places,
   * which makes 110.
   */
  places: number
  /** Sold by phone and at the door; they have no order here. */
  soldElsewhere: number
  /** A buyer may bring one companion. */
  companions?: boolean
  items?: Item[]
  fields?: ClientConfigField[]
  /** `'unset'`: it is offered, and nobody has set it up. */
  lodging?: Lodging | 'unset'
  /** The price depends on who comes. */
  quoted?: boolean
  /** Sold through an assistant's link alone; price, time and place aren't shown. */
  byInvitation?: boolean
}

const { PLAIN, EXAM, CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAINING_KIND

const MEALS = [
  { id: 1, name: '第一天午餐', price: 4500 },
  { id: 2, name: '第一天晚餐', price: 5850 },
  { id: 3, name: '第二天午餐', price: 4500 },
]
/**
 * One nested object stands behind many seeds, so don't change it in place. The trainings get deep
 * copies of it.
 */
const HOTEL: Lodging = { room: '双人标间住宿（2晚）', price: 56_000, meals: MEALS }
const CAMPING = { kind: CAMP, price: 198_000, alumniPrice: 168_000, companions: true, lodging: HOTEL }
const FILMING = { kind: AI, price: 298_000, alumniPrice: 258_000, companions: true, lodging: HOTEL, quoted: true }

/**
 * Three trainings use these items, so an item's id says which option is meant only together with
 * the training's id.
 */
const SEATS: Item[] = [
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

/**
 * Seeds find their address by these keys, so a new city needs its entry here, or the training has
 * no address.
 */
const SITES: Record<string, string> = {
  杭州: '杭州市西湖区青山路18号 湖畔研修中心',
  成都: '成都市锦江区锦华路66号 锦江书院',
  广州: '广州市海珠区滨江东路210号 江湾会议中心',
  北京: '北京市海淀区清河路9号 学知会堂',
  苏州: '苏州市吴中区太湖东路88号 太湖山庄',
}

/** With the city, and the days until it begins. */
type Seed = [id: number, title: string, art: string, city: string, inDays: number, Partial<Training> & Prices]

/**
 * The last part wins over the computed defaults. Training 85 would get 12 + 595 % 25 = 32 places
 * sold elsewhere, but its own 60 replaces that and equals its 60 places.
 */
const SEEDS: Seed[] = [
  [81, '亲子沟通两日实训营', 'camp-1', '杭州', 21, { ...CAMPING, listPrice: 238_000 }],
  [82, '儿童睡眠调理实训营', 'sleep-2', '成都', 12, CAMPING],
  [83, '家庭餐桌营养实训营', 'food-1', '广州', 16, CAMPING],
  [84, '青春期对话实训营', 'talk-2', '北京', 45, { ...CAMPING, soldElsewhere: 0 }],
  [85, '孩子情绪疏导实训营', 'emotion-1', '杭州', 6, { ...CAMPING, soldElsewhere: 60 }],
  [86, '护眼与体态实训营', 'eyes-2', '苏州', 26, CAMPING],
  [87, '爸爸成长实训营', 'father-1', '成都', 30, CAMPING],
  [88, '亲子阅读实训营', 'reading-2', '北京', 18, CAMPING],
  [89, '家庭运动实训营', 'sport-1', '广州', 24, CAMPING],
  [91, '习惯养成小班实训营', 'habit-2', '杭州', 33, { ...CAMPING, quoted: true }],
  [92, '家庭教育从业者交流会', 'school-2', '北京', 38, { kind: CAMP, price: 68_000, items: SEATS.slice(0, 2) }],
  [71, '家长公益开放日', 'family-2', '杭州', 9, { kind: PLAIN, price: 0, companions: true }],
  [72, '指导师认证考试', 'study-1', '北京', 40, { kind: EXAM, price: 68_000, items: EXAMS, fields: EXAM_FIELDS }],
  [73, '居家护理周末营', 'cold-1', '成都', 14, { kind: OTHER_CAMP, price: 98_000, lodging: 'unset' }],
  [74, '换季健康周末营', 'winter-1', '广州', 28, { kind: OTHER_CAMP, price: 98_000, lodging: 'unset' }],
  [75, '家庭健康产业峰会', 'memory-2', '北京', 50, { kind: SUMMIT, price: 68_000, items: SEATS }],
  [76, '儿童健康年度峰会', 'baby-1', '广州', 35, { kind: SUMMIT, price: 68_000, items: SEATS }],
  [77, '太湖康养旅居', 'nature-1', '苏州', 42, { kind: SOJOURN, price: 368_000, listPrice: 428_000 }],
  [78, '导师闭门研讨会', 'talk-3', '杭州', 20, { kind: PLAIN, price: 128_000, byInvitation: true }],
  [79, '志愿者集训营', 'camp-3', '苏州', 22, { kind: OTHER_CAMP, price: 0, lodging: { ...HOTEL, price: 0 } }],
  [90, '入园适应实训营', 'school-1', '杭州', -20, CAMPING],
  [95, 'AI短视频创作实战课', 'film-1', '杭州', 19, FILMING],
  [96, 'AI口播与剪辑进阶课', 'film-3', '广州', 32, FILMING],
]
/**
 * Its sale opens 2 days and 3 hours from now. The others open 90 days before they start, and no
 * seed lies more than 50 days ahead, so those sales have begun.
 */
const SALE_TO_COME = 84

/**
 * `own` has to be spread last, or the defaults would hide what a seed sets. It is cloned because
 * seeds share nested constants, and a change to one training would otherwise show in others.
 */
export const trainings = slice((world): Training[] =>
  SEEDS.map(([id, title, art, city, inDays, own]) => {
    // Nine in the morning, `inDays` after the last midnight. The end is 8.5 hours later, at 17:30,
    // and with lodging on the day after. `'unset'` is truthy and counts as lodging here. The
    // negative `inDays` of 90 makes a training that is already over.
    const starts = midnightBefore(world.now()) + inDays * DAY + 9 * HOUR
    return {
      id,
      kind: PLAIN,
      title: `${title}·${city}站`,
      art,
      address: SITES[city],
      starts,
      ends: starts + (own.lodging ? DAY : 0) + 8.5 * HOUR,
      saleStarts: id === SALE_TO_COME ? world.now() + 2 * DAY + 3 * HOUR : starts - 90 * DAY,
      places: own.items?.reduce((sum, { places }) => sum + places, 0) ?? 60,
      soldElsewhere: own.items ? 0 : 12 + ((id * 7) % 25),
      ...structuredClone(own),
    }
  }),
)

/**
 * Ids may come as strings, so '81' finds 81. An undefined id becomes NaN, which equals nothing,
 * and the result is undefined.
 */
export const findTraining = (world: World, id: number | string | undefined) =>
  trainings(world).find((one) => one.id === Number(id))
export const trainingOf = (world: World, id: number | string | undefined) =>
  findTraining(world, id) ?? refuse(1, '活动不存在或已下架')

/**
 * Gives undefined both for no lodging and for `'unset'`. Whoever has to tell the two apart must
 * read `lodging` itself.
 */
export const lodgingOf = (training: Training | undefined) =>
  training?.lodging === 'unset' ? undefined : training?.lodging
/** An exam ticket's items are exams, and don't change its price. */
export const optionsOf = ({ kind, items = [] }: Training) => (kind === EXAM ? [] : items)
export const coverOf = ({ art }: { art: string }) => `/static/cover/${art}.png`
