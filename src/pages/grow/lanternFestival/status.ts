import { TOPIC_STATUS, type AnswerActivityDetail } from '@/apis/records/campaigns'
import { parseTime } from '@/utils/dates'

const TIME_UNITS = [
  { seconds: 86_400, name: '天' },
  { seconds: 3600, name: '时' },
  { seconds: 60, name: '分' },
  { seconds: 1, name: '秒' },
]

/** Whether the quiz accepts no more answers. */
export const isQuizClosed = ({ endTime }: AnswerActivityDetail, now: number) => parseTime(endTime).getTime() <= now

/** Whether the user has answered everything correctly, but has no ticket for the coming draw. */
export function isTicketMissing({ topicStatus, lotteryTime = 0, answerTicket }: AnswerActivityDetail): boolean {
  if (topicStatus !== TOPIC_STATUS.ALL_RIGHT || lotteryTime <= 0 || !answerTicket) return false
  return !answerTicket.winner && !answerTicket.answerTicketList?.length
}

/** Returns the text of the button to the quiz, and whether the button is enabled. */
export function getQuizButton(campaign: AnswerActivityDetail, now: number, secondsToStart: number) {
  if (secondsToStart > 0) return { text: `答题倒计时：${formatLargestUnit(secondsToStart)}`, isEnabled: false }
  if (campaign.topicStatus === TOPIC_STATUS.ALL_RIGHT) return { text: '查看我的答题', isEnabled: true }
  return isQuizClosed(campaign, now) ? { text: '答题已截止', isEnabled: false } : { text: '去答题', isEnabled: true }
}

/** Formats a span with its largest unit only, such as `2天`. */
function formatLargestUnit(seconds: number): string {
  const unit = TIME_UNITS.find((candidate) => seconds >= candidate.seconds) ?? TIME_UNITS[3]
  return `${Math.floor(seconds / unit.seconds)}${unit.name}`
}
