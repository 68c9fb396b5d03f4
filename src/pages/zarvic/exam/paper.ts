/** Loads the final exam: its paper, and the results of the student. */

import { requireData } from '@/apis/http'
import { getZarvicExamStatus, openZarvicExam } from '@/apis/programme'
import type {
  ZarvicExamPaper,
  ZarvicExamQuestion,
  ZarvicExamResult,
  ZarvicExamStatus,
} from '@/apis/records/achievements'
import type { ItemId } from '@/apis/records/common'
import { getProgrammeErrorCode, ZarvicError } from '@/features/programme/errors'
import { keepSupportedQuestions } from '@/features/programme/exam'
import { parseJson } from '@/utils/json'
import { NO_PAPER_CODES } from './examErrors'

/** What the page knows about the exam: the paper that the student can answer, and the results so far. */
export interface ZarvicExamView {
  /** Empty if there is no paper at the moment. */
  questions: ZarvicExamQuestion[]
  /** `NO_PAPER_VERSION` if there is no paper. */
  paperVersion: ItemId
  passScore?: number
  /** The study points of the student. */
  points?: number
  /** Whether there is a paper that the student can answer. */
  canAttempt: boolean
  /** Whether the student has passed with any attempt. */
  everPassed: boolean
  bestScore?: number
  /** What the page shows: the paper, which begins with an introduction, or the latest result. */
  phase: 'paper' | 'result'
  /** The latest result. All its fields are missing if the student hasn't taken the exam yet. */
  result: ZarvicExamResult
}

/** The ids from the link to the exam. */
export type ExamScope = Record<'activityId' | 'studentId', number>

/** Stands for "no paper". No real paper has this version, so no draft can belong to it. */
const NO_PAPER_VERSION = 'history'

/**
 * Loads the paper and the latest result. The page shows the result first, unless the student retakes the exam. If there
 * is no paper for a retake, the introduction says that the exam isn't open.
 */
export async function loadExam(scope: ExamScope, isRetake: boolean): Promise<ZarvicExamView> {
  const status = requireData(await getZarvicExamStatus(scope))
  const hasResult = Boolean(status.latestAttemptId)
  const paper = await loadPaper(scope, hasResult)
  return {
    questions: paper ? parseQuestions(paper.questionContent) : [],
    paperVersion: paper ? paper.version : NO_PAPER_VERSION,
    passScore: paper?.passScore,
    points: paper?.points === undefined ? undefined : Number(paper.points),
    canAttempt: paper !== undefined,
    everPassed: status.everPassed === true,
    bestScore: status.bestScore,
    phase: hasResult && !isRetake ? 'result' : 'paper',
    result: getLatestResult(status),
  }
}

/**
 * Loads the paper. Resolves with `undefined` if there is none, but the student has an earlier result. Without either,
 * rejects.
 */
async function loadPaper(scope: ExamScope, hasResult: boolean): Promise<ZarvicExamPaper | undefined> {
  try {
    return requireData(await openZarvicExam(scope))
  } catch (error) {
    const canShowResult = hasResult && NO_PAPER_CODES.includes(getProgrammeErrorCode(error))
    if (canShowResult) return undefined
    throw error
  }
}

function parseQuestions(json: string): ZarvicExamQuestion[] {
  const questions = parseJson(json)
  if (!Array.isArray(questions)) throw new ZarvicError('ZV_RESPONSE_INVALID')
  return keepSupportedQuestions(questions)
}

const getLatestResult = (status: ZarvicExamStatus): ZarvicExamResult => ({
  attemptId: status.latestAttemptId,
  score: status.latestScore,
  correctCount: status.latestCorrectCount,
  questionCount: status.latestQuestionCount,
  passScore: status.latestPassScore,
  passed: status.latestPassed,
})

/** Returns the exam with the result of the paper that was just submitted. */
export function addResult(exam: ZarvicExamView, result: ZarvicExamResult): ZarvicExamView {
  const score = Number(result.score)
  return {
    ...exam,
    result,
    phase: 'result',
    everPassed: exam.everPassed || result.passed === true,
    bestScore: Number.isFinite(score) ? Math.max(exam.bestScore ?? 0, score) : exam.bestScore,
  }
}
