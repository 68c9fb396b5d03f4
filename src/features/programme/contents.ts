import type { ContentType, ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { parseIsoTime, startOfChinaDay } from './chinaTime'
import { getProgrammeTime } from './clock'
import { isMeeting, resolveZarvicLiveState } from './meeting'
import { normalizeZarvicResourceConfig } from './resourceConfig'
import { isNumericId, toTrimmedText } from './values'

/** The fields by which the server marks a period that runs as this programme. */
export const PROGRAMME = { strategyId: 4, deliveryMode: 'ZARVIC' } as const

export const isProgrammePeriod = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  overview?.deliveryMode === PROGRAMME.deliveryMode && Number(overview.strategyId) === PROGRAMME.strategyId

/** Like `isProgrammePeriod`, but stricter: the pages about the class accept no ids that are texts. */
export const isTargetContext = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  isProgrammePeriod(overview) && isNumericId(overview.activityId) && overview.strategyId === PROGRAMME.strategyId

/** A content opens at midnight before its start, so a meeting at 19:30 can be viewed all day. */
export const isZarvicContentOpen = ({ openAt }: ZarvicContent, now = getProgrammeTime()) =>
  startOfChinaDay(parseIsoTime(openAt)) <= startOfChinaDay(now)

export const hasHomework = (content: ZarvicContent) => content.homeworkEnabled === true
export const isHomeworkSubmitted = ({ homeworkStatus }: ZarvicContent) =>
  homeworkStatus === 'SUBMITTED' || homeworkStatus === 'COMMENTED'
export const isContentCompleted = (content: ZarvicContent) => content.completionStatus === 'COMPLETED'

const DEFAULT_TITLES: Record<ContentType, string> = {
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

/** The content that a day is shown with: its meeting until that has ended, then the lesson that started last. */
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
