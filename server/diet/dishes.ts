/**
 * Photos of dishes (作品) that users have cooked. They are posts in the diet forum of the learning circle, and the food
 * diary shows them on the day for which they were published.
 */

import { defineTable, type Database } from '../core/database'
import { FORUM } from '../database/circle/forums'
import { getVisiblePosts } from '../database/circle/posts'
import { getDayAt, type Day } from '../database/plans/days'

/** The day for which a dish was published, by the id of its post. */
const getDishDays = defineTable(() => new Map<number, Day>())

export function setDishDay(db: Database, postId: number, day: Day) {
  getDishDays(db).set(postId, day)
}

/** Returns the posts with the user's dishes for a day. */
export const getDishes = (db: Database, userId: number | undefined, day: Day) =>
  getVisiblePosts(db).filter((post) => {
    const isDish = post.forumId === FORUM.DIET && post.userId === userId && post.images.length > 0
    if (!isDish) return false
    // Posts that were written in the forum itself count for the day on which they were written.
    const dishDay = getDishDays(db).get(post.postId) ?? getDayAt(db, post.writtenAt, userId)
    return dishDay === day
  })
