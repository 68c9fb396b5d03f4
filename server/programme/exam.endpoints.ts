import { defineEndpoints, type Call } from '../core/endpoints'
import type { Student } from '../database/practice/activities'
import { getPoints } from '../database/programme/ledger'
import { isOpen } from '../database/programme/periods'
import { completeContent, type ExamAttempt } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireOwnStudent, throwCode } from './access'
import { drawPaper, getExamStates, findExam, getExamAttempts, PAPER_SIZE, PASS_SCORE, type ExamPaper } from './exam'
import { getOrIssueLicense } from './licenses'

/** The final exam of the class programme, which students have to pass for their "parenting license". */

/** Rejects the call if the period has no exam, or if the exam isn't open yet. */
function requireExam(call: Call) {
  const { period, student } = requireOwnStudent(call)
  const content = findExam(period) ?? throwCode('ZV_FINAL_EXAM_UNAVAILABLE')
  return isOpen(call.db, content) ? { period, student, content } : throwCode('ZV_CONTENT_LOCKED')
}

export default defineEndpoints({
  getZarvicExamStatus: (call) => {
    const attempts = getExamAttempts(call.db, requireOwnStudent(call).student)
    const latestAttempt = attempts.at(-1)
    const latestResult = latestAttempt && toResult(latestAttempt)
    const bestScore = latestAttempt && Math.max(...attempts.map(({ score }) => score))
    return {
      latestAttemptId: latestResult?.attemptId,
      latestScore: latestResult?.score,
      latestCorrectCount: latestResult?.correctCount,
      latestQuestionCount: latestResult?.questionCount,
      latestPassScore: latestResult?.passScore,
      latestPassed: latestResult?.passed,
      everPassed: bestScore !== undefined && bestScore >= PASS_SCORE,
      bestScore,
    }
  },

  openZarvicExam: (call) => {
    const { student } = requireExam(call)
    const { questionsVersion, questions } = drawPaper(call.db, student)
    const questionContent = questions.map(({ id, type, questionName, optionLabels, correctOptionIds }) => ({
      id,
      type,
      questionName,
      maxLength: correctOptionIds.length,
      options: optionLabels.map((label, index) => ({ id: index + 1, label })),
    }))
    return {
      version: formatVersion(questionsVersion),
      questionContent: JSON.stringify(questionContent),
      passScore: PASS_SCORE,
      points: getPoints(getStudyRecords(call.db).ledger, student),
    }
  },

  submitZarvicExam: (call) => {
    const { db, fields } = call
    const { period, student, content } = requireExam(call)
    const submissionId = fields.submissionId || throwCode('ZV_REQUEST_INVALID')
    // The app repeats a submission if it hasn't received the response.
    const earlierAttempt = getExamAttempts(db, student).find((attempt) => attempt.submissionId === submissionId)
    if (earlierAttempt) return toResult(earlierAttempt)

    const paper = requireLatestPaper(call, student)
    const correctCount = countCorrectAnswers(paper, fields.content)
    paper.isSubmitted = true

    const study = getStudyRecords(db)
    const score = (100 * correctCount) / PAPER_SIZE
    const submittedAt = db.now()
    const attempt = { id: study.createId(), student, content, submittedAt, submissionId, score, correctCount }
    study.examAttempts.push(attempt)
    if (score >= PASS_SCORE) completeContent(study, { student, content }, submittedAt)
    // If the exam was the last thing that the student needed for the license, this issues the license at once.
    getOrIssueLicense(db, period, student)
    return toResult(attempt)
  },
})

const formatVersion = (questionsVersion: number) => `v${questionsVersion}`

/** Returns the paper that the student opened last. Rejects the call if that can't be submitted any more. */
function requireLatestPaper({ db, fields }: Call, student: Student): ExamPaper {
  const { papers, questionsVersion } = getExamStates(db)
  const paper = papers.find((drawnPaper) => drawnPaper.student === student)
  if (paper?.isSubmitted) return throwCode('ZV_EXAM_PAPER_SUBMITTED')
  const isSentVersionCurrent = fields.paperVersion === formatVersion(questionsVersion)
  const isPaperCurrent = paper?.questionsVersion === questionsVersion
  return paper && isPaperCurrent && isSentVersionCurrent ? paper : throwCode('ZV_EXAM_PAPER_CHANGED')
}

/** Rejects the call if the student hasn't answered all questions. */
function countCorrectAnswers({ questions }: ExamPaper, sentContent: string): number {
  const selectedOptionIds = parseSelectedOptionIds(sentContent)
  const isComplete = questions.every(({ id }) => selectedOptionIds.get(id)?.length)
  if (!isComplete) return throwCode('ZV_EXAM_INCOMPLETE')
  const correctQuestions = questions.filter(
    ({ id, correctOptionIds }) => String(selectedOptionIds.get(id)) === String(correctOptionIds),
  )
  return correctQuestions.length
}

/** Returns the sorted ids of the selected options, by the id of the question. */
function parseSelectedOptionIds(sentContent: string): Map<number, number[]> {
  try {
    const answers: Array<{ id: number; userAnswers: Array<{ id: number }> }> = JSON.parse(sentContent)
    return new Map(answers.map(({ id, userAnswers }) => [id, userAnswers.map((option) => option.id).sort()]))
  } catch {
    return throwCode('ZV_REQUEST_INVALID')
  }
}

const toResult = ({ id, score, correctCount }: ExamAttempt) => ({
  attemptId: id,
  score,
  correctCount,
  passed: score >= PASS_SCORE,
  questionCount: PAPER_SIZE,
  passScore: PASS_SCORE,
})
