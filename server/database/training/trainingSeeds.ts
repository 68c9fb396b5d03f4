/** The trainings that the mock server starts with. All prices are in cents. */

import { TRAIN_TYPE } from '../../../src/apis/records/training'
import type { ClientConfigField } from '../../../src/apis/records/trainingOrders'
import type { Lodging, TicketItem, Training } from './trainings'

/**
 * Many of these are named after the state in which the user `main` finds the training. For example, this user has an
 * unpaid order for `UNPAID`. Their orders are in `ticketSeeds.ts`.
 */
export const TRAINING_ID = {
  FREE_OPEN_DAY: 71,
  EXAM: 72,
  /** The shop sells the lodging. The app recognizes such camps by their id, which is below 74. */
  LODGING_IN_SHOP: 73,
  LODGING_NOT_YET_SOLD: 74,
  SUMMIT: 75,
  UPGRADEABLE_SUMMIT: 76,
  SOJOURN: 77,
  BY_INVITATION: 78,
  FREE_CAMP: 79,
  ON_SALE: 81,
  BOUGHT_ALONE: 82,
  BOUGHT_WITH_COMPANION: 83,
  SALE_NOT_STARTED: 84,
  SOLD_OUT: 85,
  UNPAID: 86,
  COMPANION_UNPAID: 87,
  REFUNDED: 88,
  COMPANION_REFUNDED: 89,
  PAST: 90,
  INDIVIDUAL_PRICE: 91,
  CAMP_WITH_OPTIONS: 92,
  AI_COURSE: 95,
  BOUGHT_AI_COURSE: 96,
} as const

/** The price options of summits, and of `CAMP_WITH_OPTIONS`. */
export const OPTION_ID = { ORDINARY: 11, FRONT_ROW: 12, VIP: 13, EARLY_BIRD: 14 } as const

/** The exams of `TRAINING_ID.EXAM`. */
export const EXAM_ID = { HEALTH_BASIC: 21, NUTRITION: 22, COMMUNICATION: 23, HEALTH_ADVANCED: 24 } as const

/** The meals that users can order together with their lodging. */
export const MEAL_ID = { FIRST_LUNCH: 1, FIRST_DINNER: 2, SECOND_LUNCH: 3 } as const

/**
 * Prices are per meal and independent of the room price. `FREE_CAMP` sets only the room price to
 * 0, so its meals still cost 4500, 5850 and 4500.
 */
const MEALS = [
  { id: MEAL_ID.FIRST_LUNCH, name: '第一天午餐', price: 4500 },
  { id: MEAL_ID.FIRST_DINNER, name: '第一天晚餐', price: 5850 },
  { id: MEAL_ID.SECOND_LUNCH, name: '第二天午餐', price: 4500 },
]
/**
 * Used by the camps and the AI courses, and with another price by `FREE_CAMP`. Any `lodging` also
 * makes `createTraining` add a day: such a training starts at 9:00 and ends at 17:30 on the next
 * day.
 */
const HOTEL: Lodging = { roomName: '双人标间住宿（2晚）', price: 56_000, meals: MEALS }

/** The `capacity` of price options and exams that nobody can choose any more. */
const SOLD_OUT = 0

/**
 * `SUMMIT_DETAILS` and `CAMP_WITH_OPTIONS` take their own `price` from this option, so a change
 * here also changes the base price of those trainings.
 */
const ORDINARY_SEAT: TicketItem = {
  id: OPTION_ID.ORDINARY,
  name: '普通席',
  price: 68_000,
  alumniPrice: 58_000,
  capacity: 120,
}
/**
 * Part of the summits and of `CAMP_WITH_OPTIONS`. The latter has only this option and the ordinary
 * one, so its derived capacity is 120 + 40 = 160.
 */
const FRONT_ROW_SEAT: TicketItem = {
  id: OPTION_ID.FRONT_ROW,
  name: '前排席（含午宴）',
  price: 128_000,
  alumniPrice: 108_000,
  capacity: 40,
}
/**
 * `createTraining` adds up the capacities, so a summit has 120 + 40 + 12 + 0 = 172 tickets. The
 * early bird option is cheaper than the base price of 68,000, but its capacity of 0 adds nothing
 * to the total.
 */
const SUMMIT_OPTIONS: TicketItem[] = [
  ORDINARY_SEAT,
  FRONT_ROW_SEAT,
  { id: OPTION_ID.VIP, name: '贵宾席（含闭门交流会与嘉宾晚宴）', price: 268_000, listPrice: 328_000, capacity: 12 },
  { id: OPTION_ID.EARLY_BIRD, name: '早鸟票', price: 48_000, capacity: SOLD_OUT },
]
/**
 * Each exam repeats the 68,000 of the `EXAM` seed, where the price is a separate literal.
 * `getPriceOptions` leaves exams out, so a change here alone doesn't change what it reports. The
 * capacities still count: 50 + 30 + 30 + 0 = 110 tickets in total.
 */
