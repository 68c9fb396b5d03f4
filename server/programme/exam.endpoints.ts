import { formatChinaTime } from '../core/time'
import { requireStudent, requireOwnStudent, throwCode } from './access'
import { studyRecords } from '../database/programme/books'
import { getAttempts, drawPaper, findExam, examOffice, hasPassed, PAPER_SIZE, PASS_SCORE, type Paper } from './exam'
import { getPoints } from '../database/programme/ledger'
import { issueLicences, ISSUER, getLicence } from './licences'
import { isOpen } from '../database/programme/periods'
import { completeContent, type Attempt } from '../database/programme/study'
import { beforeShowingHonours } from '../database/circle/honours'
import { defineEndpoints, type Call } from '../core/endpoints'

beforeShowingHonours(issueLicences)

function requireExam(call: Call) {
  const { period, student } = requireOwnStudent(call)
  const content = findExam(period) ?? throwCode('ZV_FINAL_EXAM_UNAVAILABLE')
  return isOpen(call.db, content) ? { period, student, content } : throwCode('ZV_CONTENT_LOCKED')
}

/** The ids of the selected options, by question. */
function parseSelectedOptions(content: string): Map<number, number[]> {
  try {
    const rows: Array<{ id: number; userAnswers: Array<{ id: number }> }> = JSON.parse(content)
    return new Map(rows.map(({ id, userAnswers }) => [id, userAnswers.map((option) => option.id).sort()]))
  } catch {
    return throwCode('ZV_REQUEST_INVALID')
  }
}

function countCorrectAnswers({ questions }: Paper, content: string): number {
  const selectedOptions = parseSelectedOptions(content)
  if (questions.some(({ id }) => !selectedOptions.get(id)?.length)) throwCode('ZV_EXAM_INCOMPLETE')
  return questions.filter(({ id, correctOptionIds }) => String(selectedOptions.get(id)) === String(correctOptionIds))
    .length
}

const toResult = ({ id, score, correctCount }: Attempt) => ({
  attemptId: id,
  score,
  correctCount,
  passed: score >= PASS_SCORE,
  questionCount: PAPER_SIZE,
  passScore: PASS_SCORE,
})

export default defineEndpoints({
  getZarvicExamStatus: (call) => {
    const attempts = getAttempts(call.db, requireOwnStudent(call).student)
    const latestAttempt = attempts.at(-1)
    const latest = latestAttempt && toResult(latestAttempt)
    const bestScore = latest && Math.max(...attempts.map(({ score }) => score))
    return {
      latestAttemptId: latest?.attemptId,
      latestScore: latest?.score,
      latestCorrectCount: latest?.correctCount,
      latestQuestionCount: latest?.questionCount,
      latestPassScore: latest?.passScore,
      latestPassed: latest?.passed,
      everPassed: bestScore !== undefined && bestScore >= PASS_SCORE,
      bestScore,
    }
  },

  openZarvicExam: (call) => {
    const { student } = requireExam(call)
    const { edition, questions } = drawPaper(call.db, student)
    const questionContent = questions.map(({ id, type, questionName, labels, correctOptionIds }) => ({
      id,
      type,
      questionName,
      maxLength: correctOptionIds.length,
      options: labels.map((label, i) => ({ id: i + 1, label })),
    }))
    const points = getPoints(studyRecords(call.db).ledger, student)
    return { version: `v${edition}`, questionContent: JSON.stringify(questionContent), passScore: PASS_SCORE, points }
  },

  submitZarvicExam: (call) => {
    const { db, fields } = call
    const { period, student, content } = requireExam(call)
    const submissionId = fields.submissionId || throwCode('ZV_REQUEST_INVALID')
    const earlierAttempt = getAttempts(db, student).find((attempt) => attempt.submissionId === submissionId)
    if (earlierAttempt) return toResult(earlierAttempt)

    const { papers, edition } = examOffice(db)
    const paper = papers.find((drawnPaper) => drawnPaper.student === student)
    if (paper?.submitted) return throwCode('ZV_EXAM_PAPER_SUBMITTED')
    if (paper?.edition !== edition || fields.paperVersion !== `v${edition}`) return throwCode('ZV_EXAM_PAPER_CHANGED')
    const correctCount = countCorrectAnswers(paper, fields.content)

    const study = studyRecords(db)
    const score = (100 * correctCount) / PAPER_SIZE
    const attempt = { id: study.id(), student, content, time: db.now(), submissionId, score, correctCount }
    paper.submitted = true
    study.attempts.push(attempt)
    if (score >= PASS_SCORE) completeContent(study, attempt, attempt.time)
    getLicence(db, period, student)
    return toResult(attempt)
  },

  zarvicLicense: (call) => {
    const { db } = call
    const { period, student } = requireStudent(call)
    const { status, diploma } = getLicence(db, period, student)
    const exam = findExam(period)
    return {
      activityId: period.run.id,
      studentId: student.id,
      status,
      points: getPoints(studyRecords(db).ledger, student),
      threshold: period.threshold,
      latestScore: getAttempts(db, student).at(-1)?.score,
      everPassed: hasPassed(db, student),
      canAttempt: Boolean(exam && isOpen(db, exam)),
      certificate: diploma && {
        diplomaId: diploma.id,
        certificateNo: `ZV-${student.id}-${diploma.id}`,
        name: student.name,
        periodName: period.run.name,
        issuedAt: formatChinaTime(diploma.awarded),
        issuer: ISSUER,
        // Without a picture from the server, the app draws the licence itself.
        templateLayout: undefined,
        templateUrl: undefined,
        imageUrl: undefined,
      },
    }
  },
})
