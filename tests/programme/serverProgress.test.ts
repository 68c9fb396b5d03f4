/*
 * Runs a student's work in the class programme through the API of the mock server, then checks the
 * effect on points, statuses, records and posts. Each test gets a new database and a clock that
 * moves only when the test moves it, so that listening time can be simulated without waiting. The
 * API client and the direct database reads share that database, which lets a test act through an
 * endpoint and count points in the ledger. Tests that compare points take the count before they
 * act, because the seed data already contains some.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getUsers } from '../../server/core/users'
import { getVisiblePosts } from '../../server/database/circle/posts'
import { getOrders, payOrder, type Order } from '../../server/database/payment/orders'
import { findStudent } from '../../server/database/practice/activities'
import { getPoints } from '../../server/database/programme/ledger'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import {
  CLASSMATE,
  CLASSMATE_STUDENT_ID,
  CONTENT,
  CURRENT_PERIOD_ID,
  EXAM_STUDENT,
  FINISHED_PERIOD_ID,
  FINISHED_STUDENT_ID,
  MAIN_STUDENT,
  PERIOD_WITH_EXAM_ID,
  UPCOMING_PERIOD_ID,
} from './seedData'

/** How the mock server stores what students do in the class programme. */

const activityId = CURRENT_PERIOD_ID
/** The position of the user `newcomer` in the seed data. */
const NEWCOMER_INDEX = 15
/**
 * These numbers are written out instead of read from the server's rules, so a change of the rules
 * makes the tests fail until the numbers here are changed too.
 */
const POINTS_FOR_LESSON = 2
const POINTS_FOR_HOMEWORK = 5

let db: Database
let now: number
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  now = Date.now()
  // The function reads the variable at each call, so a later change of `now` moves the server's
  // clock. Storing the value itself would freeze it.
  db.now = () => now
  callApi = createApiClient('main', db)
})

/**
 * The count is worked out from the ledger at each call and not kept anywhere, so it can be
 * compared before and after an action. Without an argument it counts for the main user.
 */
const countPoints = (studentId = MAIN_STUDENT.studentId) =>
  getPoints(getStudyRecords(db).ledger, findStudent(db, studentId)!)

/** Returns a content item as the learning overview of the user `main` describes it. */
async function loadContent({ contentId }: { contentId: number }) {
  const { learningDays = [] } = await callApi('getZarvicLearningOverview', { activityId })
  // Days without contents count as empty. If no day has the item, the result is undefined in spite
  // of the `!`, and the test fails when it reads a property.
  return learningDays.flatMap((day) => day.contents ?? []).find(({ id }) => id === contentId)!
}

// The tests in this group change nothing. They check the starting state that other tests and the
// pages rely on.
describe('the seed data', () => {
  test('contains a class of 46, in which the main user can appoint cadres', async () => {
    const schoolClass = await callApi('zarvicClass', { activityId })
    expect(schoolClass.members).toHaveLength(46)
    expect(schoolClass.canManagePersonnel).toBe(true)
  })

  test.each([
    { contentId: CONTENT.meetingOfDay1.contentId, homeworkStatus: 'COMMENTED' },
    { contentId: 40103, homeworkStatus: 'SUBMITTED' },
    { contentId: CONTENT.articleOfDay7.contentId, homeworkStatus: 'DRAFT' },
    { contentId: CONTENT.articleOfDay8.contentId, homeworkStatus: 'NOT_SUBMITTED' },
  ])('contains homework with the status $homeworkStatus', async ({ contentId, homeworkStatus }) => {
    expect((await loadContent({ contentId })).homeworkStatus).toBe(homeworkStatus)
  })

  test('contains a student who gets the license by passing the exam', () => {
    const POINTS_FOR_EXAM = 10
    const requiredPoints = getStudyRecords(db).requiredPoints.get(PERIOD_WITH_EXAM_ID)!
    // The gap must be above 0 and at most 10. With 8 points missing, the exam closes it; with 0
    // the exam wouldn't matter, and with 11 it wouldn't be enough.
    const missingPoints = requiredPoints - countPoints(EXAM_STUDENT.studentId)
    expect(missingPoints).toBeGreaterThan(0)
    expect(missingPoints).toBeLessThanOrEqual(POINTS_FOR_EXAM)
  })

  test('contains a student who has enough points for the license', () => {
    const requiredPoints = getStudyRecords(db).requiredPoints.get(FINISHED_PERIOD_ID)!
    expect(countPoints(FINISHED_STUDENT_ID)).toBeGreaterThan(requiredPoints)
  })
})

