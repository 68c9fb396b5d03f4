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
import { examQuestions as keepSupportedQuestions } from '@/features/programme/exam'
import { isIntegerBetween } from '@/features/programme/values'
import { parseJson } from '@/utils/json'
import { NO_PAPER_CODES } from './examErrors'

/** What the page knows about the exam. */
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
  /** What the page shows: the paper with its introduction, or the latest result. */
  phase: 'intro' | 'result'
  /** The latest result. Empty if the student hasn't taken the exam yet. */
  result: ZarvicExamResult
}

/** The ids from the link to the exam. */
export type ExamScope = Record<'activityId' | 'studentId', number>

/** Unlike the version of any real paper, so that no draft belongs to it. */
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
    phase: hasResult && !isRetake ? 'result' : 'intro',
    result: getLatestResult(status),
  }
}

/** Resolves with `undefined` if there is no paper, but the student has an earlier result. Without either, rejects. */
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

/** For example `60分`. Empty if the score isn't between 0 and 100. */
export const formatPassScore = (score?: number) => (isIntegerBetween(score, 0, 100) ? `${score}分` : '')

/** For example `18/20题`. Empty if the counts are missing or contradictory. */
export function formatCorrectCount({ correctCount, questionCount }: ZarvicExamResult): string {
  const areCountsValid = isIntegerBetween(questionCount, 1) && isIntegerBetween(correctCount, 0, questionCount)
  return areCountsValid ? `${correctCount}/${questionCount}题` : ''
}

/** Returns how many options of a question can be selected. The server calls this number `maxLength`. */
export function getMaxSelections({ maxLength }: ZarvicExamQuestion): number {
  const isMultipleChoice = Number(maxLength) > 1
  return isMultipleChoice ? Number(maxLength) : 1
}

/**
 * Selects or deselects an option. Returns `undefined` if too many options would be selected. If only one can be
 * selected, the new option replaces the old one.
 */
export function toggleOption(selectedIds: ItemId[], optionId: ItemId, maxSelections: number): ItemId[] | undefined {
  if (maxSelections === 1) return [optionId]
  if (selectedIds.includes(optionId)) return selectedIds.filter((id) => id !== optionId)
  return selectedIds.length < maxSelections ? [...selectedIds, optionId] : undefined
}
