/** What the home page shows about learning days. */

import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { parseChinaDate, parseIsoTime } from '../chinaTime'
import { zarvicDayRows } from '../dayRows'
import { isMeeting } from '../meeting'
import { getDayNumber, zarvicSubjectForDay } from '../structure'
import { isSameId } from '../values'
import { formatLongDate } from './dateTexts'
import { isRowDone } from './rows'

type Day = ZarvicLearningDay
type Overview = ZarvicLearningOverview

/** Returns the heading of the learning tab, and how much of the day and of the period the student has completed. */
export function describeToday(overview: Overview, day: Day) {
  const { subjectName, growthDescription } = getSubjectTexts(overview, day)
  // A meeting itself isn't a task, since nobody checks who has attended it. Its homework is one.
  const tasks = zarvicDayRows(day).filter(({ content, homework: isHomework }) => isHomework || !isMeeting(content))
  const days = toList(overview.learningDays)
  const completedDays = days.filter(({ status }) => status === 'COMPLETED')
  return {
    heading: [`第${getDayNumber(overview, day)}天`, growthDescription].filter(Boolean).join(' · '),
    subheading: [subjectName, formatLongDate(day.date)].filter(Boolean).join(' · '),
    days: { completed: completedDays.length, total: days.length },
    tasks: { completed: tasks.filter(isRowDone).length, total: tasks.length },
  }
}

/** A subject without a description of its own is described by its name. */
function getSubjectTexts(overview: Overview, day: Day) {
  // The day has no subject. If the field itself is missing, the subject is the one that lists the day.
  const hasNoSubject = day.subjectId === null || day.subjectId === ''
  if (hasNoSubject) return { subjectName: '', growthDescription: '' }

  const subject = zarvicSubjectForDay(overview, day)
  const subjectName = day.subjectName || subject?.name
  const growthDescription = day.subjectGrowthDescription || subject?.growthDescription || subjectName
  return { subjectName, growthDescription }
}

export function isCurrentDay({ currentLearningDayId: currentId }: Overview, day: Day): boolean {
  const hasCurrentDay = currentId !== undefined && currentId !== null
  return hasCurrentDay && isSameId(day.id, currentId)
}

const DAY_STATUS_TEXTS = { LOCKED: '待开放', AVAILABLE: '可学习', IN_PROGRESS: '学习中', COMPLETED: '已完成' }

export function dayStatusText({ status, noPendingTasks }: Day): string {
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
  const openingTimes = Number.isNaN(midnight) ? [] : [midnight]
  if (contentTimes.length) openingTimes.push(Math.min(...contentTimes))
  return openingTimes.length ? Math.max(...openingTimes) : undefined
}

/** How the course map draws a day or a subject. */
export type NodeState = 'current' | 'completed' | 'locked' | 'progress' | 'pending'

export function dayNodeState(overview: Overview, day: Day): NodeState {
  if (isCurrentDay(overview, day)) return 'current'
  if (day.status === 'COMPLETED') return 'completed'
  if (day.status === 'LOCKED') return 'locked'
  return day.status === 'IN_PROGRESS' ? 'progress' : 'pending'
}
