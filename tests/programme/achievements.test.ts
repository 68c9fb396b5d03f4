/*
 * Checks the mock server's rules for the exam, the license, points, fish and the rights of cadres
 * by calling its API without a browser. Every test gets a fresh `db`, and clients made with it
 * share its state, so one user's action shows in what another reads. Exam tests first open a paper
 * through `filledPaper` and then submit it, since a submission must name the version of the paper
 * that was opened.
 */
import { beforeEach, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { findStudent } from '../../server/database/practice/activities'
import { studyRecords } from '../../server/database/programme/studyRecords'
import { examState } from '../../server/programme/exam'
import { revokeLicense } from '../../server/programme/licenses'
import { QUESTIONS } from '../../server/programme/examQuestions'
import { createApiClient } from '../support/apiClient'

let db: Database
// `void` makes the hook return nothing. Vitest would treat a returned function as a cleanup step.
beforeEach(() => void (db = new Database()))

const EXAM = { activityId: 402, studentId: 402001 }
/**
 * Opens a new paper on each call and answers it correctly, without submitting it. The caller
 * chooses `submissionId`, which lets a test send the same paper twice under one id or under two.
 */
async function filledPaper(submissionId: string) {
  const { version, questionContent } = await createApiClient('main', db)('openZarvicExam', EXAM)
  const rows = (JSON.parse(questionContent) as Array<{ id: number }>).map(({ id }) => ({
    id,
    userAnswers: QUESTIONS[id - 1].correctOptionIds.map((one) => ({ id: one })),
  }))
  return { ...EXAM, submissionId, paperVersion: version, content: JSON.stringify(rows) }
}

test('a submission counts once, the award is given once, and the licence follows', async () => {
  const callApi = createApiClient('main', db)
  const before = await callApi('zarvicLicense', EXAM)
  const first = await filledPaper('a')
  await expect(callApi('submitZarvicExam', { ...first, content: '[]' })).rejects.toMatchObject({
    msg: 'ZV_EXAM_INCOMPLETE',
  })
  const result = await callApi('submitZarvicExam', first)
  expect(result).toMatchObject({ score: 100, passed: true })
  // Repeating a submission with the same id returns the first result again, so a client can safely
  // retry. The same paper under the new id `b` is refused.
  expect(await callApi('submitZarvicExam', first)).toEqual(result)
  await expect(callApi('submitZarvicExam', { ...first, submissionId: 'b' })).rejects.toMatchObject({
    msg: 'ZV_EXAM_PAPER_SUBMITTED',
  })
  await callApi('submitZarvicExam', await filledPaper('c'))
  // Two papers have been passed by now, `a` and `c`, yet the points have grown by 10 and not by
  // 20.
  expect(await callApi('zarvicLicense', EXAM)).toMatchObject({ status: 'ISSUED', points: before.points! + 10 })

  const outdated = await filledPaper('d')
  // The paper must be opened before the version goes up. Opened afterwards, it would carry the new
  // version and be accepted.
  examState(db).questionsVersion++
  await expect(callApi('submitZarvicExam', outdated)).rejects.toMatchObject({ msg: 'ZV_EXAM_PAPER_CHANGED' })
  revokeLicense(db, findStudent(db, EXAM.studentId)!)
  expect(await callApi('zarvicLicense', EXAM)).toMatchObject({ status: 'REVOKED_BY_ADMIN', certificate: undefined })
})

test.each([
  [0, 403, 'ISSUED'],
  [0, 401, 'NOT_ELIGIBLE'],
  [4, 403, 'PENDING'],
  [5, 403, 'REVOKED_BY_ADMIN'],
])('member %i in period %i: %s', async (member, activityId, status) => {
  expect((await createApiClient(member, db)('zarvicLicense', { activityId })).status).toBe(status)
})

test('fish are limited, and featuring gives points only while the mark stays', async () => {
  const callApi = createApiClient('main', db)
  // The homework must start without a feature mark and without fish, or the limit and the sums
  // below would not hold.
  const homework = studyRecords(db).homework.find(
    ({ student, post, fishGifts }) => student.id === 401002 && !post.isFeatured && !fishGifts.length,
  )!
  const points = async () => (await createApiClient('teamLeader', db)('zarvicPoints', { activityId: 401 })).points
  const before = await points()
  const gift = { activityId: 401, typeId: homework.id, fishCount: 3 }
  // The gift is refused because this homework belongs to `teamLeader`, whose points are the ones
  // being measured.
  await expect(createApiClient('teamLeader', db)('sendFish', gift)).rejects.toMatchObject({ msg: '不可以给自己送鱼哦' })
  await callApi('sendFish', gift)
  await expect(callApi('sendFish', { ...gift, fishCount: 1 })).rejects.toMatchObject({ msg: '已达到赠送上限' })
  await callApi('postChoicenessOperate', { postId: homework.post.postId, type: 1 })
  // The author gets 1 point for each of the 3 fish and 5 for the feature mark. Type 2 removes the
  // mark, which takes back the 5 and leaves the 3.
  expect(await points()).toBe(before + 3 + 5)
  await callApi('postChoicenessOperate', { postId: homework.post.postId, type: 2 })
  expect(await points()).toBe(before + 3)
})

test('a student without an office gets none of the cadres’ tools', async () => {
  const callApi = createApiClient('teamLeader', db)
  await expect(callApi('zarvicCompletion', { activityId: 401 })).rejects.toMatchObject({
    msg: 'ZV_COMPLETION_FORBIDDEN',
  })
  await expect(callApi('zarvicHandbook', { activityId: 401 })).rejects.toMatchObject({ msg: 'ZV_HANDBOOK_FORBIDDEN' })
  await expect(callApi('getupdateStud', { roleId: 1, studentId: 401002 })).rejects.toMatchObject({
    msg: '暂无本班人员管理权限',
  })
})

test('every day that is over has its star, and today none yet', () => {
  // Ids below 402000 leave out the students of later periods. The set drops repeated days but
  // keeps the order of the ledger, so the days must also appear there from 1 to 7.
  const stars = studyRecords(db).ledger.filter(({ type, studentId }) => type === 'dailyChampion' && studentId < 402_000)
  expect([...new Set(stars.map(({ description }) => description))]).toEqual(
    [1, 2, 3, 4, 5, 6, 7].map((day) => `第${day}学习日`),
  )
})
