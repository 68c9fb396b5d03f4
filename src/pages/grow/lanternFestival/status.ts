import { TOPIC_STATUS, type AnswerActivityDetail } from '@/apis/records/campaigns'
import { readTime } from '@/utils/dates'

const UNITS = [
  [86_400, '天'],
  [3600, '时'],
  [60, '分'],
] as const

/** Only the largest unit that isn't 0. */
function roughly(seconds: number) {
  const [size, unit] = UNITS.find(([length]) => seconds >= length) ?? [1, '秒']
  return `${Math.floor(seconds / size)}${unit}`
}

export const isClosed = ({ endTime }: AnswerActivityDetail, now: number) => readTime(endTime).getTime() <= now

/** All was answered right, the draw is still to come, and the member holds no ticket for it. */
export function isTicketOwed({ topicStatus, lotteryTime = 0, answerTicket }: AnswerActivityDetail): boolean {
  if (topicStatus !== TOPIC_STATUS.ALL_RIGHT || lotteryTime <= 0 || !answerTicket) return false
  return !answerTicket.winner && !answerTicket.answerTicketList?.length
}

/** What the plate under the head picture says, and whether a tap on it opens the quiz. */
export function quizStatus(campaign: AnswerActivityDetail, now: number, secondsToStart: number) {
  if (secondsToStart > 0) return { text: `答题倒计时：${roughly(secondsToStart)}`, opens: false }
  if (campaign.topicStatus === TOPIC_STATUS.ALL_RIGHT) return { text: '查看我的答题', opens: true }
  return isClosed(campaign, now) ? { text: '答题已截止', opens: false } : { text: '去答题', opens: true }
}
