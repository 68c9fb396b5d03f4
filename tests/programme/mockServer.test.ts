/*
 * Runs the rules of the mock server against an in-memory database, without a browser. Each test
 * gets a new `Database` and a clock that it can move, calls the API as one or more users, and then
 * compares statuses, records, posts and points. Many checks take the points before an action and
 * look at the difference afterwards, so they don't depend on the seeded balance. Some state is
 * read through the API and some directly from the database, which shows that both agree.
 */
import { beforeEach, expect, test } from 'vitest'
import { getVisiblePosts } from '../../server/database/circle/posts'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { orders, payOrder, type Order } from '../../server/database/payment/orders'
import { findStudent } from '../../server/database/practice/activities'
import { studyRecords } from '../../server/database/programme/studyRecords'
import { getPoints } from '../../server/database/programme/ledger'
import { findPeriod } from '../../server/database/programme/periods'
import { createApiClient } from '../support/apiClient'

let db: Database
let time: number
beforeEach(() => {
  db = new Database()
  time = Date.now()
  // The function reads `time` at each call, so a test moves the server's clock by changing the
  // variable. Assigning the number itself would freeze the clock.
  db.now = () => time
})

const activityId = 401
const ME = { activityId, studentId: 401001 }
/**
 * Reads the present balance from the ledger, not through the API. Callers have to keep an earlier
 * result themselves if they want to compare.
 */
const points = (id = ME.studentId) => getPoints(studyRecords(db).ledger, findStudent(db, id)!)
/**
 * Loads the overview again on each call, so the result shows the state after the latest action. It
 * looks through the contents of all days and accepts days without contents. An unknown id gives
 * undefined despite the `!`, and the caller then fails when it reads a field.
 */
async function contentOf(id: number) {
  const { learningDays = [] } = await createApiClient('main', db)('getZarvicLearningOverview', { activityId })
  return learningDays.flatMap((day) => day.contents ?? []).find((one) => one.id === id)!
}

test('the seeds: a class of 46 in the middle of its days, and a licence that the exam would reach', async () => {
  const callApi = createApiClient('main', db)
  const roster = await callApi('zarvicClass', { activityId })
  expect([roster.members.length, roster.canManagePersonnel]).toEqual([46, true])
  // `Promise.all` keeps the order of the ids, so the statuses below can be compared by position.
  const statuses = await Promise.all(
    [40102, 40103, 40111, 40114].map(async (id) => (await contentOf(id)).homeworkStatus),
  )
  expect(statuses).toEqual(['COMMENTED', 'SUBMITTED', 'DRAFT', 'NOT_SUBMITTED'])
  // The points that the student still lacks: the required points minus those in the ledger. The
  // student must be short of the goal, but by ten points at most.
  const missing = -points(402001) + findPeriod(db, 402)!.requiredPoints
  expect(missing > 0 && missing <= 10).toBe(true)
  expect(points(403001)).toBeGreaterThan(findPeriod(db, 403)!.requiredPoints)
})

test.each([
  ['a guest', 'guest', 'getZarvicLearningOverview', { activityId }, 'ZV_AUTH_REQUIRED'],
  ['a stranger', 15, 'getZarvicLearningOverview', { activityId }, 'ZV_PERIOD_ACCESS_DENIED'],
  ['an ordinary run', 0, 'getZarvicLearningOverview', { activityId: 301 }, 'ZV_SCOPE_REQUIRED'],
  ['a student without class', 12, 'zarvicClass', { activityId }, 'ZV_CLASS_NOT_READY'],
  ['a closed content', 0, 'getZarvicTraining', { ...ME, contentId: 40123 }, 'ZV_CONTENT_LOCKED'],
  ['work under another’s name', 1, 'getZarvicTraining', { ...ME, contentId: 40118 }, 'ZV_PERIOD_ACCESS_DENIED'],
  ['a profile to who is no cadre', 1, 'zarvicStudentProfile', ME, 'ZV_PROFILE_DETAIL_FORBIDDEN'],
  ['a student of another period', 0, 'zarvicStudent', { activityId, studentId: 402002 }, 'ZV_STUDENT_NOT_FOUND'],
  ['a second profile', 0, 'saveZarvicProfile', { activityId }, 'ZV_PROFILE_SUBMITTED'],
] as const)('refuses %s', async (_, who, name, fields, msg) => {
  // Only `msg` is compared, because it is the code by which the refusals differ.
  await expect(createApiClient(who, db)(name, fields)).rejects.toMatchObject({ msg })
})

test('paying for a run makes its student', async () => {
  // The order is put into the database directly, with only the fields that this test sets, hence
  // the cast. Paying it is what creates the student, without whom the overview would be refused.
  const order = {
    userId: users(db).all[15].userId,
    kind: 'practicalClass',
    state: 'unpaid',
    details: { activityId: 404 },
  }
  orders(db).push(order as unknown as Order)
  payOrder(db, orders(db).at(-1)!)
  const overview = await createApiClient('newcomer', db)('getZarvicLearningOverview', { activityId: 404 })
  // The new student has no current day yet, and even the first day is still locked.
  expect([overview.currentLearningDayId, overview.learningDays?.[0].status]).toEqual([undefined, 'LOCKED'])
})

