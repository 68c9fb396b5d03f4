import type { ZarvicContentType, ZarvicResourceType } from '@/apis/records/programme'
import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { findLessonById } from '../lessons/lessons'
import { getPracticeRecords, type Activity } from '../practice/activities'
import { MEETINGS, QUESTIONNAIRE, REFRAME_SCENES } from './resources'

/**
 * The schedule of the class programme, in which parents study for a "parenting license". The programme is taught
 * several times a year. Each time is a period of fifteen learning days, and each day has several content items, such as
 * lessons and meetings. All periods have the same syllabus.
 */

/** A content item of a learning day. */
export interface Content {
  id: number
  type: ZarvicContentType
  resourceType: ZarvicResourceType
  /** The id of the lesson, meeting, reframe scene or form that students open. */
  resourceId: number
  title: string
  hasHomework: boolean
  /** Older endpoints call this `scheduleId`. */
  dayId: number
  openAt: number
}

export interface Day {
  id: number
  /** The position in the period, from 1. */
  number: number
  /** Midnight at the beginning of the day. */
  startsAt: number
  /** `null` for the first and the last day, which belong to no subject. */
  subjectId: number | null
  contents: Content[]
}

export interface Period {
  /** The class as all practical classes are stored. Its id is also the id of the period. */
  activity: Activity
  days: Day[]
  /** The content items of all days. */
  contents: Content[]
}

export const SUBJECTS = [
  { id: 1, name: '科目一', growthDescription: '看见情绪' },
  { id: 2, name: '科目二', growthDescription: '好好说话' },
  { id: 3, name: '科目三', growthDescription: '把方法带回真实的家庭生活' },
]

type SyllabusItem = Pick<Content, 'type' | 'resourceType' | 'resourceId' | 'title' | 'hasHomework'>
interface SyllabusDay {
  subjectId: number | null
  items: SyllabusItem[]
}

const WITH_HOMEWORK = { hasHomework: true }
const WITHOUT_HOMEWORK = { hasHomework: false }

const createLesson = (
  resourceType: ZarvicResourceType,
  resourceId: number,
  { hasHomework } = WITHOUT_HOMEWORK,
): SyllabusItem => ({ type: 'COURSE', resourceType, resourceId, title: findLessonById(resourceId)!.title, hasHomework })

const createMeeting = (resourceId: number, { hasHomework } = WITHOUT_HOMEWORK): SyllabusItem => ({
  type: 'LIVE_REMINDER',
  resourceType: 'MEETING',
  resourceId,
  title: MEETINGS[resourceId].title,
  hasHomework,
})

const createReframeScene = (resourceId: number): SyllabusItem => ({
  type: 'REFRAME_TRAINING',
  resourceType: 'REFRAME_SCENE',
  resourceId,
  title: REFRAME_SCENES[resourceId].title,
  hasHomework: false,
})

/** The older exercise, in which students write about a situation of their own. */
const createReframeForm = (resourceId: number, title: string): SyllabusItem => ({
  type: 'REFRAME_TRAINING',
  resourceType: 'REFRAME_TRAINING',
  resourceId,
  title,
  hasHomework: false,
})

const ENROLLMENT_PROFILE: SyllabusItem = {
  type: 'INTAKE_QUESTIONNAIRE',
  resourceType: 'QUESTIONNAIRE',
  resourceId: 9301,
  title: '入学信息卡',
  hasHomework: false,
}
const QUESTIONNAIRE_ITEM: SyllabusItem = {
  type: 'SURVEY',
  resourceType: 'QUESTIONNAIRE',
  resourceId: 9302,
  title: QUESTIONNAIRE.title,
  hasHomework: false,
}
const FINAL_EXAM: SyllabusItem = {
  type: 'FINAL_EXAM',
  resourceType: 'ZARVIC_EXAM',
  resourceId: 9401,
  title: '结业考试',
  hasHomework: false,
}

