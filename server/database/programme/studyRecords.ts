/**
 * Stores the study records of all students in the database. Homework is also a post of the learning circle, so this
 * file listens to what happens to the post there, and updates the records.
 */

import { defineTable, type Database } from '../../core/database'
import { FORUM } from '../circle/forums'
import type { Post } from '../circle/post'
import { onPostCommented } from '../circle/comments'
import { onFeaturedChange, onPostDeleted, registerTableWithPosts } from '../circle/posts'
import { findStudentByUser } from '../practice/activities'
import { isCoach } from '../practice/roles'
import { awardReviewPoints, withdrawHomework } from './homework'
import { awardPoints, revokePoints } from './ledger'
import { createSeedRecords } from './seedRecords'

export const getStudyRecords = defineTable(createSeedRecords)
// The seed data include homework, whose posts are published while this table is created. This call lets the learning
// circle create the table before it counts or finds posts.
registerTableWithPosts(getStudyRecords)

function findHomeworkOfPost(db: Database, post: Post) {
  if (post.forumId !== FORUM.HOMEWORK) return undefined
  return getStudyRecords(db).submittedHomework.find((homework) => homework.post === post)
}

// Students have points for featured homework as long as it is featured.
onFeaturedChange((db, post) => {
  const homework = findHomeworkOfPost(db, post)
  if (!homework) return
  const { ledger } = getStudyRecords(db)
  const { id: sourceId, student, contentItem } = homework
  if (post.isFeatured) {
    awardPoints(ledger, student, { type: 'featured', sourceId, sourceName: contentItem.title, earnedAt: db.now() })
  } else {
    revokePoints(ledger, student, 'featured', sourceId)
  }
})

/** Shorter comments give no points. */
const MIN_REVIEW_LENGTH = 100

// Comments on homework are reviews, except for those of its author and of users who aren't in the same period.
onPostCommented((db, post, comment) => {
  const homework = findHomeworkOfPost(db, post)
  if (!homework) return
  const reviewer = findStudentByUser(db, homework.student.activityId, comment.userId)
  if (!reviewer || reviewer === homework.student) return
  if (isCoach(reviewer)) homework.hasCoachComment = true

  // `length` would count rare Chinese characters twice.
  const characterCount = Array.from(comment.content).length
  if (characterCount >= MIN_REVIEW_LENGTH) awardReviewPoints(getStudyRecords(db), homework, reviewer, db.now())
})

onPostDeleted((db, post) => {
  const homework = findHomeworkOfPost(db, post)
  if (homework) withdrawHomework(getStudyRecords(db), homework)
})
