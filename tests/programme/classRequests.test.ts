/** How the class programme checks its requests and the server's responses. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getMessageToShow } from '@/apis/http'
import { getZarvicLearningOverview } from '@/apis/programme'
import { describeLoadError } from '@/composables'
import { getZarvicClass, getZarvicStudent, getZarvicStudentProfile } from '@/features/programme/classServices'
import { getZarvicStudentRecord, setZarvicTrainingSharing } from '@/features/programme/recordServices'
import { feedback } from '@/platform/feedback'

/**
 * The ids differ from each other, so a check that mixes up the period, the student and the record
 * cannot pass by accident.
 */
const PERIOD_ID = 7
const OWN_STUDENT_ID = 9
const CLASSMATE_STUDENT_ID = 8
const RECORD_ID = 5

/** The server's responses call a period an activity. */
const CLASS_RESPONSE = {
  activityId: PERIOD_ID,
  myStudentId: OWN_STUDENT_ID,
  classId: 1,
  members: [],
}
/**
 * This response is valid when its author opens the record. The tests below make it invalid by
 * changing the author or by requesting something that it doesn't match.
 */
const OWN_REFRAME_ANSWER = {
  activityId: PERIOD_ID,
  recordId: RECORD_ID,
  type: 'REFRAME_ANSWER',
  authorStudentId: OWN_STUDENT_ID,
  myStudentId: OWN_STUDENT_ID,
  sharedWithClass: false,
  answers: [],
}

/**
 * Answers each request with the same `code`, `msg` and `data`, where code 0 means success. The
 * HTTP status is 200 even with an error code, so a rejection can only come from the body. Each
 * call creates a new `Response`, because a body can be read only once.
 */
function mockResponse(data: unknown, { code = 0, msg = '' } = {}) {
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify({ code, msg, data }))),
  )
}

// The toast is kept in a shared object. One left by an earlier test would break the check that a
// request has shown none.
beforeEach(() => {
  feedback.toast = undefined
})

test("the user never sees the codes in the server's messages", async () => {
  mockResponse(null, { code: 1, msg: 'ZV_CONTENT_LOCKED' })
  // The rejection is turned into a value, so that both functions below can be given the same
  // error.
  const error = await getZarvicLearningOverview({}).catch((rejection: unknown) => rejection)
  expect(feedback.toast).toBeUndefined()
  // Since the request has shown nothing, the page shows one of these messages.
  expect(getMessageToShow(error)).toBe('暂时无法完成，请重试')
  expect(describeLoadError(error)).toBe('暂时无法完成，请重试')
})

test('the overview leaves out fields that are null, except for `subjectId`', async () => {
  // Null means that the day has no subject. If the field were missing, the day would belong to the subject that lists
  // it.
  const learningDays = [{ id: 1, subjectId: null }]
  // `toStrictEqual` also fails for a key whose value is undefined, so `periodName` has to be
  // absent from the result.
  mockResponse({ periodName: null, learningDays })
  expect(await getZarvicLearningOverview({})).toStrictEqual({ learningDays })
})

// The limit is that of a signed 32-bit integer: 2 ** 31 is 2147483648, one more than the largest
// value. The calls are wrapped in functions so that they run only after `fetch` has been replaced.
test.each([
  { argument: 'an id that the server cannot store', sendRequest: () => getZarvicClass(2 ** 31) },
  { argument: 'the id 0', sendRequest: () => getZarvicStudent(PERIOD_ID, 0) },
  {
    argument: 'a type without a record page',
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, 'FINAL_EXAM'),
  },
])('no request is sent for $argument', async ({ sendRequest }) => {
  mockResponse({})
  // The services have to return a rejected promise. An error thrown synchronously would leave
  // `sendRequest()` before `expect` could receive it.
  await expect(sendRequest()).rejects.toMatchObject({ msg: 'ZV_REQUEST_INVALID' })
  expect(fetch).not.toHaveBeenCalled()
})

