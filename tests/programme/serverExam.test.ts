import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { DAY, formatChinaTime } from '../../server/core/time'
import { findStudent } from '../../server/database/practice/activities'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { getExamState } from '../../server/programme/exam'
import { QUESTIONS } from '../../server/programme/examQuestions'
import { revokeLicense } from '../../server/programme/licenses'
import { createApiClient } from '../support/apiClient'
import { CURRENT_PERIOD_ID, EXAM_STUDENT, FINISHED_PERIOD_ID, FINISHED_STUDENT_ID } from './seedData'

/** The final exam on the mock server, and the license that students get by passing it. */

const POINTS_FOR_EXAM = 10
/** The positions of two students in the list of seed users. */
const STUDENT_WITH_PENDING_LICENSE = 4
const STUDENT_WITH_REVOKED_LICENSE = 5

let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('main', db)
})

/** Opens a new paper, and answers all questions correctly. */
async function fillPaper(submissionId: string) {
  const { version, questionContent } = await callApi('openZarvicExam', EXAM_STUDENT)
  const questions: Array<{ id: number }> = JSON.parse(questionContent)
  const answers = questions.map(({ id: questionId }) => {
    const { correctOptionIds } = QUESTIONS.find(({ id }) => id === questionId)!
    return { id: questionId, userAnswers: correctOptionIds.map((id) => ({ id })) }
  })
  return { ...EXAM_STUDENT, submissionId, paperVersion: version, content: JSON.stringify(answers) }
}

describe('the final exam', () => {
  test('is rejected if an answer is missing', async () => {
    const paper = await fillPaper('first')
    const submission = callApi('submitZarvicExam', { ...paper, content: '[]' })
    await expect(submission).rejects.toMatchObject({ msg: 'ZV_EXAM_INCOMPLETE' })
  })

  test('returns the same result when a submission is repeated', async () => {
    const paper = await fillPaper('first')
    const result = await callApi('submitZarvicExam', paper)
    expect(result).toMatchObject({ score: 100, passed: true })
    expect(await callApi('submitZarvicExam', paper)).toEqual(result)
  })

  test('rejects a second submission of the same paper', async () => {
    const paper = await fillPaper('first')
    await callApi('submitZarvicExam', paper)
    const secondSubmission = callApi('submitZarvicExam', { ...paper, submissionId: 'second' })
    await expect(secondSubmission).rejects.toMatchObject({ msg: 'ZV_EXAM_PAPER_SUBMITTED' })
  })

  test('rejects a paper after the questions have changed', async () => {
    const paper = await fillPaper('first')
    getExamState(db).questionsVersion++
    await expect(callApi('submitZarvicExam', paper)).rejects.toMatchObject({ msg: 'ZV_EXAM_PAPER_CHANGED' })
  })
})

describe('the license', () => {
  test('is issued after the exam, which gives points only once', async () => {
    const licenseBefore = await callApi('zarvicLicense', EXAM_STUDENT)
    await callApi('submitZarvicExam', await fillPaper('first'))
    await callApi('submitZarvicExam', await fillPaper('second'))
    const license = await callApi('zarvicLicense', EXAM_STUDENT)
    expect(license.status).toBe('ISSUED')
    expect(license.points).toBe(licenseBefore.points! + POINTS_FOR_EXAM)
  })

  test('has no certificate any more after the staff have revoked it', async () => {
    await callApi('submitZarvicExam', await fillPaper('first'))
    revokeLicense(db, findStudent(db, EXAM_STUDENT.studentId)!)
    const license = await callApi('zarvicLicense', EXAM_STUDENT)
    expect(license.status).toBe('REVOKED_BY_ADMIN')
    expect(license.certificate).toBeUndefined()
  })

  test('is dated to the exam that the student passed after the end of the period, not to a failed one', async () => {
    const { examAttempts } = getStudyRecords(db)
    const passedAttempt = examAttempts.find(({ student }) => student.id === FINISHED_STUDENT_ID)!
    const passedAt = db.now() - DAY
    passedAttempt.submittedAt = passedAt
    examAttempts.unshift({ ...passedAttempt, score: 0, submittedAt: passedAt - DAY })
    const { certificate } = await callApi('zarvicLicense', { activityId: FINISHED_PERIOD_ID })
    expect(certificate?.issuedAt).toBe(formatChinaTime(passedAt))
  })

  test.each([
    { user: 'main', activityId: FINISHED_PERIOD_ID, status: 'ISSUED' },
    { user: 'main', activityId: CURRENT_PERIOD_ID, status: 'NOT_ELIGIBLE' },
    { user: STUDENT_WITH_PENDING_LICENSE, activityId: FINISHED_PERIOD_ID, status: 'PENDING' },
    { user: STUDENT_WITH_REVOKED_LICENSE, activityId: FINISHED_PERIOD_ID, status: 'REVOKED_BY_ADMIN' },
  ] as const)('has the status $status in the seed data', async ({ user, activityId, status }) => {
    const license = await createApiClient(user, db)('zarvicLicense', { activityId })
    expect(license.status).toBe(status)
  })
})
