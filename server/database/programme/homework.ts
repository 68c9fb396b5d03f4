import type { HomeworkStatus, ZarvicRecordType } from '@/apis/records/programme'
import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { FORUM } from '../circle/forums'
import type { PostTopic, Post } from '../circle/post'
import { addComment, publishPost } from '../circle/posts'
import { findLessonById, getStudyCount } from '../lessons/lessons'
import type { Student } from '../practice/activities'
import { awardPoints } from './ledger'
import type { Content } from './periods'
import {
  completeContent,
  findSubmission,
  getStudyKey,
  type Homework,
  type StudentContent,
  type StudyRecords,
} from './study'

/**
 * The homework of the class programme, in which parents study for a "parenting license". It is also a post of the
 * learning circle, where others comment on it. Classmates can give its author "fish", which are worth points.
 */

export function getHomeworkStatus(study: StudyRecords, studentContent: StudentContent): HomeworkStatus {
  const homework = findSubmission(study.homework, studentContent)
  if (homework) return homework.hasCoachComment ? 'COMMENTED' : 'SUBMITTED'
  return study.homeworkDrafts.has(getStudyKey(studentContent)) ? 'DRAFT' : 'NOT_SUBMITTED'
}

export function getRecordType({ content }: Homework): ZarvicRecordType {
  const { type } = content
  return type === 'LIVE_REMINDER' || type === 'REFRAME_TRAINING' ? type : 'COURSE'
}

/** The difference between the ids of homework and of its post. It is fixed, so that links to seed data stay valid. */
const POST_ID_OFFSET = 100_000

export function submitHomework(
  db: Database,
  study: StudyRecords,
  { student, content }: StudentContent,
  postFields: Pick<Post, 'content'> & Partial<Post>,
): Homework {
  const id = study.createId()
  const post = publishPost(db, {
    postId: id + POST_ID_OFFSET,
    userId: student.userId,
    forumId: FORUM.HOMEWORK,
    topic: getLinkedLesson(db, content),
    ...postFields,
  })
  const submittedAt = post.writtenAt
  const homework = { id, student, content, submittedAt, post, hasCoachComment: false, fishGifts: [] }
  study.homework.push(homework)
  study.homeworkDrafts.delete(getStudyKey(homework))

  if (content.type === 'REFRAME_TRAINING') {
    // The older reframe form is submitted as homework. Nothing else has to be done to complete it.
    completeContent(study, homework, submittedAt)
  } else {
    awardPoints(study.ledger, student, {
      type: 'homework',
      sourceId: content.id,
      description: content.title,
      earnedAt: submittedAt,
    })
  }
  return homework
}

/** The numbers by which posts name the kinds of lessons that they link to. */
const LINK_TYPES: Record<string, number> = { course: 1, article: 2, video: 4 }

/** Returns the link to the lesson that the homework is about. Meetings and reframe forms have no link. */
function getLinkedLesson(db: Database, { type, resourceId }: Content): PostTopic | undefined {
  const lesson = type === 'COURSE' ? findLessonById(resourceId) : undefined
  if (!lesson) return undefined
  const { kind, id, title, cover } = lesson
  return { lessonType: LINK_TYPES[kind], id, name: title, picture: cover, learnerCount: getStudyCount(db, lesson) }
}

/** Both the coach and the author of the homework get points for the comment. */
export function addCoachComment(
  db: Database,
  study: StudyRecords,
  homework: Homework,
  coach: Student,
  text: string,
  writtenAt: number,
) {
  // `addComment` doesn't run the listener in `studyRecords.ts`, which awards these points for comments of users.
  addComment(db, homework.post, { userId: coach.userId, content: text, writtenAt })
  homework.hasCoachComment = true
  const award = { sourceId: homework.id, description: homework.content.title, earnedAt: writtenAt }
  awardPoints(study.ledger, homework.student, { ...award, type: 'reviewed' })
  awardPoints(study.ledger, coach, { ...award, type: 'review' })
}

/** The author of the homework gets points for each fish. */
export function giveFish(study: StudyRecords, homework: Homework, giver: Student, count: number, givenAt: number) {
  homework.fishGifts.push({ giver, count })
  awardPoints(study.ledger, homework.student, {
    type: 'fish',
    sourceId: study.createId(),
    description: `来自${giver.name}`,
    earnedAt: givenAt,
    quantity: count,
  })
}

export const countFish = ({ fishGifts }: Homework) => sumBy(fishGifts, ({ count }) => count)
