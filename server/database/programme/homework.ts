/**
 * The homework of the class programme, in which parents study for a "parenting license". It is also a post of the
 * learning circle, where others comment on it. Classmates can give its author "fish", which are worth points.
 */

import { POST_LESSON_TYPE } from '../../../src/apis/records/circle'
import type { HomeworkStatus } from '@/apis/records/programme'
import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { FORUM } from '../circle/forums'
import type { Post, PostTopic } from '../circle/post'
import { addComment } from '../circle/comments'
import { publishPost } from '../circle/posts'
import type { LessonKind } from '../lessons/lesson'
import { findLessonById, getStudyCount } from '../lessons/lessons'
import type { Student } from '../practice/activities'
import { awardPoints, revokePoints } from './ledger'
import type { ContentItem } from './periods'
import {
  completeItem,
  findSubmission,
  getStudyKey,
  type FishGift,
  type Homework,
  type StudentItem,
  type StudyRecords,
} from './study'
import { isReframeForm } from './syllabus'

export function getHomeworkStatus(study: StudyRecords, studentItem: StudentItem): HomeworkStatus {
  const homework = findSubmission(study.submittedHomework, studentItem)
  if (homework) return homework.hasCoachComment ? 'COMMENTED' : 'SUBMITTED'
  return study.homeworkDrafts.has(getStudyKey(studentItem)) ? 'DRAFT' : 'NOT_SUBMITTED'
}

/** The difference between the ids of homework and of its post. It is fixed, so that links to seed data stay valid. */
const POST_ID_OFFSET = 100_000

/**
 * Publishes the homework as a post, and awards the points for it. `postFields` contain the text as `content`, and can
 * replace any other field of the post.
 */
export function submitHomework(
  db: Database,
  study: StudyRecords,
  { student, contentItem }: StudentItem,
  postFields: Pick<Post, 'content'> & Partial<Post>,
): Homework {
  const id = study.createId()
  const post = publishPost(db, {
    postId: id + POST_ID_OFFSET,
    userId: student.userId,
    forumId: FORUM.HOMEWORK,
    topic: getLinkedLesson(db, contentItem),
    ...postFields,
  })
  const submittedAt = post.writtenAt
  const homework = { id, student, contentItem, submittedAt, post, hasCoachComment: false, fishGifts: [] }
  study.submittedHomework.push(homework)
  study.homeworkDrafts.delete(getStudyKey(homework))

  if (isReframeForm(contentItem)) {
    // Submitting this form also completes the exercise, which has points of its own in place of those for homework.
    completeItem(study, homework, submittedAt)
  } else {
    awardPoints(study.ledger, student, {
      type: 'homework',
      sourceId: contentItem.id,
      sourceName: contentItem.title,
      earnedAt: submittedAt,
    })
  }
  return homework
}

/**
 * Removes homework whose post was deleted, so that the student can submit it again. The points for submitting it are
 * revoked. The student keeps all others, such as those for fish and for completing a reframe form.
 */
export function withdrawHomework(study: StudyRecords, homework: Homework) {
  study.submittedHomework = study.submittedHomework.filter((other) => other !== homework)
  revokePoints(study.ledger, homework.student, 'homework', homework.contentItem.id)
}

const LESSON_TYPE_BY_KIND: Record<LessonKind, number> = {
  course: POST_LESSON_TYPE.COURSE,
  article: POST_LESSON_TYPE.ARTICLE,
  audio: POST_LESSON_TYPE.AUDIO,
  video: POST_LESSON_TYPE.VIDEO,
  publicLecture: POST_LESSON_TYPE.LECTURE,
}

/** Returns the link to the lesson that the homework is about. Meetings and reframe forms have no link. */
function getLinkedLesson(db: Database, { type, resourceId }: ContentItem): PostTopic | undefined {
  const lesson = type === 'COURSE' ? findLessonById(resourceId) : undefined
  if (!lesson) return undefined
  const { kind, id, title, cover } = lesson
  const learnerCount = getStudyCount(db, lesson)
  return { lessonType: LESSON_TYPE_BY_KIND[kind], id, name: title, picture: cover, learnerCount }
}

interface CoachComment {
  /** Coaches are stored as students, too. */
  coach: Student
  text: string
  writtenAt: number
}

/** Adds a coach's comment to the seed data. `studyRecords.ts` handles the comments that users write. */
export function addCoachComment(
  db: Database,
  study: StudyRecords,
  homework: Homework,
  { coach, text, writtenAt }: CoachComment,
) {
  addComment(db, homework.post, { userId: coach.userId, content: text, writtenAt })
  homework.hasCoachComment = true
  awardReviewPoints(study, homework, coach, writtenAt)
}

/**
 * Awards the points for a comment, to both the reviewer and the author. Each of them gets these points only once for
 * the same homework.
 */
export function awardReviewPoints(study: StudyRecords, homework: Homework, reviewer: Student, earnedAt: number) {
  const award = { sourceId: homework.id, sourceName: homework.contentItem.title, earnedAt }
  awardPoints(study.ledger, homework.student, { ...award, type: 'reviewed' })
  awardPoints(study.ledger, reviewer, { ...award, type: 'review' })
}

interface NewFishGift extends FishGift {
  givenAt: number
}

/** Adds a classmate's gift to the homework, whose author gets points for each fish. */
export function giveFish(study: StudyRecords, homework: Homework, { giver, count, givenAt }: NewFishGift) {
  homework.fishGifts.push({ giver, count })
  awardPoints(study.ledger, homework.student, {
    type: 'fish',
    // Points are awarded once for each source, so each gift needs an id of its own.
    sourceId: study.createId(),
    sourceName: `来自${giver.name}`,
    earnedAt: givenAt,
    quantity: count,
  })
}

export const countFish = ({ fishGifts }: Homework) => sumBy(fishGifts, ({ count }) => count)
