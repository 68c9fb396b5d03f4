/**
 * The endpoints for the final exam of the class programme, which students have to pass for their "parenting license".
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import type { Student } from '../database/practice/activities'
import { getPoints } from '../database/programme/ledger'
import { isOpen } from '../database/programme/periods'
import { completeItem, type ExamAttempt } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireEnrollmentWithOwnId } from './access'
import {
  createPaper,
  findExam,
  findLatestPaper,
  getExamAttempts,
  getExamState,
  hasPassedExam,
  isPassedAttempt,
  PASS_SCORE,
  type ExamPaper,
} from './exam'
import { updateLicense } from './licenses'

export default defineEndpoints({
  /** The student's latest result and best score. */
  getZarvicExamStatus: (call) => {
    const { student } = requireEnrollmentWithOwnId(call)
    const attempts = getExamAttempts(call.db, student)
    const latestAttempt = attempts.at(-1)
    const latestResult = latestAttempt && toResult(latestAttempt)
    return {
      latestAttemptId: latestResult?.attemptId,
      latestScore: latestResult?.score,
      latestCorrectCount: latestResult?.correctCount,
      latestQuestionCount: latestResult?.questionCount,
      latestPassScore: latestResult?.passScore,
      latestPassed: latestResult?.passed,
      everPassed: hasPassedExam(call.db, student),
      bestScore: latestAttempt && Math.max(...attempts.map(({ score }) => score)),
    }
  },

  /** Creates a new paper. */
  openZarvicExam: (call) => {
    const { student } = requireExam(call)
    const { questionsVersion, questions } = createPaper(call.db, student)
    const questionContent = questions.map(({ id, type, text, optionLabels, correctOptionIds }) => ({
      id,
      type,
      questionName: text,
      // How many options the student can select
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

  /** Grades the latest paper. A student who has passed may get the license immediately. */
  submitZarvicExam: (call) => {
    const { db, fields } = call
    const { period, student, contentItem } = requireExam(call)
    const { submissionId } = fields
    if (!submissionId) return rejectWithZarvicCode('ZV_REQUEST_INVALID')
    // The app repeats a submission if it hasn't received the response.
    const earlierAttempt = getExamAttempts(db, student).find((attempt) => attempt.submissionId === submissionId)
    if (earlierAttempt) return toResult(earlierAttempt)

    const paper = requireLatestPaper(call, student)
    const correctCount = countCorrectAnswers(paper, fields.content)
    paper.isSubmitted = true

    const study = getStudyRecords(db)
    const questionCount = paper.questions.length
    const submittedAt = db.now()
    const attempt: ExamAttempt = {
      id: study.createId(),
      student,
      contentItem,
      submittedAt,
      submissionId,
      questionCount,
      correctCount,
      score: (100 * correctCount) / questionCount,
    }
    study.examAttempts.push(attempt)
    if (isPassedAttempt(attempt)) {
      completeItem(study, { student, contentItem }, submittedAt)
      updateLicense(db, period, student)
    }
    return toResult(attempt)
  },
})

/** Rejects the call if the period has no exam, or if the exam isn't open yet. */
function requireExam(call: Call) {
  const { period, student } = requireEnrollmentWithOwnId(call)
  const contentItem = findExam(period) ?? rejectWithZarvicCode('ZV_FINAL_EXAM_UNAVAILABLE')
  if (!isOpen(call.db, contentItem)) return rejectWithZarvicCode('ZV_CONTENT_LOCKED')
  return { period, student, contentItem }
}

const formatVersion = (questionsVersion: number) => `v${questionsVersion}`

/** Returns the paper that the student opened last. Rejects the call if that paper can't be submitted any more. */
function requireLatestPaper({ db, fields }: Call, student: Student): ExamPaper {
  const paper = findLatestPaper(db, student)
  if (!paper) return rejectWithZarvicCode('ZV_EXAM_PAPER_CHANGED')
  if (paper.isSubmitted) return rejectWithZarvicCode('ZV_EXAM_PAPER_SUBMITTED')
  const isOutdated = paper.questionsVersion !== getExamState(db).questionsVersion
  const isOtherPaper = fields.paperVersion !== formatVersion(paper.questionsVersion)
  if (isOutdated || isOtherPaper) return rejectWithZarvicCode('ZV_EXAM_PAPER_CHANGED')
  return paper
}

/** Returns how many answers are correct. Rejects the call if the student hasn't answered all questions. */
function countCorrectAnswers({ questions }: ExamPaper, sentContent: string): number {
  const selectedOptionIds = parseSelectedOptionIds(sentContent)
  const isComplete = questions.every(({ id }) => selectedOptionIds.get(id)?.size)
  if (!isComplete) return rejectWithZarvicCode('ZV_EXAM_INCOMPLETE')

  return questions.filter(({ id, correctOptionIds }) => hasSameIds(selectedOptionIds.get(id)!, correctOptionIds)).length
}

const hasSameIds = (selectedIds: Set<number>, correctIds: number[]) =>
  selectedIds.size === correctIds.length && correctIds.every((id) => selectedIds.has(id))

/** Returns the ids of the selected options, by the id of the question. */
function parseSelectedOptionIds(sentContent: string): Map<number, Set<number>> {
  try {
    const answers: Array<{ id: number; userAnswers: Array<{ id: number }> }> = JSON.parse(sentContent)
    const selectedOptionIds = new Map<number, Set<number>>()
    for (const { id, userAnswers } of answers) {
      selectedOptionIds.set(id, new Set(userAnswers.map((option) => Number(option.id))))
    }
    return selectedOptionIds
  } catch {
    // The text isn't JSON, or the JSON has another structure.
    return rejectWithZarvicCode('ZV_REQUEST_INVALID')
  }
}

const toResult = (attempt: ExamAttempt) => ({
  attemptId: attempt.id,
  score: attempt.score,
  correctCount: attempt.correctCount,
  passed: isPassedAttempt(attempt),
  questionCount: attempt.questionCount,
  passScore: PASS_SCORE,
})
