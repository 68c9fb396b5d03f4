import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getUnshownMessage } from '@/apis/http'
import { getZarvicLearningOverview } from '@/apis/programme'
import { describeLoadError } from '@/composables'
import { getZarvicClass, getZarvicStudent, getZarvicStudentProfile } from '@/features/programme/classServices'
import { getZarvicStudentRecord, setZarvicTrainingSharing } from '@/features/programme/recordServices'
import { feedback } from '@/platform/feedback'

/** How the class programme checks the server's responses. */

const PERIOD_ID = 7
const OWN_STUDENT_ID = 9
const CLASSMATE_STUDENT_ID = 8
const RECORD_ID = 5

const OWN_REFRAME_ANSWER = {
  activityId: PERIOD_ID,
  recordId: RECORD_ID,
  type: 'REFRAME_ANSWER',
  authorStudentId: OWN_STUDENT_ID,
  myStudentId: OWN_STUDENT_ID,
  sharedWithClass: false,
  answers: [],
}

function mockResponse(data: unknown, { code = 0, msg = '' } = {}) {
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify({ code, msg, data }))),
  )
}

beforeEach(() => {
  feedback.toast = undefined
})

test("the user never sees the codes in the server's messages", async () => {
  mockResponse(null, { code: 1, msg: 'ZV_CONTENT_LOCKED' })
  const error = await getZarvicLearningOverview({}).catch((reason: unknown) => reason)
  expect(feedback.toast).toBeUndefined()
  expect(getUnshownMessage(error)).toBe('暂时无法完成，请重试')
  expect(describeLoadError(error)).toBe('暂时无法完成，请重试')
})

test('the overview keeps the value null of `subjectId`, which differs from a missing one', async () => {
  const learningDays = [{ id: 1, subjectId: null }]
  mockResponse({ periodName: null, learningDays })
  expect(await getZarvicLearningOverview({})).toStrictEqual({ learningDays })
})

test.each([
  { argument: 'an id that the server cannot store', sendRequest: () => getZarvicClass(2 ** 31) },
  { argument: 'a missing id', sendRequest: () => getZarvicStudent(PERIOD_ID, 0) },
  {
    argument: 'a type without a record page',
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, 'FINAL_EXAM'),
  },
])('nothing is sent with $argument', async ({ sendRequest }) => {
  mockResponse({})
  await expect(sendRequest()).rejects.toMatchObject({ msg: 'ZV_REQUEST_INVALID' })
  expect(fetch).not.toHaveBeenCalled()
})

test.each([
  {
    reason: 'the id of the period is a string',
    response: { activityId: String(PERIOD_ID), myStudentId: 1, classId: 1, members: [] },
    sendRequest: () => getZarvicClass(PERIOD_ID),
  },
  {
    reason: 'the profile has not been submitted',
    response: { activityId: PERIOD_ID, studentId: OWN_STUDENT_ID, submitted: 'true' },
    sendRequest: () => getZarvicStudentProfile(PERIOD_ID, OWN_STUDENT_ID),
  },
  {
    reason: 'it contains another record',
    response: OWN_REFRAME_ANSWER,
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID + 1, 'REFRAME_ANSWER'),
  },
  {
    reason: 'it contains a reframe answer that a classmate has not shared',
    response: { ...OWN_REFRAME_ANSWER, myStudentId: CLASSMATE_STUDENT_ID },
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, 'REFRAME_ANSWER'),
  },
  {
    reason: 'the reframe answer is still not shared',
    response: OWN_REFRAME_ANSWER,
    sendRequest: () => setZarvicTrainingSharing(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, true),
  },
])('a response is invalid if $reason', async ({ response, sendRequest }) => {
  mockResponse(response)
  await expect(sendRequest()).rejects.toThrow(/RESPONSE_INVALID$/)
})

test('students can open their own reframe answer without sharing it', async () => {
  mockResponse(OWN_REFRAME_ANSWER)
  const record = await getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, 'REFRAME_ANSWER')
  expect(record).toMatchObject({ sharedWithClass: false, circlePostId: null })
})

describe('a class', () => {
  const loadClass = async () => {
    mockResponse({
      activityId: PERIOD_ID,
      myStudentId: OWN_STUDENT_ID,
      classId: 1,
      className: 3,
      canManagePersonnel: true,
      canViewCompletion: 1,
      members: [{ id: OWN_STUDENT_ID, groupName: 0 }],
    })
    return (await getZarvicClass(PERIOD_ID)).model
  }

  test('has a name made of its number, and empty strings for what is missing', async () => {
    expect(await loadClass()).toMatchObject({ className: '3班', members: [{ name: '', groupName: '' }] })
  })
  test('gives a permission only if the response is complete and the value is exactly true', async () => {
    // The response lacks `managementUserId`, without which nobody can manage the class.
    expect(await loadClass()).toMatchObject({ canManagePersonnel: false, canViewCompletion: false })
  })
})

test('a student has only records of this period and of known types, and the paper of an exam cannot be opened', async () => {
  const EXAM_RECORD_ID = 1
  const records = [
    { id: EXAM_RECORD_ID, type: 'FINAL_EXAM', activityId: PERIOD_ID, canViewDetail: true },
    { id: 2, type: 'MEETING', activityId: PERIOD_ID, canViewDetail: true },
    { id: 3, type: 'COURSE', activityId: PERIOD_ID - 1, canViewDetail: true },
  ]
  mockResponse({ activityId: PERIOD_ID, studentId: OWN_STUDENT_ID, records })
  const { model } = await getZarvicStudent(PERIOD_ID, OWN_STUDENT_ID)
  expect(model.records).toMatchObject([{ id: EXAM_RECORD_ID, canViewDetail: false }])
})
