import { keptIn } from '../core/rows'
import { readers } from '../world/circle/people'
import { members } from '../core/members'
import { slice, type World } from '../core/world'

interface Follow {
  id: number
  userId: number
  followedId: number
}

/** Whom the members follow, by their places; the fourth follows nobody and no forum. */
const SEEDS: Record<number, number[]> = { 0: [1, 7, 8], 1: [0, 9, 13], 2: [0, 7], 5: [0], 8: [7, 11], 11: [0, 7, 8] }

/** The newest first. */
const follows = slice<Follow[]>((world) => {
  const idOf = (place: number | string) => members(world).all[Number(place)].userId
  const pairs = [
    ...readers.slice(0, 24).map(({ userId }) => [userId, idOf(0)]),
    ...readers.slice(4, 24).map(({ userId }) => [idOf(0), userId]),
    ...readers.map(({ userId }) => [userId, idOf(7)]),
    ...Object.entries(SEEDS).flatMap(([who, whom]) => whom.map((one) => [idOf(who), idOf(one)])),
  ]
  return pairs.map(([userId, followedId]) => ({ id: world.id(), userId, followedId })).reverse()
})

export const followOf = (world: World, userId: number | undefined, followedId: number) =>
  follows(world).find((one) => one.userId === userId && one.followedId === followedId)

export const followedBy = (world: World, userId: number) => follows(world).filter((one) => one.userId === userId)
export const followersOf = (world: World, userId: number) => follows(world).filter((one) => one.followedId === userId)

/** Answers the follow as it stands now, or as it stood before it ended. */
export function setFollow(world: World, userId: number, followedId: number, following: boolean): Follow {
  const all = follows(world)
  const known = followOf(world, userId, followedId)
  const follow = known ?? { id: world.id(), userId, followedId }
  if (following && !known) all.unshift(follow)
  if (!following && known) all.splice(all.indexOf(known), 1)
  return follow
}

const forumFollows = slice((world) => new Map([[members(world).all[0].userId, new Set([2, 3, 5])]]))

/** The forums that a member follows; the set may be changed. */
export function forumsFollowedBy(world: World, userId: number): Set<number> {
  return keptIn(forumFollows(world), userId, () => new Set())
}
