import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { add0, commentTimeHours } from '@/utils/dates'
import { toList } from '@/utils/lists'
import { formatInChina, parseChinaDate, parseDateParts, parseIsoTime } from '../chinaTime'
import { zarvicDayRows } from '../dayRows'
import { isMeeting } from '../meeting'
import { getDayNumber, zarvicSubjectForDay, type SubjectNode } from '../structure'
import { isSameId } from '../values'
import { isRowDone } from './rows'

/** What the home page shows about learning days and subjects. */

type Day = ZarvicLearningDay
type Overview = ZarvicLearningOverview

/** `03月05日` */
export const formatShortDate = (date?: string) => formatDate(date, (_, month, day) => `${add0(month)}月${add0(day)}日`)

/** `3月5日 周二 19:30` */
export const formatDateAndTime = (dateAndTime: string) =>
  `${formatLongDate(dateAndTime)} ${commentTimeHours(parseIsoTime(dateAndTime))}`.trim()

/** `3月5日 周二` */
const formatLongDate = (date?: string) =>
  formatDate(date, (year, month, day) => {
    const weekday = '日一二三四五六'[new Date(year, month - 1, day).getDay()]
    return `${month}月${day}日 周${weekday}`
  })

/** A date in another format is shown as the server has sent it. */
function formatDate(date: string | undefined, format: (year: number, month: number, day: number) => string): string {
  if (!date) return '日期待确定'
  const parts = parseDateParts(date)
  return parts ? format(...parts) : date
}

/** Returns the heading of the learning tab, and how much of the day and of the period the student has completed. */
export function describeToday(overview: Overview, day: Day) {
  // An empty `subjectId` means that the day has no subject. If the field itself is missing, the subjects list their
  // days.
  const hasNoSubject = 'subjectId' in day && (day.subjectId ?? '') === ''
  const subject = zarvicSubjectForDay(overview, day)
  const subjectName = hasNoSubject ? '' : day.subjectName || subject?.name
  const growth = hasNoSubject ? '' : day.subjectGrowthDescription || subject?.growthDescription || subjectName
  // A meeting itself isn't a task, since nobody checks who has attended it. Its homework is one.
  const tasks = zarvicDayRows(day).filter(({ content, homework: isHomework }) => isHomework || !isMeeting(content))
  const days = toList(overview.learningDays)
  const completedDays = days.filter(({ status }) => status === 'COMPLETED')
  return {
    heading: [`第${getDayNumber(overview, day)}天`, growth].filter(Boolean).join(' · '),
    subheading: [subjectName, formatLongDate(day.date)].filter(Boolean).join(' · '),
    days: { completed: completedDays.length, total: days.length },
    tasks: { completed: tasks.filter(isRowDone).length, total: tasks.length },
  }
}

export const isCurrentDay = ({ currentLearningDayId: currentId }: Overview, day: Day) =>
  currentId !== undefined && currentId !== null && isSameId(day.id, currentId)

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
  const contentTimes = toList(day.contents).map(({ openAt }) => parseIsoTime(openAt))
  const firstContentTime = Math.min(...contentTimes.filter(Number.isFinite))
  const openingTimes = [parseChinaDate(day.date), firstContentTime].filter(Number.isFinite)
  return openingTimes.length ? Math.max(...openingTimes) : undefined
}

/** `03月05日开放` */
export const formatOpeningDate = (opensAt: number) => `${formatShortDate(formatInChina(opensAt)?.day)}开放`

/** How the course map draws a day or a subject. */
type NodeState = 'current' | 'completed' | 'locked' | 'progress' | 'pending'
const DAY_STATES: Record<string, NodeState> = { COMPLETED: 'completed', LOCKED: 'locked', IN_PROGRESS: 'progress' }

export function dayNodeState(overview: Overview, day: Day): NodeState {
  if (isCurrentDay(overview, day)) return 'current'
  return DAY_STATES[day.status ?? ''] ?? 'pending'
}

const SUBJECT_STATUS_TEXTS = { EMPTY: '待安排', AVAILABLE: '待学习', IN_PROGRESS: '进行中', COMPLETED: '已完成' }

/** Returns what the course map shows about a subject. */
export function describeSubject(overview: Overview, node: SubjectNode) {
  const { learningDays: days, status, name } = node
  const isLocked = days.length > 0 && days.every((day) => day.status === 'LOCKED')
  const hasExam = days.some((day) => toList(day.contents).some(({ type }) => type === 'FINAL_EXAM'))
  const growth = node.growthDescription ?? ''
  const state = getSubjectState(overview, node, isLocked)
  return {
    state,
    growth,
    /** Whether the description is short enough to stand beside the name. */
    isGrowthInline: growth.length <= 8 && name.length + growth.length <= 10,
    showsLock: state === 'pending' && isLocked && hasExam,
    status: isLocked ? '待开放' : (status && SUBJECT_STATUS_TEXTS[status]) || '待安排',
    dayRange: formatDayRange(days.map((day) => getDayNumber(overview, day))),
  }
}

function getSubjectState(overview: Overview, { learningDays, status }: SubjectNode, isLocked: boolean): NodeState {
  if (learningDays.some((day) => isCurrentDay(overview, day))) return 'current'
  if (status === 'COMPLETED') return 'completed'
  return status === 'IN_PROGRESS' && !isLocked ? 'progress' : 'pending'
}

/** `（含第1~3学习日）`, or `（含第2、5学习日）` if the days aren't consecutive. */
export function formatDayRange(dayNumbers: number[]): string {
  if (!dayNumbers.length) return ''
  const areConsecutive = dayNumbers.every((dayNumber, index) => dayNumber === dayNumbers[0] + index)
  const isRange = dayNumbers.length > 1 && areConsecutive
  const text = isRange ? `${dayNumbers[0]}~${dayNumbers.at(-1)}` : dayNumbers.join('、')
  return `（含第${text}学习日）`
}
