/** What the page of the quiz shows, depending on the time and on the user's answers. */

import { QUIZ_STATUS, type Quiz } from '@/apis/records/campaigns'
import { parseTime } from '@/utils/dates'

/** Whether the quiz accepts no more answers. */
export const isQuizClosed = ({ endTime }: Quiz, now: number) => parseTime(endTime).getTime() <= now

/** Whether the user has earned a ticket for the coming draw by right answers, but hasn't received it. */
export function hasUnclaimedTicket(campaign: Quiz): boolean {
  const { topicStatus, lotteryTime: msToDraw = 0, answerTicket } = campaign
  const hasBeenDrawn = msToDraw <= 0
  if (topicStatus !== QUIZ_STATUS.ALL_CORRECT || hasBeenDrawn || !answerTicket) return false
  return !answerTicket.winner && !answerTicket.answerTicketList?.length
}

/** Returns the text of the button that opens the quiz, and whether the button is enabled. */
export function getQuizButton(campaign: Quiz, now: number, secondsToStart: number) {
  if (secondsToStart > 0) return { text: `答题倒计时：${formatLargestUnit(secondsToStart)}`, isEnabled: false }
  if (campaign.topicStatus === QUIZ_STATUS.ALL_CORRECT) return { text: '查看我的答题', isEnabled: true }
  return isQuizClosed(campaign, now) ? { text: '答题已截止', isEnabled: false } : { text: '去答题', isEnabled: true }
}

/** The units of a duration, from the largest to the smallest. */
const TIME_UNITS = [
  { seconds: 86_400, name: '天' },
  { seconds: 3600, name: '时' },
  { seconds: 60, name: '分' },
]

/** Formats a duration with its largest unit only, such as `2天`. */
function formatLargestUnit(seconds: number): string {
  const unit = TIME_UNITS.find((candidate) => seconds >= candidate.seconds) ?? { seconds: 1, name: '秒' }
  return `${Math.floor(seconds / unit.seconds)}${unit.name}`
}
