import { circle } from '../world/circle/posts'
import { members } from '../core/members'
import { slice, type World } from '../core/world'
import { pieces, type Piece } from '../world/lessons/content'

/** The free packages: who has claimed which, and how far they have come. */

export const FAMILY_CLASS = 1
export const GROWTH_CAMP = 2

export const coursesOfPackage = (giftId: number) => pieces.filter((one) => one.giftId === giftId && one.onShelf)

/** As `member package`. The first member has both. */
export const claimedPackages = slice((world) => {
  const [{ userId }] = members(world).all
  return new Set([FAMILY_CLASS, GROWTH_CAMP].map((giftId) => `${userId} ${giftId}`))
})
export const hasClaimed = (world: World, userId: number | undefined, giftId: number) =>
  claimedPackages(world).has(`${userId} ${giftId}`)

const ABOUT_COURSE = 1
const didHomework = (world: World, userId: number | undefined, { id }: Piece) =>
  circle(world).posts.some(
    (post) => post.userId === userId && post.about?.type === ABOUT_COURSE && post.about.id === id,
  )

/** In the family class the homework on one course opens the next; the children's stories are all open. */
export function openCourses(world: World, userId: number | undefined, giftId: number): Piece[] {
  const all = coursesOfPackage(giftId)
  if (giftId !== FAMILY_CLASS) return all
  const current = all.findIndex((course) => !didHomework(world, userId, course))
  return current < 0 ? all : all.slice(0, current + 1)
}
