import {
  EXAM_MODE,
  EXAM_STATE,
  PAPER_STATE,
  type ExamOption,
  type PracticeQuestion,
} from '../../src/apis/records/exams'
import { family, refuse, type Call, type Said } from '../core/family'
import { keptIn } from '../core/rows'
import { bank, isRight, questionRow } from '../world/exams/bank'
import { candidateOf, certify, examStateOf, isPass, maySitFormal } from '../world/exams/candidates'
import { ONLINE_EXAM } from '../world/exams/exams'
import { sentList } from './sentList'

/** Practice in the bank, the two papers, and the certificate. */

const PAPER_LENGTH = 10
const NO_QUESTION: Said<PracticeQuestion> = {
  id: undefined,
  type: undefined,
  questionName: undefined,
  options: undefined,
  answers: undefined,
  userAnswers: undefined,
  questionBankChange: undefined,
  last: undefined,
}

function practiceOf({ world, me }: Call) {
  const { answers } = bank(world)
  const { userId } = me()
  return keptIn(answers, userId, () => new Map())
}

function sitting({ world, me, fields }: Call) {
  const mode = Number(fields.type)
  if (mode !== EXAM_MODE.MOCK && mode !== EXAM_MODE.FORMAL) refuse(1, '考试类型不存在')
  const { userId } = me()
  const candidate = candidateOf(world, userId)
  const paper = candidate.papers.get(mode)
  const formal = mode === EXAM_MODE.FORMAL
  // A pass in the formal exam stands for good.
  return { mode, candidate, paper, settled: formal && isPass(paper), shut: formal && !maySitFormal(world, userId) }
}

export default family({
  practiceCertQuestionList: (call) => {
    const { id, questions } = bank(call.world)
    const answers = practiceOf(call)
    const entries = questions.map((question) => {
      const chosen = answers.get(question.id)
      return chosen
        ? { status: 1, isRight: isRight(question, chosen), userAnswer: JSON.stringify(chosen) }
        : { status: 0, isRight: undefined, userAnswer: undefined }
    })
    const rightCount = entries.filter((entry) => entry.isRight).length
    return {
      userExamQuestionList: entries,
      count: questions.length,
      questionBankId: id,
      userAnswerIndex: entries.findLastIndex(({ status }) => status) + 2,
      rightCount,
      wrongCount: answers.size - rightCount,
    }
  },

  practiceCertQuestionDetail: ({ world, fields, me }) => {
    me()
    const { id, questions } = bank(world)
    if (Number(fields.questionBankId) !== id) return { ...NO_QUESTION, questionBankChange: true }
    const question = questions[Number(fields.index) - 1]
    return { ...NO_QUESTION, ...(question ? questionRow(question) : { last: true }) }
  },

  practiceCertUserAnswer: (call) => {
    const { questionId, userAnswer } = call.fields
    const question = bank(call.world).questions.find(({ id }) => id === Number(questionId)) ?? refuse(1, '题目不存在')
    const chosen = sentList<ExamOption>(userAnswer)
    practiceOf(call).set(question.id, chosen)
    return { isRight: isRight(question, chosen) }
  },

  practiceCertExamGetPaper: (call) => {
    const { mode, candidate, paper, settled, shut } = sitting(call)
    const afresh = call.fields.reStartExam === '1'
    if (settled || (paper?.result && !afresh)) return { state: PAPER_STATE.FINISHED, titleList: undefined }
    if (shut) return { state: PAPER_STATE.NOT_OPEN, titleList: undefined }
    // Another paper at each opening; only the last one can be handed in.
    const { questions } = bank(call.world)
    const from = (candidate.sittings++ * PAPER_LENGTH) % questions.length
    const drawn = questions.slice(from, from + PAPER_LENGTH)
    candidate.papers.set(mode, { ...paper, questions: drawn })
    return { state: PAPER_STATE.ISSUED, titleList: drawn.map(questionRow) }
  },

  // Handing in twice does no harm: the answer to the first time may have been lost.
  practiceCertSubmitExamPaper: (call) => {
    const { paper, settled, shut } = sitting(call)
    if (settled) return
    if (shut) refuse(1, '未到考试时间')
    const sent = sentList<{ questionTitleId: number; userAnswers: unknown }>(call.fields.userSubmitExamList)
    const ids = sent.map(({ questionTitleId }) => questionTitleId)
    if (!paper || ids.join() !== paper.questions.map(({ id }) => id).join()) refuse(1, '试卷已失效，请重新考试')
    const wrong = paper.questions
      .map((question, at) => ({ question, chosen: sentList<ExamOption>(JSON.stringify(sent[at].userAnswers)) }))
      .filter(({ question, chosen }) => !isRight(question, chosen))
    paper.result = { score: Math.round(100 - (100 * wrong.length) / sent.length), wrong }
  },

  practiceCertUserExamResult: (call) => {
    const { paper } = sitting(call)
    const { score, wrong } = paper?.result ?? refuse(1, '暂无考试成绩')
    return {
      status: isPass(paper),
      score,
      userExamQuestionList: wrong.map(({ question, chosen }) => ({
        ...questionRow(question),
        userAnswers: JSON.stringify(chosen),
      })),
    }
  },

  generatePracticeExamDiploma: ({ world, me }) => {
    const { userId } = me()
    if (examStateOf(world, userId, ONLINE_EXAM) < EXAM_STATE.PASSED) refuse(1, '通过正式考试后才能领取证书')
    certify(world, userId)
  },
})
