/** The mock server's papers for the mock exam (模拟考试) and the formal exam, their results, and the certificate. */

import { EXAM_MODE, PAPER_STATE, type ExamOption } from '../../src/apis/records/exams'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { claimExamCertificate, getCandidate } from '../database/exams/candidates'
import { canTakeFormalExam, hasPassed, hasPassedFormalExam } from '../database/exams/examState'
import { getPaperQuestions, gradePaper, toQuestionResponse } from '../database/exams/questionBank'
import type { Question } from '../database/exams/questionSeeds'
import { assertRecordList, parseRecordList } from './parseRecordList'

interface SubmittedAnswer {
  questionTitleId: number
  /** The chosen options. */
  userAnswers: unknown
}

/** Returns how far the user has come with the mock exam or the formal exam, whichever the request is about. */
function getExamStatus({ db, requireUser, fields }: Call) {
  const mode = Number(fields.type)
  const isFormal = mode === EXAM_MODE.FORMAL
  if (mode !== EXAM_MODE.MOCK && !isFormal) return throwRejection('考试类型不存在')

  const { userId } = requireUser()
  const candidate = getCandidate(db, userId)
  const progress = candidate.progress.get(mode)
  return {
    mode,
    candidate,
    /** Missing until the user has received a paper. */
    progress,
    /** The formal exam can't be retaken once the user has passed. */
    isResultFinal: isFormal && hasPassed(progress),
    isOpen: !isFormal || canTakeFormalExam(db, userId),
  }
}

/** Whether there is one answer for each question of the paper, in the same order. */
const answersMatchPaper = (answers: SubmittedAnswer[], paper: Question[]) =>
  answers.length === paper.length &&
  answers.every(({ questionTitleId }, index) => Number(questionTitleId) === paper[index].id)

export default defineEndpoints({
  /** Issues a paper. If the user has finished the exam or can't take it yet, the response says so instead. */
  practiceCertExamGetPaper: (call) => {
    const { mode, candidate, progress, isResultFinal, isOpen } = getExamStatus(call)
    const isRetake = call.fields.reStartExam === '1'
    const isFinished = isResultFinal || (progress?.result !== undefined && !isRetake)
    // Responses have to list every field, even an undefined one: see `Complete`.
    if (isFinished) return { state: PAPER_STATE.FINISHED, titleList: undefined }
    if (!isOpen) return { state: PAPER_STATE.NOT_OPEN, titleList: undefined }

    const latestPaper = getPaperQuestions(call.db, candidate.paperCount)
    candidate.paperCount++
    // The result of an earlier paper stays valid until the user submits this one.
    candidate.progress.set(mode, { ...progress, latestPaper })
    return { state: PAPER_STATE.ISSUED, titleList: latestPaper.map(toQuestionResponse) }
  },

  /** Grades the user's answers to the latest paper. */
  practiceCertSubmitExamPaper: (call) => {
    const { progress, isResultFinal, isOpen } = getExamStatus(call)
    // The user has passed, so there is nothing left to grade. The app submits a paper again if it got no response.
    if (isResultFinal) return
    if (!isOpen) return throwRejection('未到考试时间')

    const answers = parseRecordList<SubmittedAnswer>(call.fields.userSubmitExamList)
    if (!progress || !answersMatchPaper(answers, progress.latestPaper)) return throwRejection('试卷已失效，请重新考试')
    const chosenOptions = answers.map(({ userAnswers }) => assertRecordList<ExamOption>(userAnswers))
    progress.result = gradePaper(progress.latestPaper, chosenOptions)
  },

  /** The score, and the questions with wrong answers. */
  practiceCertUserExamResult: (call) => {
    const { progress } = getExamStatus(call)
    const { score, wrongAnswers } = progress?.result ?? throwRejection('暂无考试成绩')
    return {
      status: hasPassed(progress), // The API's name for whether the user has passed.
      score,
      userExamQuestionList: wrongAnswers.map(({ question, chosenOptions }) => ({
        ...toQuestionResponse(question),
        userAnswers: JSON.stringify(chosenOptions),
      })),
    }
  },

  /** Issues the certificate to a user who has passed the formal exam. */
  generatePracticeExamDiploma: ({ db, requireUser }) => {
    const { userId } = requireUser()
    if (!hasPassedFormalExam(db, userId)) return throwRejection('通过正式考试后才能领取证书')
    claimExamCertificate(db, userId)
  },
})
