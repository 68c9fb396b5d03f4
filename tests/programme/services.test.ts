/*
 * Checks how the app's services for the class programme treat what goes to the server and what
 * comes back. A stub replaces `fetch` and gives every request the same prepared answer, so a test
 * sets the answer first and calls the service afterwards. The tests expect bad arguments to be
 * refused before a request, contradictory answers to be rejected, and doubtful details to be
 * replaced by harmless defaults.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getUnshownMessage } from '@/apis/http'
import { getZarvicLearningOverview } from '@/apis/practice'
import { getZarvicClass, getZarvicStudent, getZarvicStudentProfile } from '@/features/programme/classServices'
import { getZarvicStudentRecord, setZarvicTrainingSharing } from '@/features/programme/recordServices'
import { describeLoadError } from '@/composables'
import { feedback } from '@/platform/feedback'

/**
 * A failure is told by a `code` other than 0 in the body, while the HTTP status stays 200. Each
 * request gets a new `Response`, because a body can be read only once.
 */
const answer = (data: unknown, code = 0, msg = '') =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify({ code, msg, data }))),
  )
beforeEach(() => {
  // The toast is shared by the whole module, so one left by an earlier test would spoil the check
  // for undefined.
  feedback.toast = undefined
})

test('a code is never shown, however the failure is told', async () => {
  answer(null, 1, 'ZV_CONTENT_LOCKED')
  // The catch turns the rejection into a value, so the same error can be passed to both functions
  // that describe it.
  const failure = await getZarvicLearningOverview({}).catch((error: unknown) => error)
  expect([feedback.toast, getUnshownMessage(failure), describeLoadError(failure)]).toEqual([
    undefined,
    '暂时无法完成，请重试',
    '暂时无法完成，请重试',
  ])
})

test('a day without subject keeps saying so', async () => {
  answer({ periodName: null, learningDays: [{ id: 1, subjectId: null }] })
  // The two nulls are treated differently: `periodName` disappears, while `subjectId` stays null.
  // The strict comparison matters, as a looser one would accept a `periodName` that is present but
  // undefined.
  expect(await getZarvicLearningOverview({})).toStrictEqual({ learningDays: [{ id: 1, subjectId: null }] })
})

describe('the class’s services', () => {
  test('send nothing with a bad argument', async () => {
    answer({})
    // Each call has one bad argument: a period id just above the largest signed 32-bit integer, a
    // student id of 0, and a record type that can't be opened this way.
    const calls = [getZarvicClass(2 ** 31), getZarvicStudent(7, 0), getZarvicStudentRecord(7, 9, 5, 'FINAL_EXAM')]
    for (const call of calls) await expect(call).rejects.toMatchObject({ msg: 'ZV_REQUEST_INVALID' })
    expect(fetch).not.toHaveBeenCalled()
  })

  // This answer is consistent in itself: student 9 is both author and viewer, so the answer may be
  // unshared. The rows below contradict it in one point each, such as asking for record 6 when
  // this is record 5.
  const reframe = {
    activityId: 7,
    recordId: 5,
    type: 'REFRAME_ANSWER',
    authorStudentId: 9,
    myStudentId: 9,
    sharedWithClass: false,
    answers: [],
  }
  // The calls are wrapped in functions, because they may start only after the test has prepared
  // the answer.
  test.each([
    ['the period as a text', { activityId: '7', myStudentId: 1, classId: 1, members: [] }, () => getZarvicClass(7)],
    [
      'a profile that isn’t submitted',
      { activityId: 7, studentId: 9, submitted: 'true' },
      () => getZarvicStudentProfile(7, 9),
    ],
    ['another record', reframe, () => getZarvicStudentRecord(7, 9, 6, 'REFRAME_ANSWER')],
    [
      'a classmate’s unshared answer',
      { ...reframe, myStudentId: 8 },
      () => getZarvicStudentRecord(7, 9, 5, 'REFRAME_ANSWER'),
    ],
    ['a switch that didn’t move', reframe, () => setZarvicTrainingSharing(7, 9, 5, true)],
  ])('don’t let through %s', async (_, data, call) => {
    answer(data)
    await expect(call()).rejects.toThrow(/RESPONSE_INVALID$/)
  })

  test('give the author the unshared answer, and no right that the server hasn’t spelled out', async () => {
    answer(reframe)
    expect(await getZarvicStudentRecord(7, 9, 5, 'REFRAME_ANSWER')).toMatchObject({
      sharedWithClass: false,
      circlePostId: null,
    })

    answer({
      activityId: 7,
      myStudentId: 9,
      classId: 1,
      className: 3,
      canManagePersonnel: true,
      canViewCompletion: 1,
      members: [{ id: 9, groupName: 0 }],
    })
    // The number 3 becomes a class name, and missing or wrong texts become empty. The value 1
    // doesn't count as true, and even a plain true isn't enough for `canManagePersonnel` in this
    // answer.
    expect((await getZarvicClass(7)).model).toMatchObject({
      className: '3班',
      canManagePersonnel: false,
      canViewCompletion: false,
      members: [{ name: '', groupName: '' }],
    })

    const row = { activityId: 7, canViewDetail: true }
    const records = [
      { ...row, id: 1, type: 'FINAL_EXAM' },
      { ...row, id: 2, type: 'MEETING' },
      { ...row, id: 3, type: 'COURSE', activityId: 6 },
    ]
    answer({ activityId: 7, studentId: 9, records })
    // Of the three records only the first is left: the MEETING and the one from period 6 are
    // dropped. The exam stays in the list, but its details can't be opened although the server
    // said so.
    expect((await getZarvicStudent(7, 9)).model.records).toMatchObject([{ id: 1, canViewDetail: false }])
  })
})
