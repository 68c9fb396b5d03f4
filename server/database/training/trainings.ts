/**
 * The mock server's trainings: events for which tickets are sold, such as camps, exams and summits. All prices are in
 * cents.
 */

import { TRAIN_TYPE } from '../../../src/apis/records/training'
import type { ClientConfigField } from '../../../src/apis/records/trainingOrders'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { throwRejection } from '../../core/endpoints'
import { sumBy } from '../../core/lists'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { TRAINING_SEEDS, type TrainingSeed } from './trainingSeeds'

export interface Prices {
  price: number
  /** The price for users who have attended a practical class. */
  alumniPrice?: number
  /** The usual price, shown crossed out. */
  listPrice?: number
}

/** A price option of a ticket, or one of the exams that the buyer of an exam ticket can take. */
export interface TicketItem extends Prices {
  id: number
  name: string
  /** How many tickets there are in total. */
  capacity: number
}

export interface Lodging {
  roomName: string
  price: number
  meals: Array<{ id: number; name: string; price: number }>
}

export interface Training extends Prices {
  id: number
  trainType: CodeOf<typeof TRAIN_TYPE>
  title: string
  pictureName: string
  address: string
  startsAt: number
  endsAt: number
  saleStartsAt: number
  /** How many tickets there are in total. */
  capacity: number
  /** Tickets that were sold without an order in the app, for example by phone. */
  soldElsewhereCount: number
  /** Whether the buyer can bring one companion. */
  allowsCompanion?: boolean
  /** The price options, or the exams. */
  items?: TicketItem[]
  /** What the organizers have added to the sign-up form. */
  formFields?: ClientConfigField[]
  /**
   * The lodging that users can order. `notOrderableInApp` means that lodging is offered, but users can't order it in
   * the app's own form.
   */
  lodging?: Lodging | 'notOrderableInApp'
  /** Whether the price depends on who takes part. */
  hasIndividualPrice?: boolean
  /**
   * Whether the ticket can only be bought through the link of an assistant. The page of such a training hides the
   * price, the time and the place.
   */
  isByInvitation?: boolean
}

const ADDRESSES: Record<TrainingSeed['city'], string> = {
  杭州: '杭州市西湖区青山路18号 湖畔研修中心',
  成都: '成都市锦江区锦华路66号 锦江书院',
  广州: '广州市海珠区滨江东路210号 江湾会议中心',
  北京: '北京市海淀区清河路9号 学知会堂',
  苏州: '苏州市吴中区太湖东路88号 太湖山庄',
}
const DEFAULT_CAPACITY = 60

export const getTrainings = defineTable((db) => TRAINING_SEEDS.map((seed) => createTraining(db, seed)))

function createTraining(db: Database, seed: TrainingSeed): Training {
  const { id, title, pictureName, city, startsInDays, saleStartsInHours, details } = seed
  const startsAt = startOfDay(db.now()) + startsInDays * DAY + 9 * HOUR
  const lastsTwoDays = Boolean(details.lodging)
  const hasSaleStarted = saleStartsInHours === undefined
  return {
    id,
    title: `${title}·${city}站`,
    pictureName,
    address: ADDRESSES[city],
    startsAt,
    endsAt: startsAt + (lastsTwoDays ? DAY : 0) + 8.5 * HOUR,
    saleStartsAt: hasSaleStarted ? startsAt - 90 * DAY : db.now() + saleStartsInHours * HOUR,
    capacity: details.items ? sumBy(details.items, ({ capacity }) => capacity) : DEFAULT_CAPACITY,
    soldElsewhereCount: details.items ? 0 : 12 + ((id * 7) % 25), // Any number, so that the trainings differ.
    // These override the defaults above. They are copied because several seeds share the same objects, and tests change
    // the data of single trainings.
    ...structuredClone(details),
  }
}

export const findTraining = (db: Database, id: number | string | undefined) =>
  getTrainings(db).find((training) => training.id === Number(id))

/** Returns the training with this id, or rejects the request if there is none. */
export const getTraining = (db: Database, id: number | string | undefined) =>
  findTraining(db, id) ?? throwRejection('活动不存在或已下架')

/** Returns the lodging that can be ordered in the app's own form. */
export const getLodging = (training: Training | undefined) =>
  training?.lodging === 'notOrderableInApp' ? undefined : training?.lodging

/**
 * Returns the options on which the price of a ticket depends. Exams aren't among them: the ticket costs the same,
 * whichever exams the buyer takes.
 */
export const getPriceOptions = ({ trainType, items = [] }: Training) => (trainType === TRAIN_TYPE.EXAM ? [] : items)

/** Returns the URL of the cover picture of a training or of a refresher course. */
export const getCoverUrl = ({ pictureName }: { pictureName: string }) => `/static/cover/${pictureName}.png`

/** Returns the number of a ticket for the training, such as `VL81-1010`. */
export const createTicketNo = (training: Training, ticketId: number) => `VL${training.id}-${String(ticketId).slice(-4)}`
