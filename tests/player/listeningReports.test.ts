/** What the app tells the server about an item that the user listens to. */

import { beforeEach, describe, expect, onTestFinished, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { closePlayer, playItem, playNext, playRecording } from '@/store/player'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { setCurrentCampaign, storeTaskCodes } from '@/services/campaign'
import { endSession, startSession } from '@/store/session'
import { createCourseRequest, openPlayerPageBeforeEach } from './playerPage'
import { playToEnd, playUntil, RECORDING_SECONDS } from './simulatedPhone'
import {
  clearReports,
  COLUMN_ID,
  createItemData,
  getRecordingId,
  server,
  takeReports,
  type Report,
} from './simulatedServer'

openPlayerPageBeforeEach()

const ITEM_ID = 1
const OTHER_ITEM_ID = 2

/** Long enough to be reported. The app doesn't report less than 60 seconds. */
const LISTENED_SECONDS = 75
const STUDENT_ID = 7
const ACTIVITY_ID = 3

const createPlayReport = (type: string): Report => ({ endpoint: 'addPlayCounts', pkId: ITEM_ID, type })
const RECORDING_PLAY_REPORT = { endpoint: 'addPlayCounts', pkId: getRecordingId(ITEM_ID), type: 'audio' }

/**
 * Creates the report that the app sends at the end of an item. Another report, `completeCourse`, says how long a course
 * was studied. It has tests of its own below.
 */
const createCompletionReport = (type: string): Report => ({ endpoint: 'completeLesson', pkId: ITEM_ID, type })
const LISTENING_TIME_REPORT = { endpoint: 'studyDuration', duration: LISTENED_SECONDS }
const createClassTimeReport = ({ isFinished }: { isFinished: boolean }): Report => ({
  endpoint: 'saveStudyTime',
  studentId: STUDENT_ID,
  activiteId: ACTIVITY_ID, // the server's spelling
  courseId: ITEM_ID,
  studyTime: LISTENED_SECONDS,
  fullStudy: isFinished ? 1 : 0,
})

interface ItemReports {
  title: string
  type: number
  atStart: Report[]
  /** When another item replaces this one, or when the user closes the player. */
  whenStopped: Report[]
  atEnd: Report[]
}

describe.each<ItemReports>([
  {
    title: 'a course',
    type: ITEM_TYPE.COURSE,
    atStart: [createPlayReport('course'), RECORDING_PLAY_REPORT],
    whenStopped: [LISTENING_TIME_REPORT],
    atEnd: [createCompletionReport('course'), LISTENING_TIME_REPORT],
  },
  {
    title: 'an audio lesson',
    type: ITEM_TYPE.AUDIO,
    atStart: [RECORDING_PLAY_REPORT],
    whenStopped: [LISTENING_TIME_REPORT],
    atEnd: [createCompletionReport('audio'), LISTENING_TIME_REPORT],
  },
  {
    title: 'a class lesson',
    type: ITEM_TYPE.CLASS_LESSON,
    atStart: [createPlayReport('course'), RECORDING_PLAY_REPORT],
    whenStopped: [createClassTimeReport({ isFinished: false })],
    atEnd: [createCompletionReport('course'), createClassTimeReport({ isFinished: true })],
  },
  {
    title: 'a course that belongs to a learning day',
    type: ITEM_TYPE.SCHEDULED_COURSE,
    atStart: [createPlayReport('course'), RECORDING_PLAY_REPORT],
    whenStopped: [createClassTimeReport({ isFinished: false })],
    atEnd: [createCompletionReport('course'), createClassTimeReport({ isFinished: true })],
  },
  {
    title: 'a lecture story',
    type: ITEM_TYPE.CONTEST_STORY,
    atStart: [],
    whenStopped: [LISTENING_TIME_REPORT],
    atEnd: [], // The server expects no time for the last story of a list.
  },
  {
    title: 'a lesson of a training camp',
    type: ITEM_TYPE.CAMP_LESSON,
    atStart: [{ endpoint: 'addZarvicTrainingStudyLog', courseId: ITEM_ID }],
    whenStopped: [],
    atEnd: [{ endpoint: 'completeCampLesson', courseId: ITEM_ID }],
  },
  {
    title: 'a team course',
    type: ITEM_TYPE.TEAM_COURSE,
    atStart: [createPlayReport('team')],
    whenStopped: [LISTENING_TIME_REPORT],
    atEnd: [createCompletionReport('course'), LISTENING_TIME_REPORT],
  },
  {
    title: 'a class review',
    type: ITEM_TYPE.CLASS_REVIEW_LESSON,
    atStart: [],
    whenStopped: [],
    atEnd: [],
  },
])('$title', ({ title, type, atStart, whenStopped, atEnd }) => {
  beforeEach(async () => {
    currentStudentId.set(STUDENT_ID)
    currentActivityId.set(ACTIVITY_ID)
    // For a course without a column, the app doesn't send `completeCourse`.
    server.getItem = (fields) => createItemData(fields, { columnId: '' })
    await playItem({ type, id: ITEM_ID })
  })

  test(`the app sends the expected reports when ${title} starts`, () => {
    expect(takeReports()).toEqual(atStart)
  })

  test(`the app sends the expected reports once when another item replaces ${title}`, async () => {
    playUntil(LISTENED_SECONDS)
    clearReports()
    await playItem({ type, id: OTHER_ITEM_ID }, { start: false }) // not started, so that it sends no reports itself
    expect(takeReports()).toEqual(whenStopped)
    closePlayer()
    expect(takeReports()).toEqual([])
  })

  test(`the app sends the expected reports once when the player with ${title} is closed twice`, () => {
    playUntil(LISTENED_SECONDS)
    clearReports()
    closePlayer()
    closePlayer()
    expect(takeReports()).toEqual(whenStopped)
  })

  test(`the app sends the expected reports once at the end of ${title}`, () => {
    clearReports()
    playToEnd(LISTENED_SECONDS)
    expect(takeReports()).toEqual(atEnd)
    closePlayer()
    expect(takeReports()).toEqual([])
  })
})

describe(`the study record of a course that lasts ${RECORDING_SECONDS} seconds`, () => {
  async function getStudyRecordAfter(seconds: number) {
    await playItem(createCourseRequest(ITEM_ID))
    playUntil(seconds)
    closePlayer()
    return takeReports().find(({ endpoint }) => endpoint === 'completeCourse')
  }

  test('there is no study record if the user has listened for less than a minute', async () => {
    expect(await getStudyRecordAfter(59)).toBeUndefined()
  })

  // Phones may report the last position up to a second before the end, so the course is finished from second 299 on.
  test.each([
    { stoppedAt: 297.9, studyTime: 297, fullStudy: 0 },
    { stoppedAt: 299.4, studyTime: 299, fullStudy: 1 },
  ])('the study record has "fullStudy" $fullStudy if the user stops at $stoppedAt seconds', async (study) => {
    const { stoppedAt, studyTime, fullStudy } = study
    const AUDIO_REPORT = 1 // the server's code for a report about audio, not video
    const report = await getStudyRecordAfter(stoppedAt)
    expect(report).toMatchObject({ columnId: COLUMN_ID, courseId: ITEM_ID, type: AUDIO_REPORT, studyTime, fullStudy })
  })
})

test('the time counts for the class in which the user chose an item, even if they leave the class right away', async () => {
  currentStudentId.set(STUDENT_ID)
  currentActivityId.set(ACTIVITY_ID)
  server.getItem = (fields) => createItemData(fields, { nextOne: OTHER_ITEM_ID })
  const loading = playItem({ type: ITEM_TYPE.SCHEDULED_COURSE, id: ITEM_ID })
  currentActivityId.remove()
  await loading
  playUntil(LISTENED_SECONDS)
  const timeReport = createClassTimeReport({ isFinished: false })
  clearReports()
  await playNext()
  expect(takeReports()).toContainEqual(timeReport)

  playUntil(LISTENED_SECONDS)
  closePlayer()
  expect(takeReports(), 'the next item belongs to the same class').toEqual([{ ...timeReport, courseId: OTHER_ITEM_ID }])
})

describe('the end of a lesson of the Zarvic programme', () => {
  const LESSON = { type: ITEM_TYPE.CLASS_LESSON, id: ITEM_ID, src: '/media/1' }

  test('the listening time of a finished lesson is reported with the code for its content', () => {
    const CONTENT_CODE = 2
    playRecording({ ...LESSON, studentId: STUDENT_ID, activityId: ACTIVITY_ID, practicalApiType: CONTENT_CODE })
    clearReports()
    playToEnd(LISTENED_SECONDS)
    expect(takeReports()).toEqual([
      createCompletionReport('course'),
      { ...createClassTimeReport({ isFinished: true }), type: CONTENT_CODE },
    ])
  })

  test('the campaign that the user takes part in learns of the finished course', () => {
    const CAMPAIGN_ID = 8
    const COURSE_TASK_CODE = 3 // the server's code for the task to finish a course
    startSession({ token: 't', userinfo: { userId: 1 } }) // guests have no tasks
    onTestFinished(() => endSession('logout'))
    setCurrentCampaign(String(CAMPAIGN_ID))
    storeTaskCodes() // as when the user opens a campaign with tasks
    playRecording(LESSON)
    clearReports()
    playToEnd(LISTENED_SECONDS)
    // The server calls a campaign an activity, like a class.
    const taskReport = { endpoint: 'fulfilTask', activityId: CAMPAIGN_ID, taskType: COURSE_TASK_CODE }
    expect(takeReports()).toContainEqual(taskReport)
  })
})
