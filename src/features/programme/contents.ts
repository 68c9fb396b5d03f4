import type { ContentType, ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { dayStart, timeOf } from './chinaTime'
import { programmeTime } from './clock'
import { isMeeting, resolveZarvicLiveState } from './meeting'
import { normalizeZarvicResourceConfig } from './resourceConfig'
import { isId, textOf } from './values'

export const PROGRAMME = { strategyId: 4, deliveryMode: 'ZARVIC' } as const

export const isProgrammePeriod = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  overview?.deliveryMode === PROGRAMME.deliveryMode && Number(overview.strategyId) === PROGRAMME.strategyId

/** The same for the class side, which takes no ids as text. */
export const isTargetContext = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  isProgrammePeriod(overview) && isId(overview.activityId) && overview.strategyId === PROGRAMME.strategyId

/** A content opens at midnight before its time: a meeting at 19:30 can be looked at all day. */
export const isZarvicContentOpen = ({ openAt }: ZarvicContent, now = programmeTime()) =>
  dayStart(timeOf(openAt)) <= dayStart(now)

export const hasHomework = (content: ZarvicContent) => content.homeworkEnabled === true
export const isHandedIn = ({ homeworkStatus }: ZarvicContent) =>
  homeworkStatus === 'SUBMITTED' || homeworkStatus === 'COMMENTED'
export const isCompleted = (content: ZarvicContent) => content.completionStatus === 'COMPLETED'

const TITLES: Record<ContentType, string> = {
  INTAKE_QUESTIONNAIRE: '信息收集',
  LIVE_REMINDER: '腾讯会议直播课程',
  REFRAME_TRAINING: 'roza',
  COURSE: '课程学习',
  FINAL_EXAM: '结业考试',
  SURVEY: '问卷调查',
}

export const titleForZarvicContent = ({ resourceName, resourceConfig, type }: ZarvicContent): string =>
  textOf(resourceName) || normalizeZarvicResourceConfig(resourceConfig).title || TITLES[type] || '学习内容'

/** What a day is about: its meeting until that ends, then the lesson that began last. */
export function currentZarvicThemeContent(contents: ZarvicContent[] = [], now = programmeTime()): ZarvicContent | null {
  const sorted = [...contents].sort((a, b) => (timeOf(a.openAt) || 0) - (timeOf(b.openAt) || 0))
  const meeting = sorted.find((one) => isMeeting(one) && resolveZarvicLiveState(one, now).key !== 'ENDED')
  const courses = sorted.filter(({ type }) => type === 'COURSE')
  const begun = courses.filter(({ openAt }) => timeOf(openAt) <= now)
  return meeting ?? begun.at(-1) ?? courses[0] ?? sorted.at(-1) ?? null
}
