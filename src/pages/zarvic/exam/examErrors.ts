/** The server's error codes for the final exam, and what the student reads. */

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

/** There is no paper at the moment, but the student can still see an earlier result. */
export const NO_PAPER_CODES = ['ZV_FINAL_EXAM_UNAVAILABLE', 'ZV_EXAM_RESOURCE_UNAVAILABLE', 'ZV_CONTENT_LOCKED']

/** The titles of the page if the server doesn't accept answers to this paper any more. */
export const OUTDATED_PAPER_TITLES: Record<string, string> = {
  ZV_EXAM_PAPER_SUBMITTED: '本次考试已提交',
  ZV_EXAM_PAPER_CHANGED: '试卷已更新',
}

export const isPaperOutdated = (code: string) => code in OUTDATED_PAPER_TITLES

/** The server hasn't received an answer to every question. */
export const INCOMPLETE_ANSWERS_CODE = 'ZV_EXAM_INCOMPLETE'

/**
 * Errors after a submission whose messages help the student: the student can answer the missing questions, or ask the
 * staff to correct the rules for rewards and then submit the same answers again.
 */
export const SOLVABLE_CODES = [
  INCOMPLETE_ANSWERS_CODE,
  'ZV_EXAM_REWARD_RULE_MISSING',
  'ZV_EXAM_REWARD_RULE_AMBIGUOUS',
  'ZV_EXAM_REWARD_RULE_INVALID',
]
