import {
  EXAM_MODE,
  EXAM_STATE,
  PAPER_STATE,
  type ExamOption,
  type PracticeQuestion,
} from '../../src/apis/records/exams'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import { bank, isRight, toQuestionRow } from '../database/exams/bank'
import { candidateOf, claimDiploma, getExamState, hasPassed, canTakeFormalExam } from '../database/exams/candidates'
import { ONLINE_EXAM } from '../database/exams/exams'
import { parseRecordList } from './parseRecordList'

/** Practice with the question bank, the mock and the formal exam, and the certificate. */

const PAPER_LENGTH = 10

const EMPTY_QUESTION: Complete<PracticeQuestion> = {
  id: undefined,
  type: undefined,
  questionName: undefined,
  options: undefined,
  answers: undefined,
  userAnswers: undefined,
  questionBankChange: undefined,
  last: undefined,
}

/** The user's answers in practice, by question. */
function getPracticeAnswers({ db, requireUser }: Call): Map<number, ExamOption[]> {
  const { answers } = bank(db)
  return getOrCreate(answers, requireUser().userId, () => new Map())
}

/** What the user has done so far in the mock or formal exam to which the request belongs. */
function getExam({ db, requireUser, fields }: Call) {
  const mode = Number(fields.type)
  const isFormal = mode === EXAM_MODE.FORMAL
  if (mode !== EXAM_MODE.MOCK && !isFormal) rejectRequest('考试类型不存在')
  const { userId } = requireUser()
  const candidate = candidateOf(db, userId)
  const paper = candidate.papers.get(mode)
  return {
    mode,
    candidate,
    /** The latest paper, if there is one. */
    paper,
    /** The formal exam can't be retaken once it is passed. */
    isSettled: isFormal && hasPassed(paper),
    /** The user can't take the formal exam at the moment. */
    isClosed: isFormal && !canTakeFormalExam(db, userId),
  }
}

export default defineEndpoints({
  practiceCertQuestionList: (call) => {
    const { id, questions } = bank(call.db)
    const answers = getPracticeAnswers(call)
    const entries = questions.map((question) => {
      const answer = answers.get(question.id)
      if (!answer) return { status: 0, isRight: undefined, userAnswer: undefined }
      return { status: 1, isRight: isRight(question, answer), userAnswer: JSON.stringify(answer) }
    })
    const lastAnsweredIndex = entries.findLastIndex(({ status }) => status)
    const rightCount = entries.filter((entry) => entry.isRight).length
    return {
      userExamQuestionList: entries,
      count: questions.length,
      questionBankId: id,
      // The question after the last one that was answered, counted from 1.
      userAnswerIndex: lastAnsweredIndex + 2,
      rightCount,
      wrongCount: answers.size - rightCount,
    }
  },

  practiceCertQuestionDetail: ({ db, fields, requireUser }) => {
    requireUser() // Practice requires a login.
    const { id, questions } = bank(db)
    if (Number(fields.questionBankId) !== id) return { ...EMPTY_QUESTION, questionBankChange: true }
    const question = questions[Number(fields.index) - 1]
    if (!question) return { ...EMPTY_QUESTION, last: true }
    return { ...EMPTY_QUESTION, ...toQuestionRow(question) }
  },

  practiceCertUserAnswer: (call) => {
    const { questionId, userAnswer } = call.fields
    const question = bank(call.db).questions.find(({ id }) => id === Number(questionId)) ?? rejectRequest('题目不存在')
    const answer = parseRecordList<ExamOption>(userAnswer)
    getPracticeAnswers(call).set(question.id, answer)
    return { isRight: isRight(question, answer) }
  },

  practiceCertExamGetPaper: (call) => {
    const { mode, candidate, paper, isSettled, isClosed } = getExam(call)
    const isRetake = call.fields.reStartExam === '1'
    const isFinished = isSettled || (paper?.result && !isRetake)
    if (isFinished) return { state: PAPER_STATE.FINISHED, titleList: undefined }
    if (isClosed) return { state: PAPER_STATE.NOT_OPEN, titleList: undefined }

    // The user gets other questions each time, and can only submit the latest paper.
    const { questions: allQuestions } = bank(call.db)
    const start = (candidate.paperCount * PAPER_LENGTH) % allQuestions.length
    const questions = allQuestions.slice(start, start + PAPER_LENGTH)
    candidate.paperCount++
    candidate.papers.set(mode, { ...paper, questions })
    return { state: PAPER_STATE.ISSUED, titleList: questions.map(toQuestionRow) }
  },

  // The app may submit a paper twice, if the response to the first request was lost.
  practiceCertSubmitExamPaper: (call) => {
    const { paper, isSettled, isClosed } = getExam(call)
    if (isSettled) return
    if (isClosed) rejectRequest('未到考试时间')
    const answers = parseRecordList<{ questionTitleId: number; userAnswers: unknown }>(call.fields.userSubmitExamList)
    const answeredIds = answers.map(({ questionTitleId }) => questionTitleId)
    const isLatestPaper = answeredIds.join() === paper?.questions.map(({ id }) => id).join()
    if (!paper || !isLatestPaper) rejectRequest('试卷已失效，请重新考试')

    const wrong = paper.questions
      .map((question, index) => {
        const chosen = parseRecordList<ExamOption>(JSON.stringify(answers[index].userAnswers))
        return { question, chosen }
      })
      .filter(({ question, chosen }) => !isRight(question, chosen))
    paper.result = { score: Math.round(100 - (100 * wrong.length) / answers.length), wrong }
  },

  practiceCertUserExamResult: (call) => {
    const { paper } = getExam(call)
    const { score, wrong } = paper?.result ?? rejectRequest('暂无考试成绩')
    return {
      status: hasPassed(paper),
      score,
      userExamQuestionList: wrong.map(({ question, chosen }) => ({
        ...toQuestionRow(question),
        userAnswers: JSON.stringify(chosen),
      })),
    }
  },

  generatePracticeExamDiploma: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const mayClaim = getExamState(db, userId, ONLINE_EXAM) >= EXAM_STATE.PASSED
    if (!mayClaim) rejectRequest('通过正式考试后才能领取证书')
    claimDiploma(db, userId)
  },
})
