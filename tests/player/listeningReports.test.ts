import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { closePlayer, playItem, playRecording } from '@/store/player'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { setCurrentCampaign, storeTaskCodes } from '@/services/campaign'
import { startSession } from '@/store/session'
import {
  createCourseRequest,
  createItemResponse,
  getRecordingId,
  openPlayerPageBeforeEach,
  phone,
  playUntil,
  server,
  takeReports,
  type Report,
} from './simulatedPlayer'

/** What the app tells the server about an item that the user listens to. */

openPlayerPageBeforeEach()

const ITEM_ID = 1
const OTHER_ITEM_ID = 2
/** The server counts listening from 60 seconds on. */
const LISTENED_SECONDS = 75
const STUDENT_ID = 7
const ACTIVITY_ID = 3

const playOf = (type: string): Report => ({ endpoint: 'addPlayCounts', pkId: ITEM_ID, type })
const PLAY_OF_RECORDING = { endpoint: 'addPlayCounts', pkId: getRecordingId(ITEM_ID), type: 'audio' }
const completionOf = (type: string): Report => ({ endpoint: 'completeLesson', pkId: ITEM_ID, type })
const LISTENING_TIME = { endpoint: 'studyDuration', duration: LISTENED_SECONDS }
const classTime = (fullStudy: 0 | 1): Report => ({
  endpoint: 'saveStudyTime',
  studentId: STUDENT_ID,
  activiteId: ACTIVITY_ID,
  courseId: ITEM_ID,
  studyTime: LISTENED_SECONDS,
  fullStudy,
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
    atStart: [playOf('course'), PLAY_OF_RECORDING],
    whenStopped: [LISTENING_TIME],
    atEnd: [completionOf('course'), LISTENING_TIME],
  },
  {
    title: 'an audio lesson',
    type: ITEM_TYPE.AUDIO,
    atStart: [PLAY_OF_RECORDING],
    whenStopped: [LISTENING_TIME],
    atEnd: [completionOf('audio'), LISTENING_TIME],
  },
  {
    title: 'a class lesson',
    type: ITEM_TYPE.CLASS_LESSON,
    atStart: [playOf('course'), PLAY_OF_RECORDING],
    whenStopped: [classTime(0)],
    atEnd: [completionOf('course'), classTime(1)],
  },
  {
    title: 'a course that belongs to a learning day',
    type: ITEM_TYPE.SCHEDULED_COURSE,
    atStart: [playOf('course'), PLAY_OF_RECORDING],
    whenStopped: [classTime(0)],
    atEnd: [completionOf('course'), classTime(1)],
  },
  { title: 'a lecture story', type: ITEM_TYPE.LECTURE_STORY, atStart: [], whenStopped: [LISTENING_TIME], atEnd: [] },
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
    atStart: [playOf('team')],
    whenStopped: [LISTENING_TIME],
    atEnd: [completionOf('course'), LISTENING_TIME],
  },
  { title: 'a class review', type: ITEM_TYPE.CLASS_REVIEW, atStart: [], whenStopped: [], atEnd: [] },
])('$title', ({ type, atStart, whenStopped, atEnd }) => {
  beforeEach(async () => {
    currentStudentId.set(STUDENT_ID)
    currentActivityId.set(ACTIVITY_ID)
    server.getItem = (fields) => createItemResponse(fields, { columnId: '' })
    await playItem({ type, id: ITEM_ID })
  })

  test('is reported when it starts', () => {
    expect(takeReports()).toEqual(atStart)
  })

  test('is reported once when another item replaces it', async () => {
    playUntil(LISTENED_SECONDS, LISTENED_SECONDS)
    takeReports()
    await playItem({ type, id: OTHER_ITEM_ID }, { start: false })
    expect(takeReports()).toEqual(whenStopped)
    closePlayer()
    expect(takeReports()).toEqual([])
  })

  test('is reported once when the player is closed twice', () => {
    playUntil(LISTENED_SECONDS, LISTENED_SECONDS)
    takeReports()
    closePlayer()
    closePlayer()
    expect(takeReports()).toEqual(whenStopped)
  })

  test('is reported once at its end', () => {
    playUntil(LISTENED_SECONDS, LISTENED_SECONDS)
    takeReports()
    phone.send({ type: 'ended' })
    expect(takeReports()).toEqual(atEnd)
    closePlayer()
    expect(takeReports()).toEqual([])
  })
})

describe('the study record of a course that lasts 300 seconds', () => {
  async function listenToCourse(seconds: number) {
    await playItem(createCourseRequest(ITEM_ID))
    playUntil(seconds)
    closePlayer()
    return takeReports().find(({ endpoint }) => endpoint === 'completeCourse')
  }

  test('is missing if the user has listened for less than a minute', async () => {
    expect(await listenToCourse(59)).toBeUndefined()
  })

  test.each([
    { stoppedAt: 297.9, studyTime: 297, fullStudy: 0 },
    { stoppedAt: 299.4, studyTime: 299, fullStudy: 1 },
  ])('has "fullStudy" $fullStudy if the user stops at $stoppedAt seconds', async ({ stoppedAt, ...expected }) => {
    expect(await listenToCourse(stoppedAt)).toMatchObject({ columnId: 5, courseId: ITEM_ID, type: 1, ...expected })
  })
})

test('a class lesson that has played to its end reports its content type and fulfills the campaign task', () => {
  const CAMPAIGN_ID = 8
  const COURSE_TASK = 3
  const CONTENT_TYPE = 2
  startSession({ token: 't', userinfo: { userId: 1 } })
  setCurrentCampaign(String(CAMPAIGN_ID))
  storeTaskCodes()
  playRecording({ type: ITEM_TYPE.CLASS_LESSON, id: ITEM_ID, src: '/media/1', practicalApiType: CONTENT_TYPE })
  playUntil(LISTENED_SECONDS, LISTENED_SECONDS)
  takeReports()

  phone.send({ type: 'ended' })
  expect(takeReports()).toEqual([
    { endpoint: 'fulfilTask', activityId: CAMPAIGN_ID, taskType: COURSE_TASK },
    completionOf('course'),
    { ...classTime(1), studentId: 0, activiteId: 0, type: CONTENT_TYPE },
  ])
})
