import { chinaTime } from '../core/time'
import { attend, attendAsSelf, deny } from './access'
import { books } from '../world/programme/books'
import { attemptsOf, drawPaper, examOf, examOffice, hasPassed, PAPER_SIZE, PASS_SCORE, type Paper } from './exam'
import { pointsOf } from '../world/programme/ledger'
import { issueLicences, ISSUER, licenceOf } from './licences'
import { isOpen } from '../world/programme/periods'
import { complete, type Attempt } from '../world/programme/study'
import { beforeShowingHonours } from '../world/circle/honours'
import { family, type Call } from '../core/family'

beforeShowingHonours(issueLicences)

function sit(call: Call) {
  const { period, student } = attendAsSelf(call)
  const content = examOf(period) ?? deny('ZV_FINAL_EXAM_UNAVAILABLE')
  return isOpen(call.world, content) ? { period, student, content } : deny('ZV_CONTENT_LOCKED')
}

function chosenIn(content: string): Map<number, number[]> {
  try {
    const rows: Array<{ id: number; userAnswers: Array<{ id: number }> }> = JSON.parse(content)
    return new Map(rows.map(({ id, userAnswers }) => [id, userAnswers.map((one) => one.id).sort()]))
  } catch {
    return deny('ZV_REQUEST_INVALID')
  }
}

function countCorrect({ questions }: Paper, content: string): number {
  const chosen = chosenIn(content)
  if (questions.some(({ id }) => !chosen.get(id)?.length)) deny('ZV_EXAM_INCOMPLETE')
  return questions.filter(({ id, right }) => String(chosen.get(id)) === String(right)).length
}

const resultOf = ({ id, score, correctCount }: Attempt) => ({
  attemptId: id,
  score,
  correctCount,
  passed: score >= PASS_SCORE,
  questionCount: PAPER_SIZE,
  passScore: PASS_SCORE,
})

export default family({
  getZarvicExamStatus: (call) => {
    const attempts = attemptsOf(call.world, attendAsSelf(call).student)
    const last = attempts.at(-1)
    const latest = last && resultOf(last)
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
    const { student } = sit(call)
    const { edition, questions } = drawPaper(call.world, student)
    const shown = questions.map(({ id, type, questionName, labels, right }) => ({
      id,
      type,
      questionName,
      maxLength: right.length,
      options: labels.map((label, i) => ({ id: i + 1, label })),
    }))
    const points = pointsOf(books(call.world).ledger, student)
    return { version: `v${edition}`, questionContent: JSON.stringify(shown), passScore: PASS_SCORE, points }
  },

  submitZarvicExam: (call) => {
    const { world, fields } = call
    const { period, student, content } = sit(call)
    const submissionId = fields.submissionId || deny('ZV_REQUEST_INVALID')
    const known = attemptsOf(world, student).find((one) => one.submissionId === submissionId)
    if (known) return resultOf(known)

    const { papers, edition } = examOffice(world)
    const paper = papers.find((one) => one.student === student)
    if (paper?.submitted) return deny('ZV_EXAM_PAPER_SUBMITTED')
    if (paper?.edition !== edition || fields.paperVersion !== `v${edition}`) return deny('ZV_EXAM_PAPER_CHANGED')
    const correctCount = countCorrect(paper, fields.content)

    const study = books(world)
    const score = (100 * correctCount) / PAPER_SIZE
    const attempt = { id: study.id(), student, content, time: world.now(), submissionId, score, correctCount }
    paper.submitted = true
    study.attempts.push(attempt)
    if (score >= PASS_SCORE) complete(study, attempt, attempt.time)
    licenceOf(world, period, student)
    return resultOf(attempt)
  },

  zarvicLicense: (call) => {
    const { world } = call
    const { period, student } = attend(call)
    const { status, diploma } = licenceOf(world, period, student)
    const exam = examOf(period)
    return {
      activityId: period.run.id,
      studentId: student.id,
      status,
      points: pointsOf(books(world).ledger, student),
      threshold: period.threshold,
      latestScore: attemptsOf(world, student).at(-1)?.score,
      everPassed: hasPassed(world, student),
      canAttempt: Boolean(exam && isOpen(world, exam)),
      certificate: diploma && {
        diplomaId: diploma.id,
        certificateNo: `ZV-${student.id}-${diploma.id}`,
        name: student.name,
        periodName: period.run.name,
        issuedAt: chinaTime(diploma.awarded),
        issuer: ISSUER,
        // The app draws it on a template of its own.
        templateLayout: undefined,
        templateUrl: undefined,
        imageUrl: undefined,
      },
    }
  },
})
