/**
 * Ids from the mock server's seed data of the class programme. The programme is taught several times a year. Each time
 * is a period, which the server calls an activity.
 */

import type { ZarvicResourceType } from '@/apis/records/programme'
import type { Database } from '../../server/core/database.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import type { StudentItem } from '../../server/database/programme/study.ts'

/** Today is the eighth day of this period, and has seven tasks. */
export const CURRENT_PERIOD_ID = 401

/** The final exam of this period takes place today. */
export const EXAM_PERIOD_ID = 402
export const FINISHED_PERIOD_ID = 403
export const UPCOMING_PERIOD_ID = 404

/** A practical class that isn't part of the programme. */
export const ORDINARY_ACTIVITY_ID = 301

export const MAIN_USER_ID = 1001

/** The user `main` is a student of several periods, and has another student id in each of them. */
export const MAIN_STUDENT = { activityId: CURRENT_PERIOD_ID, studentId: 401001 }
export const MAIN_STUDENT_IN_EXAM_PERIOD = { activityId: EXAM_PERIOD_ID, studentId: 402001 }
export const MAIN_STUDENT_IN_FINISHED_PERIOD = { activityId: FINISHED_PERIOD_ID, studentId: 403001 }

/** The school class of the user `main` in the current period. */
export const CLASS_ID = 4011

/**
 * A classmate of the user `main` in the current period. This user leads a team elsewhere, but isn't a class officer.
 */
export const CLASSMATE_USER = 'teamLeader'
export const CLASSMATE_STUDENT_ID = 401002

/** A student in the period with the exam, but not in the current one. */
export const STUDENT_ID_OF_OTHER_PERIOD = 402002

/**
 * The seed data has no names for these users, so the numbers are their positions in its list of users. New users are
 * added to the end of that list.
 */
export const USER_WITHOUT_CLASS = 12
export const USER_WITH_PENDING_LICENSE = 4
export const USER_WITH_REVOKED_LICENSE = 5

/** The ids of a content item, which the links to its pages contain. */
export interface ContentIds {
  contentId: number
  /** The resource is what students open, such as an article, a recording or a form. */
  resourceType: ZarvicResourceType
  resourceId: number
  /** The id of the learning day. */
  scheduleId: number
}

/** Content items of the current period. Those of day 8 are today's. */
export const CONTENT = {
  /** A coach has commented on the homework of the user `main`. */
  meetingOfDay1: { contentId: 40102, resourceType: 'MEETING', resourceId: 9101, scheduleId: 40151 },
  /** The user `main` has submitted the homework, but no coach has commented on it. */
  audioLessonOfDay2: { contentId: 40103, resourceType: 'COURSE', resourceId: 2021, scheduleId: 40152 },
  /** The user `main` has a draft of the homework. */
  articleOfDay7: { contentId: 40111, resourceType: 'IMG_TEXT', resourceId: 2064, scheduleId: 40157 },
  /** The older reframe form, in which students write about a situation of their own in seven steps. */
  reframeFormOfDay7: { contentId: 40113, resourceType: 'REFRAME_TRAINING', resourceId: 9252, scheduleId: 40157 },
  /** Some classmates have submitted the homework, but the user `main` hasn't. */
  articleOfDay8: { contentId: 40114, resourceType: 'IMG_TEXT', resourceId: 4010, scheduleId: 40158 },
  /** An article with a recording, and without homework. */
  audioLessonOfDay8: { contentId: 40115, resourceType: 'COURSE', resourceId: 2023, scheduleId: 40158 },
  videoOfDay8: { contentId: 40116, resourceType: 'VIDEO', resourceId: 6006, scheduleId: 40158 },
  reframeSceneOfDay8: { contentId: 40118, resourceType: 'REFRAME_SCENE', resourceId: 9202, scheduleId: 40158 },
  questionnaireOfDay8: { contentId: 40119, resourceType: 'QUESTIONNAIRE', resourceId: 9302, scheduleId: 40158 },
  /** This scene opens in three days. */
  reframeSceneOfDay11: { contentId: 40123, resourceType: 'REFRAME_SCENE', resourceId: 9203, scheduleId: 40161 },
} satisfies Record<string, ContentIds>

// The seed data numbers these records in the order in which it creates them, so new seed data can change their ids. The
// address bar shows the new id when you open the record in the app.

/** Homework of the user `main` in the current period. */
export const HOMEWORK_RECORD = { recordId: 600061, recordType: 'COURSE' }

/** Homework in the current period on which classmates and a coach have commented. */
export const DISCUSSED_HOMEWORK_RECORD = { recordId: 600267, recordType: 'COURSE' }

/** A reframe answer of the user `main` in the current period. */
export const REFRAME_RECORD = { recordId: 600125, recordType: 'REFRAME_ANSWER' }

/**
 * What local storage contains once the user `main` has started to learn in each period. Without it, the home page shows
 * the onboarding page first.
 */
export const ONBOARDING_FINISHED = Object.fromEntries(
  [MAIN_STUDENT, MAIN_STUDENT_IN_EXAM_PERIOD, MAIN_STUDENT_IN_FINISHED_PERIOD].map(({ activityId, studentId }) => [
    `zarvic:onboarding:v1:${activityId}:${studentId}`,
    '1',
  ]),
)

/** The same, but the student has last opened another period, so the phone remembers the student id of that period. */
export const OTHER_PERIOD_OPENED_LAST = { ...ONBOARDING_FINISHED, studentId: MAIN_STUDENT_IN_EXAM_PERIOD.studentId }

/** Returns the user `main` as a student of the current period, together with one of its content items. */
export const getStudentItem = (db: Database, { contentId }: ContentIds): StudentItem => ({
  student: findStudent(db, MAIN_STUDENT.studentId)!,
  contentItem: findPeriod(db, CURRENT_PERIOD_ID)!.contentItems.find(({ id }) => id === contentId)!,
})
