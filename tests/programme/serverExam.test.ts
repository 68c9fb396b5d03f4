/** The final exam on the mock server, and the license that students get by passing it. */

import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { DAY, formatChinaTime } from '../../server/core/time'
import { findStudent } from '../../server/database/practice/activities'
import { POINT_RULES } from '../../server/database/programme/ledger'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { getExamState } from '../../server/programme/exam'
import { QUESTIONS } from '../../server/programme/examQuestions'
import { revokeLicense } from '../../server/programme/licenses'
import { createApiClient } from '../support/apiClient'
import { MAIN_STUDENT_IN_EXAM_PERIOD, MAIN_STUDENT_IN_FINISHED_PERIOD } from './seedData'

/**
 * The tests share these two variables, and the hook below replaces both before each test.
 */
let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  // The client works on the same database object that the tests hold, so a test can change the
  // server's state directly and see the effect in the next API call.
  callApi = createApiClient('main', db)
})

/** Opens a new exam paper, and returns a submission of it with the right answers. */
async function openAndAnswerPaper(submissionId: string) {
  // The answers depend on a paper that the server has opened, so this call has to come first. Its
  // version goes back with the submission.
  const { version, questionContent } = await callApi('openZarvicExam', MAIN_STUDENT_IN_EXAM_PERIOD)
  const questions: Array<{ id: number }> = JSON.parse(questionContent)
  const answers = questions.map((question) => {
    // The paper gives only the ids that are needed here, and the right options come from the
    // server's own question list. An id that isn't in that list would make the destructuring
    // throw, so the test fails early.
    const { correctOptionIds } = QUESTIONS.find(({ id }) => id === question.id)!
    return { id: question.id, userAnswers: correctOptionIds.map((optionId) => ({ id: optionId })) }
  })
  // The `submissionId` comes from the caller, so a test can send one paper twice under the same id
  // or under different ones.
  return {
    ...MAIN_STUDENT_IN_EXAM_PERIOD,
    submissionId,
    paperVersion: version,
    content: JSON.stringify(answers),
  }
}

describe('submissions of the final exam', () => {
  test('a submission is rejected if answers are missing', async () => {
    const submission = await openAndAnswerPaper('first')
    // The paper is opened properly and only the content is replaced, so the empty list of answers
    // is the one thing that is wrong.
    const response = callApi('submitZarvicExam', { ...submission, content: '[]' })
    await expect(response).rejects.toMatchObject({ msg: 'ZV_EXAM_INCOMPLETE' })
  })

  test('a submission gets the same result when it is sent again', async () => {
    const submission = await openAndAnswerPaper('first')
    const result = await callApi('submitZarvicExam', submission)
    expect(result).toMatchObject({ score: 100, passed: true })
    // The second call repeats the same `submissionId`, so it counts as a retry: it has to return
    // an equal result instead of an error.
    expect(await callApi('submitZarvicExam', submission)).toEqual(result)
  })

  test('a submission is rejected if the same paper was submitted before', async () => {
    const submission = await openAndAnswerPaper('first')
    await callApi('submitZarvicExam', submission)
    // Here the paper version is the same but the `submissionId` is new, which makes it a second
    // attempt on a used paper and not a retry.
    const secondResponse = callApi('submitZarvicExam', { ...submission, submissionId: 'second' })
    await expect(secondResponse).rejects.toMatchObject({ msg: 'ZV_EXAM_PAPER_SUBMITTED' })
  })

  test('a submission is rejected if the staff have changed the questions in the meantime', async () => {
    const submission = await openAndAnswerPaper('first')
    // The version has to change after the paper was opened and before it is submitted. The
    // submission then still carries the old version, which no longer matches.
    getExamState(db).questionsVersion++
    await expect(callApi('submitZarvicExam', submission)).rejects.toMatchObject({ msg: 'ZV_EXAM_PAPER_CHANGED' })
  })
})

test('a student gets the license by passing the exam, and points only for the first passed exam', async () => {
  const licenseBefore = await callApi('zarvicLicense', MAIN_STUDENT_IN_EXAM_PERIOD)
  expect(licenseBefore.status).toBe('NOT_ELIGIBLE')
  await callApi('submitZarvicExam', await openAndAnswerPaper('first'))
  // The helper opens another paper before this submission, because the first paper is used up and
  // would be rejected. Both attempts have only right answers, so both pass.
  await callApi('submitZarvicExam', await openAndAnswerPaper('second'))
  const license = await callApi('zarvicLicense', MAIN_STUDENT_IN_EXAM_PERIOD)
  expect(license.status).toBe('ISSUED')
  // Two passed exams add the points of one. If the second pass counted too, the difference would
  // be twice `POINT_RULES.exam.points`.
  expect(license.points).toBe(licenseBefore.points! + POINT_RULES.exam.points)
})

test('a license has no certificate after the staff have revoked it', async () => {
  await callApi('submitZarvicExam', await openAndAnswerPaper('first'))
  // Passing comes first, so that there is a license to revoke. The staff's action has no API call
  // here and is applied to the shared database.
  revokeLicense(db, findStudent(db, MAIN_STUDENT_IN_EXAM_PERIOD.studentId)!)
  const license = await callApi('zarvicLicense', MAIN_STUDENT_IN_EXAM_PERIOD)
  expect(license.status).toBe('REVOKED_BY_ADMIN')
  expect(license.certificate).toBeUndefined()
})

test('a license that was earned after the end of the period has the date of the passed exam', async () => {
  const { examAttempts } = getStudyRecords(db)
  const passedAttempt = examAttempts.find(({ student }) => student.id === MAIN_STUDENT_IN_FINISHED_PERIOD.studentId)!
  const passedAt = db.now() - DAY // The period had already ended by then.
  // This changes the stored attempt itself, not a copy, so the server sees the new date.
  passedAttempt.submittedAt = passedAt
  // The student has failed an earlier attempt, whose date must not appear on the license.
  const failedAttempt = { ...passedAttempt, score: 0, submittedAt: passedAt - DAY }
  // The failed attempt goes to the front of the list. With a pass one day ago and a failure two
  // days ago, code that took the student's first attempt without looking at the score would return
  // the date from two days ago.
  examAttempts.unshift(failedAttempt)
  const { certificate } = await callApi('zarvicLicense', MAIN_STUDENT_IN_FINISHED_PERIOD)
  expect(certificate?.issuedAt).toBe(formatChinaTime(passedAt))
})
