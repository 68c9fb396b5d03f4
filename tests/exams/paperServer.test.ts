/**
 * How the mock server handles the papers of the formal exam. A paper has ten questions, and a user needs six right
 * answers to pass.
 */

import { describe, expect, test } from 'vitest'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getAwardedCertificates } from '../../server/database/circle/certificates'
import { closeFormalExam } from '../../server/database/exams/examState'
import { createApiClient } from '../support/apiClient'
import { payUnpaidExamOrder } from './payUnpaidExamOrder'

const FORMAL_EXAM = { type: EXAM_MODE.FORMAL }

/** This user has registered and paid, but not taken the exam yet. */
const EXAMINEE = 'teamLeader'

/**
 * Each call creates its own database, so no attempt or payment carries over between tests. The
 * returned `db` is the one behind `callApi`, which lets a test change the server's state between
 * two requests.
 */
function setUpExam(user: SeedUserKey = EXAMINEE) {
  const db = new Database()
  const callApi = createApiClient(user, db)
  return {
    db,
    callApi,
    /** Takes the exam with this number of right answers, leaves the other questions empty, and returns the result. */
    async takeExam(rightCount: number) {
      // `reStartExam` requests a new paper. This also works for the first attempt.
      const { titleList: questions } = await callApi('practiceCertExamGetPaper', { ...FORMAL_EXAM, reStartExam: 1 })
      // The server sends the right options as JSON text, hence the parsing. With `rightCount` 5,
      // the questions at index 0 to 4 are answered and those at 5 to 9 get an empty list, which
      // gives a score of 50.
      const submittedAnswers = questions!.map(({ id, answers: rightOptionsJson }, index) => ({
        questionTitleId: id,
        userAnswers: index < rightCount ? JSON.parse(rightOptionsJson!) : [],
      }))
      await callApi('practiceCertSubmitExamPaper', {
        ...FORMAL_EXAM,
        userSubmitExamList: JSON.stringify(submittedAnswers),
      })
      // The score comes from a separate request, which has to follow the submission.
      return callApi('practiceCertUserExamResult', FORMAL_EXAM)
    },
  }
}

test('the formal exam opens when the user has paid for the registration', async () => {
  const { db, callApi } = setUpExam('unpaidExaminee')
  // This has to run before the payment, to show that the payment is what opens the exam.
  expect(await callApi('practiceCertExamGetPaper', FORMAL_EXAM)).toEqual({ state: PAPER_STATE.NOT_OPEN })
  payUnpaidExamOrder(db, 'unpaidExaminee')
  expect(await callApi('practiceCertExamGetPaper', FORMAL_EXAM)).toMatchObject({ state: PAPER_STATE.ISSUED })
})

describe('a user with five right answers', () => {
  test('a user with five right answers fails, and gets a list of the wrong answers', async () => {
    const { takeExam } = setUpExam()
    const result = await takeExam(5)
    expect(result).toMatchObject({ status: false, score: 50 })
    expect(result.userExamQuestionList).toHaveLength(5)
  })

  test('a user who has failed gets no new paper without asking for a retake', async () => {
    const { callApi, takeExam } = setUpExam()
    await takeExam(5)
    // Unlike `takeExam`, this request leaves out `reStartExam`. `toEqual` also makes sure that no
    // questions come along with the state.
    expect(await callApi('practiceCertExamGetPaper', FORMAL_EXAM)).toEqual({ state: PAPER_STATE.FINISHED })
  })

  test('a user who has failed cannot claim the certificate', async () => {
    const { callApi, takeExam } = setUpExam()
    await takeExam(5)
    await expect(callApi('generatePracticeExamDiploma')).rejects.toThrow('通过正式考试后')
  })
})

// Six is the lowest number that passes. The score of 60 belongs to the second attempt alone, so
// the earlier 50 has no effect on it.
test('a user with six right answers on the second attempt passes', async () => {
  const { takeExam } = setUpExam()
  await takeExam(5)
  expect(await takeExam(6)).toMatchObject({ status: true, score: 60 })
})

test('a user who claims the certificate twice gets only one', async () => {
  const { db, callApi, takeExam } = setUpExam()
  await takeExam(6)
  await callApi('generatePracticeExamDiploma')
  // The second claim must not throw either. It succeeds without adding a certificate.
  await callApi('generatePracticeExamDiploma')
  const certificates = getAwardedCertificates(db, getSeedUser(db, EXAMINEE).userId)
  expect(certificates).toHaveLength(1)
  expect(certificates[0].claimedAt).toEqual(expect.any(Number))
})

// The examinee has paid and not sat the exam, so closing it is what turns the state into
// `NOT_OPEN`.
test('nobody gets a paper after the formal exam has been closed', async () => {
  const { db, callApi } = setUpExam()
  closeFormalExam(db)
  expect(await callApi('practiceCertExamGetPaper', FORMAL_EXAM)).toEqual({ state: PAPER_STATE.NOT_OPEN })
})