const EXAMS: TicketItem[] = [
  { id: EXAM_ID.HEALTH_BASIC, name: '家庭健康指导师（初级）', price: 68_000, listPrice: 88_000, capacity: 50 },
  { id: EXAM_ID.NUTRITION, name: '儿童营养指导师', price: 68_000, listPrice: 98_000, capacity: 30 },
  { id: EXAM_ID.COMMUNICATION, name: '亲子沟通指导师', price: 68_000, listPrice: 88_000, capacity: 30 },
  {
    id: EXAM_ID.HEALTH_ADVANCED,
    name: '家庭健康指导师（高级）',
    price: 68_000,
    listPrice: 128_000,
    capacity: SOLD_OUT,
  },
]

/** The user has to fill in the fields with the `status` 1. The form hides those with 0. */
const EXAM_FORM_FIELDS: ClientConfigField[] = [
  { type: 'sex', title: '性别', status: 1 },
  { type: 'birthday', title: '出生日期', status: 1 },
  { type: 'image', title: '一寸照片', status: 1, desc: '近期免冠白底照，用于制作证书' },
  { type: 'image', title: '两寸照片', status: 0 },
  { type: 'image', title: '身份证', status: 1 },
  { type: 'image', title: '学历证明', status: 1, desc: '毕业证或在读证明，文字需清晰' },
]

/** What `createTraining` can't derive from the rest of a seed. Trainings of one type share most of these details. */
type TrainingDetails = Pick<Training, 'trainType' | 'price'> & Partial<Training>

/**
 * There are no `items`, so a camp gets the default capacity of 60, and the number of tickets sold
 * elsewhere follows from its id. For 82, that is 12 + (574 % 25) = 36. Seeds that need other
 * numbers spread this object and override them.
 */
const CAMP_DETAILS: TrainingDetails = {
  trainType: TRAIN_TYPE.CAMP,
  price: 198_000,
  alumniPrice: 168_000,
  allowsCompanion: true,
  lodging: HOTEL,
}
/**
 * The string is truthy, so `createTraining` lets these camps last two days as well, although
 * `getLodging` returns `undefined` for them.
 */
const WEEKEND_CAMP_DETAILS: TrainingDetails = {
  trainType: TRAIN_TYPE.OTHER_CAMP,
  price: 98_000,
  lodging: 'notOrderableInApp',
}
/**
 * Without `lodging`, a summit ends on the day on which it starts, at 17:30. Because it has
 * `items`, its count of tickets sold elsewhere starts at 0.
 */
const SUMMIT_DETAILS: TrainingDetails = {
  trainType: TRAIN_TYPE.SUMMIT,
  price: ORDINARY_SEAT.price,
  items: SUMMIT_OPTIONS,
}
/**
 * `hasIndividualPrice` is set here for both AI courses, while among the camps only the seed
 * `INDIVIDUAL_PRICE` adds it.
 */
const AI_COURSE_DETAILS: TrainingDetails = {
  trainType: TRAIN_TYPE.AI,
  price: 298_000,
  alumniPrice: 258_000,
  allowsCompanion: true,
  lodging: HOTEL,
  hasIndividualPrice: true,
}

/**
 * `createTraining` turns each seed into a `Training`. Times are relative to the clock of the
 * database, so the seeds keep their state, such as upcoming or past, whenever the server starts.
 */
export interface TrainingSeed {
  /**
   * Must be unique, since `findTraining` returns the first match. The id also goes into the ticket
   * numbers and the default `soldElsewhereCount`, so a new id changes both.
   */
  id: number
  /**
   * Without the city, which `createTraining` appends: `太湖康养旅居` becomes `太湖康养旅居·苏州站`.
   */
  title: string
  /**
   * The file name without folder and extension. `getCoverUrl` turns `camp-1` into
   * `/static/cover/camp-1.png`.
   */
  pictureName: string
  /**
   * The keys of `ADDRESSES` have this type, so a new city doesn't compile until it has an address
   * there.
   */
  city: '杭州' | '成都' | '广州' | '北京' | '苏州'
  /**
   * Counted from the start of the current day, with the training starting at 9:00. So 0 would be
   * today, even if it is already later than 9:00, and the -20 of `PAST` is a training that ended
   * long before now.
   */
  startsInDays: number
  /** When the sale starts. By default, it started long ago. */
  saleStartsInHours?: number
  /**
   * Spread last in `createTraining`, so a value here wins over the derived one. For example,
   * `SOLD_OUT` sets both `capacity` and `soldElsewhereCount` to 60, which leaves no tickets. Even
   * a key that is explicitly `undefined` would replace its default.
   */
  details: TrainingDetails
}

