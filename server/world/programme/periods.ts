/*
 * Turns one fixed timetable into dated periods, one for each run whose delivery mode is `ZARVIC`.
 * Small builders fill the timetable's rows when the module loads; `plan` then gives each run its
 * own contents with ids, days and opening times. Lookups go from a run's id to its period, and
 * `isOpen` tests a content against the world's clock.
 */
import type { ContentType, ResourceType } from '@/apis/records/programme'
import { DAY, HOUR, midnightBefore } from '../../core/time'
import { meetings, questionnaire, sceneOf } from './exercises'
import { slice, type World } from '../../core/world'
import { pieces } from '../lessons/content'
import { runs, type Run } from '../practice/runs'

/** What is taught when. Every period follows the same fifteen days; contents count up from the run's id with 01. */

export interface Content {
  id: number
  type: ContentType
  resourceType: ResourceType
  resourceId: number
  title: string
  homework: boolean
  /** The older endpoints call the day's id its schedule. */
  dayId: number
  /**
   * Half past seven in the evening for live reminders, six in the morning for the rest; `isOpen`
   * goes by the midnight before.
   */
  openAt: number
}

export interface Day {
  id: number
  number: number
  /** Midnight before it. */
  starts: number
  subjectId: number | null
  contents: Content[]
}

export interface Period {
  run: Run
  days: Day[]
  contents: Content[]
  /** The points that the licence asks for. */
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

/** The catalogue's piece behind a lesson. */
export const pieceWith = (id: number | string | undefined) => pieces.find((piece) => piece.id === Number(id))

const HOMEWORK = true
/**
 * The title is read as the module loads, so an id that `pieces` lacks throws at once, before a
 * period is planned.
 */
const lesson = (type: ResourceType, id: number, homework = false) =>
  item('COURSE', type, id, pieceWith(id)!.title, homework)
const meeting = (id: number, homework = false) => item('LIVE_REMINDER', 'MEETING', id, meetings[id].title, homework)
const scene = (id: number) => item('REFRAME_TRAINING', 'REFRAME_SCENE', id, sceneOf(id).title)
const survey = item('SURVEY', 'QUESTIONNAIRE', 9302, questionnaire.title)

/**
 * A row's place is its day. Contents are numbered straight through the rows, so adding or moving
 * an item shifts the ids after it, and points and progress are keyed by those ids. The 29 items
 * here must not grow past 50, because the days' ids begin at 51.
 */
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

const THRESHOLD = 120
/** Periods that began longer ago than this hold their exam in the older exam system. */
const NEW_EXAM_SINCE = 90 * DAY

/**
 * Run 7 would get contents 701 to 729 and days 751 to 765. Each item is spread into a new object,
 * so the one `survey` becomes separate contents on days 8 and 15.
 */
function plan(world: World, run: Run): Period {
  const olderExam = world.now() - run.starts > NEW_EXAM_SINCE
  let lastContent = run.id * 100
  const days = SYLLABUS.map(([subjectId, ...items], i): Day => {
    const id = run.id * 100 + 51 + i
    const starts = run.starts + i * DAY
    const contents = items.map((one: Item) => ({
      ...one,
      id: ++lastContent,
      dayId: id,
      resourceType: one.type === 'FINAL_EXAM' && olderExam ? 'EXAM' : one.resourceType,
      openAt: starts + (one.type === 'LIVE_REMINDER' ? 19.5 : 6) * HOUR,
    }))
    return { id, number: i + 1, starts, subjectId, contents }
  })
  // These are the same objects that the days hold. `handedAt` compares contents by identity, so a
  // copy would find nothing handed in.
  return { run, days, contents: days.flatMap((day) => day.contents), threshold: THRESHOLD }
}

export const periods = slice((world) =>
  runs(world)
    .all.filter(({ deliveryMode }) => deliveryMode === 'ZARVIC')
    .map((run) => plan(world, run)),
)

/**
 * Undefined for a run with another delivery mode, just as for an unknown id.
 */
export const periodOf = (world: World, id: number | string | undefined) =>
  periods(world).find(({ run }) => run.id === Number(id))

/** From midnight before its time. */
export const isOpen = (world: World, { openAt }: Content) => midnightBefore(openAt) <= world.now()
