import type { World } from '../../core/world'
import { slice } from '../../core/world'
import { GIVEN_BEFORE } from './giftSeeds'
import { columnOf, columns, type Piece } from '../lessons/content'
import { members, type Member } from '../../core/members'

/** What members have bought: single courses and whole columns, by member. Membership opens the platform's own columns. */
const bought = slice((world) => {
  const { all } = members(world)
  return {
    courses: new Map<number, Set<number>>(
      all.map(({ userId }, i) => [
        userId,
        new Set(GIVEN_BEFORE.filter(({ friends }) => friends.includes(i)).map(({ courseId }) => courseId)),
      ]),
    ),
    columns: new Map<number, Set<number>>(
      all.map(({ userId }, i) => [
        userId,
        new Set(columns.filter(({ buyers }) => buyers.includes(i)).map(({ id }) => id)),
      ]),
    ),
  }
})

/** A paid order, or a gift, brings a course or a column. */
export function gain(world: World, userId: number, what: 'courses' | 'columns', id: number) {
  const shelf = bought(world)[what]
  shelf.set(userId, (shelf.get(userId) ?? new Set()).add(id))
}
export const owns = (world: World, userId: number | undefined, what: 'courses' | 'columns', id: number | undefined) =>
  userId !== undefined && id !== undefined && Boolean(bought(world)[what].get(userId)?.has(id))

/** Why a member may study a course; `MEMBER` only gets a sample. */
export type BuyStatus = 'VIP' | 'COLUMN' | 'SINGLE' | 'MEMBER'
export function buyStatus(
  world: World,
  member: Member | undefined,
  { id, columnId }: Pick<Piece, 'id' | 'columnId'>,
): BuyStatus {
  if (member?.vip && columnOf(columnId)?.writerId === 1) return 'VIP'
  if (owns(world, member?.userId, 'columns', columnId)) return 'COLUMN'
  return owns(world, member?.userId, 'courses', id) ? 'SINGLE' : 'MEMBER'
}

/** The length of the files in `media/samples`. */
const SAMPLE_SECONDS = 15

/** What a member gets to hear of a piece: of a course that they haven't bought only its beginning. */
export function soundFor(world: World, member: Member | undefined, piece: Piece): Pick<Piece, 'path' | 'seconds'> {
  const { path, seconds, free } = piece
  if (!path || free || buyStatus(world, member, piece) !== 'MEMBER') return { path, seconds }
  return { path: path.replace('/media/', '/media/samples/'), seconds: SAMPLE_SECONDS }
}