/** In the order in which the app lists them. */
export const TRAINING_SEEDS: TrainingSeed[] = [
  {
    id: TRAINING_ID.ON_SALE,
    title: '亲子沟通两日实训营',
    pictureName: 'camp-1',
    city: '杭州',
    startsInDays: 21,
    details: { ...CAMP_DETAILS, listPrice: 238_000 },
  },
  {
    id: TRAINING_ID.BOUGHT_ALONE,
    title: '儿童睡眠调理实训营',
    pictureName: 'sleep-2',
    city: '成都',
    startsInDays: 12,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.BOUGHT_WITH_COMPANION,
    title: '家庭餐桌营养实训营',
    pictureName: 'food-1',
    city: '广州',
    startsInDays: 16,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.SALE_NOT_STARTED,
    title: '青春期对话实训营',
    pictureName: 'talk-2',
    city: '北京',
    startsInDays: 45,
    saleStartsInHours: 51,
    details: { ...CAMP_DETAILS, soldElsewhereCount: 0 }, // Without this, some tickets would be sold already.
  },
  {
    id: TRAINING_ID.SOLD_OUT,
    title: '孩子情绪疏导实训营',
    pictureName: 'emotion-1',
    city: '杭州',
    startsInDays: 6,
    details: { ...CAMP_DETAILS, capacity: 60, soldElsewhereCount: 60 },
  },
  {
    id: TRAINING_ID.UNPAID,
    title: '护眼与体态实训营',
    pictureName: 'eyes-2',
    city: '苏州',
    startsInDays: 26,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.COMPANION_UNPAID,
    title: '爸爸成长实训营',
    pictureName: 'father-1',
    city: '成都',
    startsInDays: 30,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.REFUNDED,
    title: '亲子阅读实训营',
    pictureName: 'reading-2',
    city: '北京',
    startsInDays: 18,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.COMPANION_REFUNDED,
    title: '家庭运动实训营',
    pictureName: 'sport-1',
    city: '广州',
    startsInDays: 24,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.INDIVIDUAL_PRICE,
    title: '习惯养成小班实训营',
    pictureName: 'habit-2',
    city: '杭州',
    startsInDays: 33,
    details: { ...CAMP_DETAILS, hasIndividualPrice: true },
  },
  {
    id: TRAINING_ID.CAMP_WITH_OPTIONS,
    title: '家庭教育从业者交流会',
    pictureName: 'school-2',
    city: '北京',
    startsInDays: 38,
    details: { trainType: TRAIN_TYPE.CAMP, price: ORDINARY_SEAT.price, items: [ORDINARY_SEAT, FRONT_ROW_SEAT] },
  },
  {
    id: TRAINING_ID.FREE_OPEN_DAY,
    title: '家长公益开放日',
    pictureName: 'family-2',
    city: '杭州',
    startsInDays: 9,
    details: { trainType: TRAIN_TYPE.PLAIN, price: 0, allowsCompanion: true },
  },
  {
    id: TRAINING_ID.EXAM,
    title: '指导师认证考试',
    pictureName: 'study-1',
    city: '北京',
    startsInDays: 40,
    details: { trainType: TRAIN_TYPE.EXAM, price: 68_000, items: EXAMS, formFields: EXAM_FORM_FIELDS },
  },
  {
    id: TRAINING_ID.LODGING_IN_SHOP,
    title: '居家护理周末营',
    pictureName: 'cold-1',
    city: '成都',
    startsInDays: 14,
    details: WEEKEND_CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.LODGING_NOT_YET_SOLD,
    title: '换季健康周末营',
    pictureName: 'winter-1',
    city: '广州',
    startsInDays: 28,
    details: WEEKEND_CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.SUMMIT,
    title: '家庭健康产业峰会',
    pictureName: 'memory-2',
    city: '北京',
    startsInDays: 50,
    details: SUMMIT_DETAILS,
  },
  {
    id: TRAINING_ID.UPGRADEABLE_SUMMIT,
    title: '儿童健康年度峰会',
    pictureName: 'baby-1',
    city: '广州',
    startsInDays: 35,
    details: SUMMIT_DETAILS,
  },
  {
    id: TRAINING_ID.SOJOURN,
    title: '太湖康养旅居',
    pictureName: 'nature-1',
    city: '苏州',
    startsInDays: 42,
    details: { trainType: TRAIN_TYPE.SOJOURN, price: 368_000, listPrice: 428_000 },
  },
  {
    id: TRAINING_ID.BY_INVITATION,
    title: '导师闭门研讨会',
    pictureName: 'talk-3',
    city: '杭州',
    startsInDays: 20,
    details: { trainType: TRAIN_TYPE.PLAIN, price: 128_000, isByInvitation: true },
  },
  {
    id: TRAINING_ID.FREE_CAMP,
    title: '志愿者集训营',
    pictureName: 'camp-3',
    city: '苏州',
    startsInDays: 22,
    details: { trainType: TRAIN_TYPE.OTHER_CAMP, price: 0, lodging: { ...HOTEL, price: 0 } },
  },
  {
    id: TRAINING_ID.PAST,
    title: '入园适应实训营',
    pictureName: 'school-1',
    city: '杭州',
    startsInDays: -20,
    details: CAMP_DETAILS,
  },
  {
    id: TRAINING_ID.AI_COURSE,
    title: 'AI短视频创作实战课',
    pictureName: 'film-1',
    city: '杭州',
    startsInDays: 19,
    details: AI_COURSE_DETAILS,
  },
  {
    id: TRAINING_ID.BOUGHT_AI_COURSE,
    title: 'AI口播与剪辑进阶课',
    pictureName: 'film-3',
    city: '广州',
    startsInDays: 32,
    details: AI_COURSE_DETAILS,
  },
]