test('paying for a period enrolls the user, whose days are locked until it starts', async () => {
  // Only the fields that matter for enrolling are filled in, so the cast goes through `unknown` to
  // get past the type check.
  const order = {
    userId: getUsers(db).all[NEWCOMER_INDEX].userId,
    kind: 'practicalClass',
    state: 'unpaid',
    details: { activityId: UPCOMING_PERIOD_ID },
  } as unknown as Order
  // The order is added to the stored orders before it is paid, as it would be after a real
  // purchase.
  getOrders(db).push(order)
  payOrder(db, order)

  const overview = await createApiClient('newcomer', db)('getZarvicLearningOverview', {
    activityId: UPCOMING_PERIOD_ID,
  })
  // Before the period starts there is no current day, but the days are already listed, and the
  // first one is locked.
  expect(overview.currentLearningDayId).toBeUndefined()
  expect(overview.learningDays?.[0].status).toBe('LOCKED')
})

test('a profile may have spaces around its numbers', async () => {
  const text = '文字'
  const texts = { teacher: text, occupation: text, family: text, firstSession: text, problem: text, expectation: text }
  const profile = await callApi('saveZarvicProfile', {
    activityId: PERIOD_WITH_EXAM_ID,
    name: text,
    ...texts,
    age: ' 35 ',
    repeatCount: '0',
  })
  // The answer `' 35 '` is sent as text and comes back as the number 35, without its spaces.
  expect(profile.age).toBe(35)
})

describe('an audio lesson', () => {
  const { contentId, resourceId } = CONTENT.audioLessonOfDay8
  /** Almost the whole length of the recording, and enough to complete the lesson. */
  const END_POSITION = 38

  /** Reports the position in the recording, in seconds, `afterSeconds` later than the previous report. */
  function reportPlayback(playbackState: string, positionSeconds: number, afterSeconds = 0) {
    // The clock moves before the request is sent, so the server sees the report arrive that many
    // seconds after the previous one. The clock counts milliseconds, hence the factor.
    now += afterSeconds * 1000
    return callApi('recordZarvicMediaProgress', { activityId, playbackState, positionSeconds }, contentId)
  }
  // This reports the lesson as finished and is what gives the points. It fails as long as the
  // server doesn't regard the recording as heard.
  const completeLesson = () =>
    callApi('saveFullStudy', {
      studentId: MAIN_STUDENT.studentId,
      activiteId: activityId,
      courseId: resourceId,
      zarvicContentId: contentId,
    })
  const updateProgress = (completionStatus: string) =>
    callApi('updateZarvicContentProgress', { activityId, completionStatus }, contentId)

  test('cannot be completed by moving the slider to the end', async () => {
    await reportPlayback('START', 0)
    // The position jumps from 0 to 38 while only 2 seconds pass, so the server can't count the
    // whole stretch as heard.
    const progress = await reportPlayback('ENDED', END_POSITION, 2)
    expect(progress.completed).toBe(false)
    await expect(completeLesson()).rejects.toMatchObject({ msg: 'ZV_MEDIA_NOT_COMPLETED' })
    // The newer progress endpoint has to refuse as well, or it would be a way around the check on
    // listening.
    await expect(updateProgress('COMPLETED')).rejects.toThrow()
  })

  test('gives points once the student has listened to it, but not a second time', async () => {
    const pointsBefore = countPoints()
    await reportPlayback('START', 0)
    await reportPlayback('PLAYING', 20, 20)
    // The position and the clock advance together: 20 seconds in the first step and 18 in the
    // second, which makes 38 seconds heard in 38 seconds.
    const progress = await reportPlayback('ENDED', END_POSITION, END_POSITION - 20)
    expect(progress.completed).toBe(true)
    await completeLesson()
    // The second call succeeds too, but adds nothing: the total grows by 2 points, not by 4.
    await completeLesson()
    expect(countPoints()).toBe(pointsBefore + POINTS_FOR_LESSON)
  })

  test('is completed even if the recording had to load in between', async () => {
    await reportPlayback('START', 0)
    // A second START at 20 seconds is what the server gets when playback resumes after loading. It
    // must keep the 20 seconds heard so far, or the last 18 wouldn't be enough.
    await reportPlayback('START', 20, 20)
    const progress = await reportPlayback('ENDED', END_POSITION, END_POSITION - 20)
    expect(progress.completed).toBe(true)
  })

  test('stays completed when the student opens it again', async () => {
    await reportPlayback('START', 0)
    await reportPlayback('ENDED', END_POSITION, END_POSITION)
    await completeLesson()
    // Opening a lesson reports IN_PROGRESS even if it was completed before. The server accepts the
    // report but doesn't let the status go back.
    await updateProgress('IN_PROGRESS')
    expect((await loadContent({ contentId })).completionStatus).toBe('COMPLETED')
  })
})

