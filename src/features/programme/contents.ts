/**
 * Rules for the content items of the class programme: the lessons, meetings, exercises and questionnaires that a
 * learning day consists of.
 */

import type { ZarvicContentType, ZarvicContent, ZarvicResourceType } from '@/apis/records/programme'
import { parseIsoTime, startOfChinaDay } from './chinaTime'
import { getProgrammeTime } from './clock'
import { isMeeting, getMeetingState } from './meeting'
import { EXERCISE_NAME } from './reframe'
import { parseContentSettings } from './resourceConfig'
import { toTrimmedText } from './values'

/**
 * Whether a content item is open. It opens at midnight before its start. For example, the page of a meeting at 19:30 is
 * open all day. An item without a valid start never opens.
 */
export function isContentOpen({ openAt }: ZarvicContent, now = getProgrammeTime()): boolean {
  const startsAt = parseIsoTime(openAt)
  return !Number.isNaN(startsAt) && startOfChinaDay(startsAt) <= startOfChinaDay(now)
}

export const isContentCompleted = (content: ZarvicContent) => content.completionStatus === 'COMPLETED'

/**
 * Whether editors have enabled homework for the content item. If so, the app lists the homework, even if students can't
 * open it because the item isn't fully set up.
 */
export const hasHomework = (content: ZarvicContent) => content.homeworkEnabled === true

/** For each type of content, the resources for which students can write homework. Audio lessons aren't among them. */
export const HOMEWORK_RESOURCE_TYPES: Partial<Record<ZarvicContentType, ZarvicResourceType[]>> = {
  COURSE: ['COURSE', 'VIDEO', 'IMG_TEXT'],
  LIVE_REMINDER: ['MEETING'],
}

export const isHomeworkSubmitted = ({ homeworkStatus }: ZarvicContent) =>
  homeworkStatus === 'SUBMITTED' || homeworkStatus === 'COMMENTED'

/** For items to which the editors have given no title. */
const DEFAULT_TITLES: Record<ZarvicContentType, string> = {
  INTAKE_QUESTIONNAIRE: '信息收集',
  LIVE_REMINDER: '腾讯会议直播课程',
  REFRAME_TRAINING: EXERCISE_NAME,
  COURSE: '课程学习',
  FINAL_EXAM: '结业考试',
  SURVEY: '问卷调查',
}

export function getContentTitle({ resourceName, resourceConfig, type }: ZarvicContent): string {
  const ownTitle = toTrimmedText(resourceName) || parseContentSettings(resourceConfig).title
  return ownTitle || DEFAULT_TITLES[type] || '学习内容'
}

/**
 * Returns the content item whose poster and title represent a day. This is the first match of:
 * 1. the first meeting that hasn't ended
 * 2. the lesson that started last
 * 3. the first lesson, if none has started
 * 4. the last content item
 */
export function getMainContentOfDay(contents: ZarvicContent[] = [], now = getProgrammeTime()): ZarvicContent | null {
  const getStart = ({ openAt }: ZarvicContent) => parseIsoTime(openAt) || 0 // Items without a valid start come first.
  const contentsByStart = [...contents].sort((a, b) => getStart(a) - getStart(b))
  const meeting = contentsByStart.find((content) => isMeeting(content) && getMeetingState(content, now).key !== 'ENDED')
  if (meeting) return meeting

  const lessons = contentsByStart.filter(({ type }) => type === 'COURSE')
  const startedLessons = lessons.filter((lesson) => parseIsoTime(lesson.openAt) <= now)
  return startedLessons.at(-1) ?? lessons[0] ?? contentsByStart.at(-1) ?? null
}

// The platform's names for these functions.
export {
  getContentTitle as titleForZarvicContent,
  isContentOpen as isZarvicContentOpen,
  getMainContentOfDay as currentZarvicThemeContent,
}
