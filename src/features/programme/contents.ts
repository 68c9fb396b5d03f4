import type { ZarvicContentType, ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { parseIsoTime, startOfChinaDay } from './chinaTime'
import { getProgrammeTime } from './clock'
import { isMeeting, resolveZarvicLiveState } from './meeting'
import { normalizeZarvicResourceConfig } from './resourceConfig'
import { isNumericId, toTrimmedText } from './values'

/**
 * Rules for the content items of the class programme: the lessons, meetings, exercises and questionnaires that a
 * learning day consists of.
 */

/**
 * The class programme is a practical class with pages of its own. These fields tell it from other practical classes.
 */
export const PROGRAMME = { strategyId: 4, deliveryMode: 'ZARVIC' } as const

export const isProgrammePeriod = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  overview?.deliveryMode === PROGRAMME.deliveryMode && Number(overview.strategyId) === PROGRAMME.strategyId

/** Like `isProgrammePeriod`, but the ids have to be numbers. Numbers in strings aren't accepted. */
export const isTargetContext = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  isProgrammePeriod(overview) && isNumericId(overview.activityId) && overview.strategyId === PROGRAMME.strategyId

/** A content item opens at midnight before its start. For example, the page of a meeting at 19:30 is open all day. */
export const isZarvicContentOpen = ({ openAt }: ZarvicContent, now = getProgrammeTime()) =>
  startOfChinaDay(parseIsoTime(openAt)) <= startOfChinaDay(now)

export const isContentCompleted = (content: ZarvicContent) => content.completionStatus === 'COMPLETED'

export const hasHomework = (content: ZarvicContent) => content.homeworkEnabled === true

export const isHomeworkSubmitted = ({ homeworkStatus }: ZarvicContent) =>
  homeworkStatus === 'SUBMITTED' || homeworkStatus === 'COMMENTED'

const DEFAULT_TITLES: Record<ZarvicContentType, string> = {
  INTAKE_QUESTIONNAIRE: '信息收集',
  LIVE_REMINDER: '腾讯会议直播课程',
  REFRAME_TRAINING: 'roza',
  COURSE: '课程学习',
  FINAL_EXAM: '结业考试',
  SURVEY: '问卷调查',
}

export function titleForZarvicContent({ resourceName, resourceConfig, type }: ZarvicContent): string {
  const ownTitle = toTrimmedText(resourceName) || normalizeZarvicResourceConfig(resourceConfig).title
  return ownTitle || DEFAULT_TITLES[type] || '学习内容'
}

/**
 * Returns the content item whose poster and title represent a day: the meeting until it has ended, then the lesson that
 * started last.
 */
export function currentZarvicThemeContent(
  contents: ZarvicContent[] = [],
  now = getProgrammeTime(),
): ZarvicContent | null {
  const sorted = [...contents].sort((a, b) => (parseIsoTime(a.openAt) || 0) - (parseIsoTime(b.openAt) || 0))
  const meeting = sorted.find((content) => isMeeting(content) && resolveZarvicLiveState(content, now).key !== 'ENDED')
  if (meeting) return meeting
  const lessons = sorted.filter(({ type }) => type === 'COURSE')
  const startedLessons = lessons.filter(({ openAt }) => parseIsoTime(openAt) <= now)
  return startedLessons.at(-1) ?? lessons[0] ?? sorted.at(-1) ?? null
}