// The responses below all arrive with code 0, so each rejection has to come from a check of the
// data itself.
test.each([
  {
    reason: 'the id of the period is a string',
    response: { ...CLASS_RESPONSE, activityId: String(PERIOD_ID) },
    sendRequest: () => getZarvicClass(PERIOD_ID),
  },
  {
    reason: 'the field `submitted` of a profile is a string',
    response: { activityId: PERIOD_ID, studentId: OWN_STUDENT_ID, submitted: 'true' },
    // The string 'true' is truthy, and so is 'false'. Without a check of the type, both would
    // count as submitted.
    sendRequest: () => getZarvicStudentProfile(PERIOD_ID, OWN_STUDENT_ID),
  },
  {
    reason: 'it contains another record than the requested one',
    response: OWN_REFRAME_ANSWER,
    // Record 6 is requested, but the response contains record 5.
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID + 1, 'REFRAME_ANSWER'),
  },
  {
    reason: 'it contains a reframe answer that a classmate has not shared',
    response: { ...OWN_REFRAME_ANSWER, authorStudentId: CLASSMATE_STUDENT_ID },
    // The request and the response agree on student 8. What makes the response invalid is that the
    // user is student 9 and `sharedWithClass` is false.
    sendRequest: () => getZarvicStudentRecord(PERIOD_ID, CLASSMATE_STUDENT_ID, RECORD_ID, 'REFRAME_ANSWER'),
  },
  {
    reason: 'a reframe answer is still not shared after a request to share it',
    response: OWN_REFRAME_ANSWER,
    // The same data is valid when the user opens the record, as the next test shows. Here it
    // contradicts the request, which asked for `true`.
    sendRequest: () => setZarvicTrainingSharing(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, true),
  },
])('a response is invalid if $reason', async ({ response, sendRequest }) => {
  mockResponse(response)
  await expect(sendRequest()).rejects.toThrow(/RESPONSE_INVALID$/)
})

test('students can open their own reframe answer without sharing it', async () => {
  mockResponse(OWN_REFRAME_ANSWER)
  const record = await getZarvicStudentRecord(PERIOD_ID, OWN_STUDENT_ID, RECORD_ID, 'REFRAME_ANSWER')
  // The response has no `circlePostId`, so this also checks that a missing id becomes null.
  expect(record).toMatchObject({ sharedWithClass: false, circlePostId: null })
})

describe('classes', () => {
  // Sends the changed response through the whole service, so the tests see the class as the pages
  // get it, with defaults filled in and permissions checked.
  async function loadClass(fields: object) {
    mockResponse({ ...CLASS_RESPONSE, ...fields })
    const { model: schoolClass } = await getZarvicClass(PERIOD_ID)
    return schoolClass
  }

  test('a class is named after its number, and its members have empty strings for a missing name and for group 0', async () => {
    // The server sends numbers here: 3 becomes '3班', while group 0 means no group and must not
    // appear as '0'.
    const schoolClass = await loadClass({ className: 3, members: [{ id: OWN_STUDENT_ID, groupName: 0 }] })
    expect(schoolClass).toMatchObject({ className: '3班', members: [{ name: '', groupName: '' }] })
  })

  test('the user has the permissions that the server has sent', async () => {
    const schoolClass = await loadClass({ canManagePersonnel: true, managementUserId: 1, canViewCompletion: true })
    expect(schoolClass).toMatchObject({ canManagePersonnel: true, canViewCompletion: true })
  })
  test('the user cannot manage a class without `managementUserId`, which the page for that needs', async () => {
    const schoolClass = await loadClass({ canManagePersonnel: true })
    expect(schoolClass.canManagePersonnel).toBe(false)
  })
  test('a permission that is not a boolean does not count', async () => {
    // 1 is truthy, so a plain truth test would grant the permission. Only `true` may do so.
    const schoolClass = await loadClass({ canViewCompletion: 1 })
    expect(schoolClass.canViewCompletion).toBe(false)
  })
})

describe('the records of a student', () => {
  // The server allows the details of both records. The exam's `canViewDetail` is nevertheless
  // false in the last test, so the app decides that by the type.
  const EXAM = { id: 1, type: 'FINAL_EXAM', activityId: PERIOD_ID, canViewDetail: true }
  const HOMEWORK = { id: 2, type: 'COURSE', activityId: PERIOD_ID, canViewDetail: true }
  async function loadRecords(...records: object[]) {
    mockResponse({ activityId: PERIOD_ID, studentId: OWN_STUDENT_ID, records })
    const { model: student } = await getZarvicStudent(PERIOD_ID, OWN_STUDENT_ID)
    return student.records
  }

  test('the records of a student do not include those of other periods and of unknown types', async () => {
    // Apart from its id, each unwanted record differs from `HOMEWORK` in one field: it belongs to
    // period 6 instead of 7, or has another type. `toMatchObject` also compares the length of
    // arrays, so a record that slipped through would fail the test.
    const records = await loadRecords(
      HOMEWORK,
      { ...HOMEWORK, id: 3, activityId: PERIOD_ID - 1 },
      { ...HOMEWORK, id: 4, type: 'UNKNOWN' },
    )
    expect(records).toMatchObject([{ id: HOMEWORK.id }])
  })

  test('the records of a student can be opened, except for the paper of an exam', async () => {
    expect(await loadRecords(HOMEWORK, EXAM)).toMatchObject([{ canViewDetail: true }, { canViewDetail: false }])
  })
})