test('listening counts the seconds heard: a drag finishes nothing, and what is finished stays so', async () => {
  const callApi = createApiClient('main', db)
  // Moves the clock by `after` seconds before it sends the position. Time passed and position are
  // separate, so a test can claim to be further along than the time allows.
  const report = (playbackState: string, positionSeconds: number, after = 0) => {
    time += after * 1000
    return callApi('recordZarvicMediaProgress', { activityId, playbackState, positionSeconds }, 40115)
  }
  const finish = () =>
    callApi('saveFullStudy', {
      studentId: ME.studentId,
      activiteId: activityId,
      courseId: 2023,
      zarvicContentId: 40115,
    })
  const before = points()
  await report('START', 0)
  // The position jumps to 38 although only 2 seconds have passed, as if the listener had dragged
  // the slider to the end.
  expect((await report('ENDED', 38, 2)).completed).toBe(false)
  await expect(finish()).rejects.toMatchObject({ msg: 'ZV_MEDIA_NOT_COMPLETED' })
  // Setting the status directly must not get round the missing listening time either.
  await expect(
    callApi('updateZarvicContentProgress', { activityId, completionStatus: 'COMPLETED' }, 40115),
  ).rejects.toThrow()

  // Now the position keeps pace with the clock: 20 seconds and then 18 make up the whole 38.
  await report('START', 0)
  await report('PLAYING', 20, 20)
  expect((await report('ENDED', 38, 18)).completed).toBe(true)
  await finish()
  // Saving a second time must succeed without paying again: the difference checked below is 2
  // points for both calls together.
  await finish()
  // A late report of an earlier state must not undo the completion.
  await callApi('updateZarvicContentProgress', { activityId, completionStatus: 'IN_PROGRESS' }, 40115)
  expect([(await contentOf(40115)).completionStatus, points() - before]).toEqual(['COMPLETED', 2])
})

test('homework becomes a row, a record, a post and points; deleting it takes them back', async () => {
  const callApi = createApiClient('main', db)
  const work = { ...ME, zarvicContentId: 40114, courseId: 4010, type: 2, postRight: 1, content: '好'.repeat(100) }
  const before = points()
  // A forbidden word doesn't reject the call. The refusal comes as a message in a normal answer,
  // and the draft then names the word that was found.
  expect((await callApi('saveHomework', { ...work, content: `${work.content}加微信` })).message).not.toBe('')
  expect((await callApi('getHomeworkDraft', work)).sensitiveWord).toEqual(['加微信'])

  await callApi('saveHomework', work)
  expect((await callApi('saveHomework', work)).message).toBe('作业已提交，不能重复提交')
  const [row] = (await callApi('courseHomeworkList', work)).homeworkDetailList!
  // The team leader reads the homework of the main student, so `myStudentId` is the id of the
  // reader, 401002, and not that of the author, 401001.
  const record = await createApiClient('teamLeader', db)('zarvicRecord', {
    ...ME,
    recordId: row.homeworkId,
    recordType: 'COURSE',
  })
  expect([record.body, record.myStudentId, points() - before]).toEqual([`<p>${work.content}</p>`, 401002, 5])
  expect(getVisiblePosts(db).at(-1)).toMatchObject({ postId: record.circlePostId, isUnlisted: false })

  // Deleting the post also withdraws the homework behind it: the status goes back and the 5 points
  // are taken away again.
  await callApi('deleteCirclePost', { postId: record.circlePostId })
  expect([(await contentOf(40114)).homeworkStatus, points()]).toEqual(['NOT_SUBMITTED', before])
})

test('the older reframe form completes itself and stays out of the feeds', async () => {
  // Nothing else is called to complete the content. A post is still created, but it is marked as
  // unlisted.
  await createApiClient('main', db)('saveHomework', {
    ...ME,
    zarvicContentId: 40113,
    courseId: 9252,
    type: 5,
    postRight: 0,
    content: '七步',
  })
  expect([(await contentOf(40113)).completionStatus, getVisiblePosts(db).at(-1)?.isUnlisted]).toEqual([
    'COMPLETED',
    true,
  ])
})

test('a reframe answer is its author’s own until it is shared', async () => {
  const [author, classmate] = [createApiClient('main', db), createApiClient('teamLeader', db)]
  await author('submitZarvicTraining', {
    ...ME,
    contentId: 40118,
    answersJson: '{"otherPossibilities":"累","newExpression":"歇"}',
  })
  // Takes the first record of the student, so this relies on the new answer being at the top of
  // the list.
  const [{ sourceId: recordId }] = (await author('zarvicStudent', ME)).records
  // The same fields serve for reading and for sharing, so the classmate is refused both with
  // exactly the request that later succeeds.
  const asked = { ...ME, recordId, recordType: 'REFRAME_ANSWER', sharedWithClass: true }
  await expect(classmate('zarvicRecord', asked)).rejects.toThrow('ZV_RECORD_FORBIDDEN')
  await expect(classmate('zarvicTrainingShare', asked)).rejects.toThrow('ZV_RECORD_FORBIDDEN')
  await author('zarvicTrainingShare', asked)
  expect((await classmate('zarvicRecord', asked)).answers?.map(({ answer }) => answer)).toEqual(['累', '歇'])
})
