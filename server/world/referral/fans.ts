import { readers } from '../circle/people'
import { memberById, seeded } from '../../core/members'
import { DAY, MINUTE } from '../../core/time'
import { slice, type World } from '../../core/world'

/** Who brought whom along. Everybody has one promoter at most. */
export interface Binding {
  fanId: number
  promoterId: number
  time: number
  /** The fan may not change their promoter any more. */
  locked?: boolean
}

/** By their places among the members: fan, then promoter. */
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
/** Enough for a second page of the first member's fans. */
const CROWD = 19

export const bindings = slice((world): Binding[] => {
  const idOf = (place: number) => seeded(world, place).userId
  const pairs = [
    ...SEEDS.map((places) => places.map(idOf)),
    ...readers.slice(0, CROWD).map(({ userId }) => [userId, idOf(0)]),
  ]
  return pairs.map(([fanId, promoterId], i) => ({
    fanId,
    promoterId,
    time: world.now() - (45 + i * 3.3) * DAY,
    locked: fanId === idOf(LOCKED_IN),
  }))
})

export const bindingOf = (world: World, fanId: number) => bindings(world).find((one) => one.fanId === fanId)

/** The newest first. */
export const fansOf = (world: World, promoterId: number) =>
  bindings(world)
    .filter((one) => one.promoterId === promoterId)
    .sort((a, b) => b.time - a.time)

const LINK_LASTS = 10 * MINUTE
/** The shared link that each member opened last. */
const visits = slice(() => new Map<number, Omit<Binding, 'locked'>>())

/** A member opens a shared link. The first promoter stays, and nobody is their own. */
export function followLink(world: World, fanId: number, promoterId: number) {
  if (!memberById(world, promoterId) || fanId === promoterId) return
  const visit = { fanId, promoterId, time: world.now() }
  visits(world).set(fanId, visit)
  if (!bindingOf(world, fanId)) bindings(world).push({ ...visit })
}

/** Whose link a member had just opened at that time. */
export function sharerBehind(world: World, userId: number, time: number) {
  const visit = visits(world).get(userId)
  return visit && visit.time <= time && time < visit.time + LINK_LASTS ? visit.promoterId : undefined
}
