import { defineTable, type Database } from '../../core/database'
import { FORUM } from '../circle/forums'
import { addMedalProgress } from '../circle/honors'
import type { Post } from '../circle/post'
import { onPostCommented, onPostDeleted, onFeaturedChange, registerTableWithPosts } from '../circle/posts'
import { findStudentByUser } from '../practice/activities'
import { ROLE } from '../practice/roles'
import { awardPoints, revokePoints } from './ledger'
import { createSeedRecords } from './seedRecords'

/**
 * The study records of all students. Homework is also a post of the learning circle, so what happens to the post there
 * changes the points here.
 */

export const getStudyRecords = defineTable(createSeedRecords)
registerTableWithPosts(getStudyRecords)

const findHomework = (db: Database, post: Post) =>
  post.forumId === FORUM.HOMEWORK ? getStudyRecords(db).homework.find((homework) => homework.post === post) : undefined

/** A moderator has featured a post, or has stopped featuring it. */
onFeaturedChange((db, post) => {
  const homework = findHomework(db, post)
  if (!homework) return
  const { ledger } = getStudyRecords(db)
  const { id: sourceId, student, content } = homework
  if (post.isFeatured) {
    awardPoints(ledger, student, { type: 'featured', sourceId, description: content.title, earnedAt: db.now() })
  } else {
    revokePoints(ledger, student, 'featured', sourceId)
  }
})

/** Shorter comments give no points. */
const MIN_REVIEW_LENGTH = 100

onPostCommented((db, post, comment) => {
  const homework = findHomework(db, post)
  if (!homework) return
  const writer = findStudentByUser(db, homework.student.activityId, comment.userId)
  if (!writer || writer === homework.student) return
  if (writer.roleId === ROLE.COACH) homework.hasCoachComment = true

  const characterCount = [...comment.content].length
  if (characterCount < MIN_REVIEW_LENGTH) return
  const { ledger } = getStudyRecords(db)
  const award = { sourceId: homework.id, description: homework.content.title, earnedAt: db.now() }
  awardPoints(ledger, writer, { ...award, type: 'review' })
  awardPoints(ledger, homework.student, { ...award, type: 'reviewed' })
})

// After homework was deleted, the student can submit it again. Only the points for submitting it are revoked.
onPostDeleted((db, post) => {
  const homework = findHomework(db, post)
  if (!homework) return
  const study = getStudyRecords(db)
  study.homework.splice(study.homework.indexOf(homework), 1)
  revokePoints(study.ledger, homework.student, 'homework', homework.content.id)
  addMedalProgress(db, post.userId, 'homework', -1)
})
