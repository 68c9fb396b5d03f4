import { EXAM_MODE, PAPER_STATE, type ExamOption } from '../../src/apis/records/exams'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { claimExamCertificate, getCandidate, type ExamProgress } from '../database/exams/candidates'
import { canTakeFormalExam, hasPassed, hasPassedFormalExam } from '../database/exams/examState'
import { isAnswerRight, getQuestionBank, toQuestionRow } from '../database/exams/questionBank'
import type { Question } from '../database/exams/questionSeeds'
import { parseRecordList } from './parseRecordList'

/** The papers of the mock exam and of the formal exam, their results, and the certificate. */

const QUESTIONS_PER_PAPER = 10

/** The mock exam or the formal exam to which a request belongs, with the user's progress in it. */
function getRequestedExam({ db, requireUser, fields }: Call) {
  const mode = Number(fields.type)
  const isFormal = mode === EXAM_MODE.FORMAL
  if (mode !== EXAM_MODE.MOCK && !isFormal) rejectRequest('考试类型不存在')

  const { userId } = requireUser()
  const candidate = getCandidate(db, userId)
  const progress = candidate.progress.get(mode)
  return {
    mode,
    candidate,
    /** Missing until the user has received a paper. */
    progress,
    /** The formal exam can't be retaken once the user has passed. */
    isOver: isFormal && hasPassed(progress),
    isOpen: !isFormal || canTakeFormalExam(db, userId),
  }
}

interface SubmittedAnswer {
  questionTitleId: number
  userAnswers: unknown
}

function gradePaper(questions: Question[], answers: SubmittedAnswer[]): ExamProgress['result'] {
  const wrongAnswers = questions
    .map((question, index) => {
      const chosenOptions = parseRecordList<ExamOption>(JSON.stringify(answers[index].userAnswers))
      return { question, chosenOptions }
    })
    .filter(({ question, chosenOptions }) => !isAnswerRight(question, chosenOptions))
  const rightCount = questions.length - wrongAnswers.length
  return { score: Math.round((100 * rightCount) / questions.length), wrongAnswers }
}

export default defineEndpoints({
  practiceCertExamGetPaper: (call) => {
    const { mode, candidate, progress, isOver, isOpen } = getRequestedExam(call)
    const isRetake = call.fields.reStartExam === '1'
    const isFinished = isOver || (progress?.result && !isRetake)
    if (isFinished) return { state: PAPER_STATE.FINISHED, titleList: undefined }
    if (!isOpen) return { state: PAPER_STATE.NOT_OPEN, titleList: undefined }

    // Each paper continues in the question bank where the previous paper has ended.
    const { questions } = getQuestionBank(call.db)
    const start = (candidate.paperCount * QUESTIONS_PER_PAPER) % questions.length
    const latestPaper = questions.slice(start, start + QUESTIONS_PER_PAPER)
    candidate.paperCount++
    candidate.progress.set(mode, { ...progress, latestPaper })
    return { state: PAPER_STATE.ISSUED, titleList: latestPaper.map(toQuestionRow) }
  },

  practiceCertSubmitExamPaper: (call) => {
    const { progress, isOver, isOpen } = getRequestedExam(call)
    // If the response to a submission was lost, the app may submit the same paper again. That must not fail.
    if (isOver) return
    if (!isOpen) rejectRequest('未到考试时间')

    const answers = parseRecordList<SubmittedAnswer>(call.fields.userSubmitExamList)
    const answeredIds = answers.map(({ questionTitleId }) => questionTitleId)
    const isLatestPaper = answeredIds.join() === progress?.latestPaper.map(({ id }) => id).join()
    if (!progress || !isLatestPaper) rejectRequest('试卷已失效，请重新考试')
    progress.result = gradePaper(progress.latestPaper, answers)
  },

  practiceCertUserExamResult: (call) => {
    const { progress } = getRequestedExam(call)
    const { score, wrongAnswers } = progress?.result ?? rejectRequest('暂无考试成绩')
    return {
      status: hasPassed(progress),
      score,
      userExamQuestionList: wrongAnswers.map(({ question, chosenOptions }) => ({
        ...toQuestionRow(question),
        userAnswers: JSON.stringify(chosenOptions),
      })),
    }
  },

  generatePracticeExamDiploma: ({ db, requireUser }) => {
    const { userId } = requireUser()
    if (!hasPassedFormalExam(db, userId)) rejectRequest('通过正式考试后才能领取证书')
    claimExamCertificate(db, userId)
  },
})
