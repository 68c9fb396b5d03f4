/** What the home page shows about learning days: the heading of the learning tab, and the days on the course map. */

import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { parseChinaDate, parseIsoTime } from '../chinaTime'
import { getDayRows } from '../dayRows'
import { isMeeting } from '../meeting'
import { getDayNumber, findSubjectOfDay } from '../structure'
import { isSameId } from '../values'
import { formatLongDate } from './dateTexts'
import { isRowDone } from './rows'

type Day = ZarvicLearningDay
type Overview = ZarvicLearningOverview

/** Returns the heading of a day, and how much of the day and of the period the student has completed. */
export function describeDay(overview: Overview, day: Day) {
  const { subjectName, growthDescription } = getSubjectTexts(overview, day)
  // A meeting itself isn't a task, since nobody checks who has attended it. Its homework is one.
  const tasks = getDayRows(day).filter(({ content, homework: isHomework }) => isHomework || !isMeeting(content))
  const days = toList(overview.learningDays)
  const completedDays = days.filter(({ status }) => status === 'COMPLETED')
  return {
    heading: [`第${getDayNumber(overview, day)}天`, growthDescription].filter(Boolean).join(' · '),
    subheading: [subjectName, formatLongDate(day.date)].filter(Boolean).join(' · '),
    dayProgress: { completed: completedDays.length, total: days.length },
    taskProgress: { completed: tasks.filter(isRowDone).length, total: tasks.length },
  }
}

/**
 * Returns the name and the description of the day's subject. A subject without a description is described by its name.
 */
function getSubjectTexts(overview: Overview, day: Day) {
  // These values mean that the day has no subject. If the server leaves out the field, a subject may list the day.
  const hasNoSubject = day.subjectId === null || day.subjectId === ''
  if (hasNoSubject) return { subjectName: '', growthDescription: '' }

  const subject = findSubjectOfDay(overview, day)
  const subjectName = day.subjectName || subject?.name
  const growthDescription = day.subjectGrowthDescription || subject?.growthDescription || subjectName
  return { subjectName, growthDescription }
}

export const isCurrentDay = (overview: Overview, day: Day) => isSameId(day.id, overview.currentLearningDayId)

const DAY_STATUS_TEXTS = { LOCKED: '待开放', AVAILABLE: '可学习', IN_PROGRESS: '学习中', COMPLETED: '已完成' }

export function getDayStatusText({ status, noPendingTasks }: Day): string {
  const isOpen = status !== 'LOCKED' && status !== 'COMPLETED'
  if (isOpen && noPendingTasks === true) return '无待完成任务'
  return (status && DAY_STATUS_TEXTS[status]) || '待安排'
}

/**
 * Returns when a day opens: at midnight, or with its first content item if that opens later. `undefined` if the
 * overview contains neither time.
 */
export function getDayOpeningTime(day: Day): number | undefined {
  const midnight = parseChinaDate(day.date)
  const contentTimes = toList(day.contents)
    .map(({ openAt }) => parseIsoTime(openAt))
    .filter(Number.isFinite)
  const firstContentTime = contentTimes.length ? Math.min(...contentTimes) : undefined
  if (Number.isNaN(midnight)) return firstContentTime
  return Math.max(midnight, firstContentTime ?? midnight)
}

/**
 * How the course map draws a day or a subject. `pending` means that the student hasn't begun with it. For a subject,
 * this includes the locked ones.
 */
export type NodeState = 'current' | 'completed' | 'locked' | 'progress' | 'pending'

export function getDayNodeState(overview: Overview, day: Day): NodeState {
  if (isCurrentDay(overview, day)) return 'current'
  if (day.status === 'COMPLETED') return 'completed'
  if (day.status === 'LOCKED') return 'locked'
  return day.status === 'IN_PROGRESS' ? 'progress' : 'pending'
}

// The platform's names for these functions.
export { getDayStatusText as dayStatusText, getDayNodeState as dayNodeState }
