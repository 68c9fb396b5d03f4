import type { ContentType, ResourceType } from '@/apis/records/programme'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { meetings, questionnaire, getScene } from './exercises'
import { defineTable, type Database } from '../../core/database'
import { pieces } from '../lessons/content'
import { practiceRecords, type Activity } from '../practice/runs'

/**
 * The schedule of the programme. All periods have the same fifteen days. The ids of their contents and days begin with
 * the id of the period: 40101 is the first content of period 401, and 40151 its first day.
 */

export interface Content {
  id: number
  type: ContentType
  resourceType: ResourceType
  resourceId: number
  title: string
  /** Whether the content has homework. */
  homework: boolean
  /** Older endpoints call this `scheduleId`. */
  dayId: number
  openAt: number
}

export interface Day {
  id: number
  number: number
  /** Midnight at the beginning of the day. */
  starts: number
  subjectId: number | null
  contents: Content[]
}

export interface Period {
  run: Activity
  days: Day[]
  contents: Content[]
  /** The number of points that a student needs for the licence. */
  threshold: number
}

export const subjects = [
  { id: 1, name: '科目一', growthDescription: '看见情绪' },
  { id: 2, name: '科目二', growthDescription: '好好说话' },
  { id: 3, name: '科目三', growthDescription: '把方法带回真实的家庭生活' },
]

type Item = Pick<Content, 'type' | 'resourceType' | 'resourceId' | 'title' | 'homework'>
const item = (type: ContentType, resourceType: ResourceType, resourceId: number, title: string, homework = false) => ({
  type,
  resourceType,
  resourceId,
  title,
  homework,
})

/** Finds the content of the catalogue that a lesson consists of. */
export const findLesson = (id: number | string | undefined) => pieces.find((piece) => piece.id === Number(id))

const HOMEWORK = true
const lesson = (type: ResourceType, id: number, homework = false) =>
  item('COURSE', type, id, findLesson(id)!.title, homework)
const meeting = (id: number, homework = false) => item('LIVE_REMINDER', 'MEETING', id, meetings[id].title, homework)
const scene = (id: number) => item('REFRAME_TRAINING', 'REFRAME_SCENE', id, getScene(id).title)
const survey = item('SURVEY', 'QUESTIONNAIRE', 9302, questionnaire.title)

const SYLLABUS: Array<[subjectId: number | null, ...Item[]]> = [
  [null, item('INTAKE_QUESTIONNAIRE', 'QUESTIONNAIRE', 9301, '入学信息卡'), meeting(9101, HOMEWORK)],
  [1, lesson('COURSE', 2021, HOMEWORK), scene(9201)],
  [1, lesson('AUDIO', 3003), lesson('IMG_TEXT', 4002)],
  [1, lesson('COURSE', 2025, HOMEWORK)],
  [1, lesson('AUDIO', 3024), item('REFRAME_TRAINING', 'REFRAME_TRAINING', 9251, '写一次自己的转念')],
  [2, lesson('COURSE', 2022, HOMEWORK)],
  [
    2,
    lesson('IMG_TEXT', 2064, HOMEWORK),
    lesson('AUDIO', 3013),
    item('REFRAME_TRAINING', 'REFRAME_TRAINING', 9252, '七步转念练习'),
  ],
  [
    2,
    lesson('IMG_TEXT', 4010, HOMEWORK),
    lesson('COURSE', 2023),
    lesson('VIDEO', 6006),
    meeting(9102, HOMEWORK),
    scene(9202),
    survey,
  ],
  [2, lesson('COURSE', 2024, HOMEWORK)],
  [2, lesson('AUDIO', 3019)],
  [3, lesson('IMG_TEXT', 4007, HOMEWORK), scene(9203)],
  [3, lesson('VIDEO', 6005, HOMEWORK)],
  [3, lesson('COURSE', 2065, HOMEWORK)],
  [3, lesson('AUDIO', 3007)],
  [null, meeting(9103), item('FINAL_EXAM', 'ZARVIC_EXAM', 9401, '结业考试'), survey],
]

const LICENCE_THRESHOLD = 120
/** Periods that are older than this have their exam in the older exam system. */
const MAX_AGE_OF_NEW_EXAM = 90 * DAY

function createPeriod(db: Database, run: Activity): Period {
  const hasOlderExam = db.now() - run.startsAt > MAX_AGE_OF_NEW_EXAM
  let lastContentId = run.id * 100
  const days = SYLLABUS.map(([subjectId, ...items], i): Day => {
    const id = run.id * 100 + 51 + i
    const starts = run.startsAt + i * DAY
    const contents = items.map((contentItem: Item) => ({
      ...contentItem,
      id: ++lastContentId,
      dayId: id,
      resourceType: contentItem.type === 'FINAL_EXAM' && hasOlderExam ? 'EXAM' : contentItem.resourceType,
      openAt: starts + (contentItem.type === 'LIVE_REMINDER' ? 19.5 : 6) * HOUR,
    }))
    return { id, number: i + 1, starts, subjectId, contents }
  })
  return { run, days, contents: days.flatMap((day) => day.contents), threshold: LICENCE_THRESHOLD }
}

export const periods = defineTable((db) =>
  practiceRecords(db)
    .activities.filter(({ deliveryMode }) => deliveryMode === 'ZARVIC')
    .map((run) => createPeriod(db, run)),
)

export const findPeriod = (db: Database, id: number | string | undefined) =>
  periods(db).find(({ run }) => run.id === Number(id))

/** Contents open at midnight before their time. */
export const isOpen = (db: Database, { openAt }: Content) => startOfDay(openAt) <= db.now()
