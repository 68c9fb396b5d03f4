import { readers } from '../circle/people'
import { findUser, getSeedUser } from '../../core/users'
import { DAY, MINUTE } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

/** A user and the promoter who has invited them. Every user has at most one promoter. */
export interface Binding {
  fanId: number
  promoterId: number
  time: number
  /** The fan can't change the promoter any more. */
  locked?: boolean
}

/** Pairs of a fan and their promoter, by their index in the seed data. */
const SEEDS = [
  [1, 0],
  [4, 0],
  [5, 0],
  [8, 0],
  [9, 0],
  [11, 1],
  [0, 7],
]
const LOCKED_IN = 1
/** Further fans of the first user, so that their list has a second page. */
const EXTRA_FANS = 19

export const bindings = defineTable((db): Binding[] => {
  const idOf = (place: number) => getSeedUser(db, place).userId
  const pairs = [
    ...SEEDS.map((places) => places.map(idOf)),
    ...readers.slice(0, EXTRA_FANS).map(({ userId }) => [userId, idOf(0)]),
  ]
  return pairs.map(([fanId, promoterId], i) => ({
    fanId,
    promoterId,
    time: db.now() - (45 + i * 3.3) * DAY,
    locked: fanId === idOf(LOCKED_IN),
  }))
})

export const findBinding = (db: Database, fanId: number) => bindings(db).find((one) => one.fanId === fanId)

/** The newest fan is the first. */
export const getFans = (db: Database, promoterId: number) =>
  bindings(db)
    .filter((one) => one.promoterId === promoterId)
    .sort((a, b) => b.time - a.time)

const LINK_VALID_MS = 10 * MINUTE
/** The shared link that each user has opened last. */
const visits = defineTable(() => new Map<number, Omit<Binding, 'locked'>>())

/** Runs when a user opens a shared link. The sharer becomes their promoter, unless they already have one. */
export function followPromoterLink(db: Database, fanId: number, promoterId: number) {
  if (!findUser(db, promoterId) || fanId === promoterId) return
  const visit = { fanId, promoterId, time: db.now() }
  visits(db).set(fanId, visit)
  if (!findBinding(db, fanId)) bindings(db).push({ ...visit })
}

/** Returns the sharer of the link that the user had opened shortly before `time`. */
export function findRecentPromoter(db: Database, userId: number, time: number) {
  const visit = visits(db).get(userId)
  return visit && visit.time <= time && time < visit.time + LINK_VALID_MS ? visit.promoterId : undefined
}