const SYLLABUS: SyllabusDay[] = [
  { subjectId: null, items: [ENROLLMENT_PROFILE, createMeeting(9101, WITH_HOMEWORK)] },
  { subjectId: 1, items: [createLesson('COURSE', 2021, WITH_HOMEWORK), createReframeScene(9201)] },
  { subjectId: 1, items: [createLesson('AUDIO', 3003), createLesson('IMG_TEXT', 4002)] },
  { subjectId: 1, items: [createLesson('COURSE', 2025, WITH_HOMEWORK)] },
  { subjectId: 1, items: [createLesson('AUDIO', 3024), createReframeForm(9251, '写一次自己的转念')] },
  { subjectId: 2, items: [createLesson('COURSE', 2022, WITH_HOMEWORK)] },
  {
    subjectId: 2,
    items: [
      createLesson('IMG_TEXT', 2064, WITH_HOMEWORK),
      createLesson('AUDIO', 3013),
      createReframeForm(9252, '七步转念练习'),
    ],
  },
  {
    subjectId: 2,
    items: [
      createLesson('IMG_TEXT', 4010, WITH_HOMEWORK),
      createLesson('COURSE', 2023),
      createLesson('VIDEO', 6006),
      createMeeting(9102, WITH_HOMEWORK),
      createReframeScene(9202),
      QUESTIONNAIRE_ITEM,
    ],
  },
  { subjectId: 2, items: [createLesson('COURSE', 2024, WITH_HOMEWORK)] },
  { subjectId: 2, items: [createLesson('AUDIO', 3019)] },
  { subjectId: 3, items: [createLesson('IMG_TEXT', 4007, WITH_HOMEWORK), createReframeScene(9203)] },
  { subjectId: 3, items: [createLesson('VIDEO', 6005, WITH_HOMEWORK)] },
  { subjectId: 3, items: [createLesson('COURSE', 2065, WITH_HOMEWORK)] },
  { subjectId: 3, items: [createLesson('AUDIO', 3007)] },
  { subjectId: null, items: [createMeeting(9103), FINAL_EXAM, QUESTIONNAIRE_ITEM] },
]

/** Periods that started longer ago than this have their exam in the older exam system. */
const MAX_AGE_OF_NEW_EXAM = 90 * DAY
/** When content items open, after midnight. Meetings open in the evening. */
const OPENING_TIME = 6 * HOUR
const MEETING_OPENING_TIME = 19.5 * HOUR

/** The first content item of period 401 has the id 40101. */
const createContentId = (periodId: number, contentNumber: number) => periodId * 100 + contentNumber
/** The first day of period 401 has the id 40151. */
const createDayId = (periodId: number, dayNumber: number) => periodId * 100 + 50 + dayNumber

function createPeriod(db: Database, activity: Activity): Period {
  const hasOlderExam = db.now() - activity.startsAt > MAX_AGE_OF_NEW_EXAM
  const contents: Content[] = []
  const days = SYLLABUS.map(({ subjectId, items }, dayIndex): Day => {
    const number = dayIndex + 1
    const dayId = createDayId(activity.id, number)
    const startsAt = activity.startsAt + dayIndex * DAY
    const dayContents = items.map((item, itemIndex): Content => {
      const isOlderExam = item.type === 'FINAL_EXAM' && hasOlderExam
      return {
        ...item,
        id: createContentId(activity.id, contents.length + itemIndex + 1),
        resourceType: isOlderExam ? 'EXAM' : item.resourceType,
        dayId,
        openAt: startsAt + (item.type === 'LIVE_REMINDER' ? MEETING_OPENING_TIME : OPENING_TIME),
      }
    })
    contents.push(...dayContents)
    return { id: dayId, number, startsAt, subjectId, contents: dayContents }
  })
  return { activity, days, contents }
}

export const getStudyPeriods = defineTable((db) =>
  getPracticeRecords(db)
    .activities.filter(({ deliveryMode }) => deliveryMode === 'ZARVIC')
    .map((activity) => createPeriod(db, activity)),
)

export const findPeriod = (db: Database, id: number | string | undefined) =>
  getStudyPeriods(db).find(({ activity }) => activity.id === Number(id))

/** A content item can be opened from midnight on, not only from the time `openAt` that the app shows. */
export const isOpen = (db: Database, { openAt }: Content) => startOfDay(openAt) <= db.now()
