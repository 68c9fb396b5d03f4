import { requireData } from '@/apis/http'
import { getZarvicExamStatus, openZarvicExam } from '@/apis/practice'
import type { ZarvicExamQuestion, ZarvicExamResult, ZarvicExamStatus } from '@/apis/records/achievements'
import type { ItemId } from '@/apis/records/player'
import { getErrorCode, ZarvicError } from '@/features/programme/errors'
import { examQuestions } from '@/features/programme/exam'
import { isSameId } from '@/features/programme/values'
import { parseJson } from '@/utils/json'

export const EXAM_ERROR_MESSAGES: Record<string, string> = {
  ZV_SCOPE_REQUIRED: '当前期次不属于Zarvic，请从原实战班入口学习',
  ZV_PERIOD_ACCESS_DENIED: '您暂时无法参加此期次的考试',
  ZV_CONTENT_LOCKED: '考试尚未开放，请稍后再来',
  ZV_FINAL_EXAM_UNAVAILABLE: '本期结业考试尚未配置或已隐藏',
  ZV_EXAM_RESOURCE_UNAVAILABLE: '考试题库暂不可用，请联系班主任',
  ZV_EXAM_INCOMPLETE: '请完成全部结业考核题目后再提交',
  ZV_EXAM_PASS_SCORE_INVALID: '考核合格分配置有误，请联系班主任',
  ZV_EXAM_REWARD_RULE_MISSING: '考核奖励规则尚未配置，请联系班主任后重试原提交',
  ZV_EXAM_REWARD_RULE_AMBIGUOUS: '考核奖励规则配置重复，请联系班主任后重试原提交',
  ZV_EXAM_REWARD_RULE_INVALID: '考核奖励规则配置有误，请联系班主任后重试原提交',
  ZV_EXAM_QUESTION_COUNT_INVALID: '题库数量不足或抽题数量配置有误，请联系班主任',
  ZV_EXAM_PAPER_SUBMITTED: '本次试卷已经提交，请重新开始考试',
  ZV_EXAM_PAPER_CHANGED: '试卷已更新，请重新加载后作答',
}

/** With these codes there is no paper at the moment, but the student can still see an earlier result. */
const NO_PAPER_CODES = ['ZV_FINAL_EXAM_UNAVAILABLE', 'ZV_EXAM_RESOURCE_UNAVAILABLE', 'ZV_CONTENT_LOCKED']

export interface ZarvicExamView {
  questions: ZarvicExamQuestion[]
  paperVersion: ItemId
  passScore?: number
  points?: number
  canAttempt: boolean
  everPassed: boolean
  bestScore?: number
  phase: 'intro' | 'result'
  result: ZarvicExamResult
}

/** A finished paper. The server counts each `submissionId` once, even if it arrives several times. */
export interface ExamSubmission {
  submissionId: string
  paperVersion: ItemId
  /** JSON text of the answers. */
  content: string
}

/** The answers to a paper that the student hasn't finished. They are stored on the phone. */
export interface ExamDraft {
  paperVersion: ItemId
  /** Id of the latest result when the student started. If there is a newer one, this draft is outdated. */
  after?: ItemId
  /** The question that is shown. `undefined` before the student has started. */
  index?: number
  /** The ids of the selected options, by question id. */
  chosen: Record<ItemId, ItemId[]>
  /** Set once the student has submitted the paper. From then on the answers can't be changed. */
  submission?: ExamSubmission
}

export const createExamDraft = (): ExamDraft => ({ paperVersion: '', chosen: {} })

/**
 * Whether a draft answers this paper. The questions are compared too: the server may draw others without a new version.
 */
export function isDraftOfPaper({ paperVersion, after, chosen }: ExamDraft, exam: ZarvicExamView): boolean {
  const hasSameVersion = isSameId(paperVersion, exam.paperVersion) && isSameId(after, exam.result.attemptId)
  const isQuestionOfPaper = (id: string) => exam.questions.some((question) => isSameId(question.id, id))
  return hasSameVersion && Object.keys(chosen).every(isQuestionOfPaper)
}

/** Loads the paper and the latest result. The result is shown first, unless the student retakes the exam. */
export async function loadExam(
  scope: { activityId: number; studentId: number },
  isRetake: boolean,
): Promise<ZarvicExamView> {
  const status = requireData(await getZarvicExamStatus(scope))
  const hasResult = Boolean(status.latestAttemptId)
  const paper = await openZarvicExam(scope).then(requireData, (error) => {
    const canShowResult = hasResult && NO_PAPER_CODES.includes(getErrorCode(error))
    if (!canShowResult) throw error
    return undefined
  })
  return {
    questions: paper ? parseQuestions(paper.questionContent) : [],
    paperVersion: paper ? paper.version : 'history',
    passScore: paper?.passScore,
    points: paper?.points === undefined ? undefined : Number(paper.points),
    canAttempt: Boolean(paper),
    everPassed: status.everPassed === true,
    bestScore: status.bestScore,
    phase: hasResult && !isRetake ? 'result' : 'intro',
    result: getLatestResult(status),
  }
}

function parseQuestions(text: string): ZarvicExamQuestion[] {
  const questions = parseJson(text)
  if (!Array.isArray(questions)) throw new ZarvicError('ZV_RESPONSE_INVALID')
  return examQuestions(questions)
}

const getLatestResult = (status: ZarvicExamStatus): ZarvicExamResult => ({
  attemptId: status.latestAttemptId,
  score: status.latestScore,
  correctCount: status.latestCorrectCount,
  questionCount: status.latestQuestionCount,
  passScore: status.latestPassScore,
  passed: status.latestPassed,
})

/** Shows the result of the paper that was just submitted. */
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

export const createSubmissionId = () => `exam-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 14)}`

/** Returns an empty text for a score that isn't between 0 and 100. */
export function formatPassScore(score?: number): string {
  const isValid = Number.isInteger(score) && score! >= 0 && score! <= 100
  return isValid ? `${score}分` : ''
}

/** How many options of a question may be selected. */
export const getMaxSelections = ({ maxLength }: ZarvicExamQuestion) => (Number(maxLength) > 1 ? Number(maxLength) : 1)

/** Selects or deselects an option. Returns `undefined` if that would select too many. */
export function toggleOption(selectedIds: ItemId[], optionId: ItemId, maxSelections: number): ItemId[] | undefined {
  if (maxSelections === 1) return [optionId]
  if (selectedIds.includes(optionId)) return selectedIds.filter((id) => id !== optionId)
  return selectedIds.length < maxSelections ? [...selectedIds, optionId] : undefined
}
