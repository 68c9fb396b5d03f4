import { required } from '@/apis/http'
import { getZarvicExamStatus, openZarvicExam } from '@/apis/practice'
import type { ZarvicExamQuestion, ZarvicExamResult, ZarvicExamStatus } from '@/apis/records/achievements'
import type { ItemId } from '@/apis/records/player'
import { errorCode, ZarvicError } from '@/features/programme/errors'
import { examQuestions } from '@/features/programme/exam'
import { readJson } from '@/utils/json'

export const EXAM_TEXTS: Record<string, string> = {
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

/** There is no paper, but an earlier result can still be shown. */
const CLOSED = ['ZV_FINAL_EXAM_UNAVAILABLE', 'ZV_EXAM_RESOURCE_UNAVAILABLE', 'ZV_CONTENT_LOCKED']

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

/** What is handed in. The server counts it once, however often it comes. */
export interface Submission {
  submissionId: string
  paperVersion: ItemId
  content: string
}

/** A paper that somebody is at. */
export interface Sitting {
  paperVersion: ItemId
  /** The latest result when it began; a newer one ends it. */
  after?: ItemId
  /** The question on screen; nothing before the start. */
  index?: number
  chosen: Record<ItemId, ItemId[]>
  /** From here on the answers stand. */
  submission?: Submission
}

export const notStarted = (): Sitting => ({ paperVersion: '', chosen: {} })

const sameId = (one: ItemId = '', other: ItemId = '') => String(one) === String(other)

/** Whether the sitting is at this very paper. The server may draw other questions under the same version. */
export const isAt = ({ paperVersion, after, chosen }: Sitting, { questions, result, ...paper }: ZarvicExamView) =>
  sameId(paperVersion, paper.paperVersion) &&
  sameId(after, result.attemptId) &&
  Object.keys(chosen).every((id) => questions.some((one) => sameId(one.id, id)))

function parsePaper(text: string): ZarvicExamQuestion[] {
  const paper = readJson(text)
  if (Array.isArray(paper)) return examQuestions(paper)
  throw new ZarvicError('ZV_RESPONSE_INVALID')
}

const latestOf = (status: ZarvicExamStatus): ZarvicExamResult => ({
  attemptId: status.latestAttemptId,
  score: status.latestScore,
  correctCount: status.latestCorrectCount,
  questionCount: status.latestQuestionCount,
  passScore: status.latestPassScore,
  passed: status.latestPassed,
})

export async function loadExam(
  scope: { activityId: number; studentId: number },
  retake: boolean,
): Promise<ZarvicExamView> {
  const status = required(await getZarvicExamStatus(scope))
  const paper = await openZarvicExam(scope).then(required, (error) => {
    if (status.latestAttemptId && CLOSED.includes(errorCode(error))) return undefined
    throw error
  })
  return {
    questions: paper ? parsePaper(paper.questionContent) : [],
    paperVersion: paper ? paper.version : 'history',
    passScore: paper?.passScore,
    points: paper?.points === undefined ? undefined : Number(paper.points),
    canAttempt: Boolean(paper),
    everPassed: status.everPassed === true,
    bestScore: status.bestScore,
    phase: status.latestAttemptId && !retake ? 'result' : 'intro',
    result: latestOf(status),
  }
}

export function withResult(view: ZarvicExamView, result: ZarvicExamResult): ZarvicExamView {
  const score = Number(result.score)
  return {
    ...view,
    result,
    phase: 'result',
    everPassed: view.everPassed || result.passed === true,
    bestScore: Number.isFinite(score) ? Math.max(view.bestScore ?? 0, score) : view.bestScore,
  }
}

export const newSubmissionId = () => `exam-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 14)}`

export const passMark = (score?: number) =>
  Number.isInteger(score) && score! >= 0 && score! <= 100 ? `${score}分` : ''

/** A question that doesn't say is single choice. */
export const limitOf = ({ maxLength }: ZarvicExamQuestion) => (Number(maxLength) > 1 ? Number(maxLength) : 1)

/** What is chosen after a tap on an option; nothing where that would be one too many. */
export function toggled(chosen: ItemId[], option: ItemId, limit: number): ItemId[] | undefined {
  if (limit === 1) return [option]
  if (chosen.includes(option)) return chosen.filter((one) => one !== option)
  return chosen.length < limit ? [...chosen, option] : undefined
}