describe('homework', () => {
  const { contentId, resourceId } = CONTENT.articleOfDay8
  /** The older endpoints have a number for each resource type. */
  const ARTICLE_TYPE = 2
  // The same object also serves as the parameters for the draft and the class list, which need
  // only the fields that identify the lesson.
  const HOMEWORK = {
    ...MAIN_STUDENT,
    zarvicContentId: contentId,
    courseId: resourceId,
    type: ARTICLE_TYPE,
    postRight: 1,
    content: '好'.repeat(100),
  }

  test('with forbidden words becomes a draft that lists these words', async () => {
    const response = await callApi('saveHomework', { ...HOMEWORK, content: `${HOMEWORK.content}加微信` })
    expect(response.message).not.toBe('')
    // Only the words at fault are listed, not the whole text, so the student can see what to
    // change.
    expect((await callApi('getHomeworkDraft', HOMEWORK)).sensitiveWord).toEqual(['加微信'])
  })

  test('can be submitted once', async () => {
    await callApi('saveHomework', HOMEWORK)
    expect((await callApi('saveHomework', HOMEWORK)).message).toBe('作业已提交，不能重复提交')
  })

  test('appears in the list of the class, as a record and as a post, until it is deleted', async () => {
    const pointsBefore = countPoints()
    await callApi('saveHomework', HOMEWORK)
    expect(countPoints()).toBe(pointsBefore + POINTS_FOR_HOMEWORK)

    // The first row is the newest homework, which is the one just submitted.
    const [row] = (await callApi('courseHomeworkList', HOMEWORK)).homeworkDetailList!
    const recordParams = { ...MAIN_STUDENT, recordId: row.homeworkId, recordType: 'COURSE' }
    const record = await createApiClient(CLASSMATE, db)('zarvicRecord', recordParams)
    expect(record.body).toBe(`<p>${HOMEWORK.content}</p>`)
    expect(record.myStudentId).toBe(CLASSMATE_STUDENT_ID)
    // The newest visible post is the last in the list, the opposite of the class list above.
    expect(getVisiblePosts(db).at(-1)).toMatchObject({ postId: record.circlePostId, isUnlisted: false })

    await callApi('deleteCirclePost', { postId: record.circlePostId })
    expect((await loadContent({ contentId })).homeworkStatus).toBe('NOT_SUBMITTED')
    // Deletion has to undo both effects of submitting. The points return to the count from before,
    // so 5 are taken away again.
    expect(countPoints()).toBe(pointsBefore)
  })

  test('from the older reframe form completes the form, and stays out of the feeds', async () => {
    const REFRAME_FORM_TYPE = 5
    await callApi('saveHomework', {
      ...MAIN_STUDENT,
      zarvicContentId: CONTENT.reframeFormOfDay7.contentId,
      courseId: CONTENT.reframeFormOfDay7.resourceId,
      type: REFRAME_FORM_TYPE,
      postRight: 0,
      content: '七步',
    })
    expect((await loadContent(CONTENT.reframeFormOfDay7)).completionStatus).toBe('COMPLETED')
    // With `postRight` 0 the post exists but is unlisted. If there were no post, the optional
    // chaining would give undefined, and the check would still fail.
    expect(getVisiblePosts(db).at(-1)?.isUnlisted).toBe(true)
  })
})

test('classmates can view a reframe answer only after its author has shared it', async () => {
  const callAsClassmate = createApiClient(CLASSMATE, db)
  await callApi('submitZarvicTraining', {
    ...MAIN_STUDENT,
    contentId: CONTENT.reframeSceneOfDay8.contentId,
    answersJson: '{"otherPossibilities":"累","newExpression":"歇"}',
  })
  // The student page lists the newest record first, and its `sourceId` identifies the answer in
  // the two calls below.
  const [{ sourceId: recordId }] = (await callApi('zarvicStudent', MAIN_STUDENT)).records
  const recordParams = { ...MAIN_STUDENT, recordId, recordType: 'REFRAME_ANSWER' }
  const sharingParams = { ...recordParams, sharedWithClass: true }
  await expect(callAsClassmate('zarvicRecord', recordParams)).rejects.toThrow('ZV_RECORD_FORBIDDEN')
  // Sharing is the author's decision, so a classmate can't grant access by sending the same
  // parameters.
  await expect(callAsClassmate('zarvicTrainingShare', sharingParams)).rejects.toThrow('ZV_RECORD_FORBIDDEN')

  await callApi('zarvicTrainingShare', sharingParams)
  // The request is the same one that was refused above. Only the author's sharing in between makes
  // it succeed.
  const record = await callAsClassmate('zarvicRecord', recordParams)
  expect(record.answers?.map(({ answer }) => answer)).toEqual(['累', '歇'])
})
