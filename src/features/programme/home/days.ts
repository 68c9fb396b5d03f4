import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { add0, commentTimeHours } from '@/utils/dates'
import { listOf } from '@/utils/lists'
import { calendarOf, inChina, timeOf } from '../chinaTime'
import { isMeeting } from '../meeting'
import { dayNumberOf, zarvicDayRows, zarvicSubjectForDay, type SubjectNode } from '../structure'
import { sameId } from '../values'
import { isDone } from './rows'

/** What the two tabs say about days and subjects. */

type Day = ZarvicLearningDay
type Overview = ZarvicLearningOverview

/** A date that can't be read stays as it came. */
function dateText(date: string | undefined, write: (year: number, month: number, day: number) => string): string {
  if (!date) return '日期待确定'
  const parts = calendarOf(date)
  return parts ? write(...parts) : date
}
/** `3月5日 周二` */
const longDate = (date?: string) =>
  dateText(
    date,
    (year, month, day) => `${month}月${day}日 周${'日一二三四五六'[new Date(year, month - 1, day).getDay()]}`,
  )
/** `03月05日` */
export const shortDate = (date?: string) => dateText(date, (_, month, day) => `${add0(month)}月${add0(day)}日`)
export const dateAndTime = (text: string) => `${longDate(text)} ${commentTimeHours(timeOf(text))}`.trim()

export function todayOf(overview: Overview, day: Day) {
  const alone = 'subjectId' in day && (day.subjectId ?? '') === ''
  const subject = zarvicSubjectForDay(overview, day)
  const name = alone ? '' : day.subjectName || subject?.name
  const growth = alone ? '' : day.subjectGrowthDescription || subject?.growthDescription || name
  const rows = zarvicDayRows(day)
  // Nobody checks who attends a meeting, so only its homework is a task.
  const tasks = rows.filter(({ content, homework }) => homework || !isMeeting(content))
  const days = listOf(overview.learningDays)
  return {
    heading: [`第${dayNumberOf(overview, day)}天`, growth].filter(Boolean).join(' · '),
    line: [name, longDate(day.date)].filter(Boolean).join(' · '),
    days: { done: days.filter(({ status }) => status === 'COMPLETED').length, all: days.length },
    tasks: { done: tasks.filter(isDone).length, all: tasks.length },
  }
}

export const isCurrentDay = ({ currentLearningDayId: today }: Overview, day: Day) =>
  today !== undefined && today !== null && sameId(day.id, today)

const DAY_STATUS = { LOCKED: '待开放', AVAILABLE: '可学习', IN_PROGRESS: '学习中', COMPLETED: '已完成' }

export function dayStatusText({ status, noPendingTasks }: Day): string {
  if (noPendingTasks === true && status !== 'LOCKED' && status !== 'COMPLETED') return '无待完成任务'
  return (status && DAY_STATUS[status]) || '待安排'
}

/** Its own midnight, or its first content's time where that is later; 0 when neither is known. */
export function openingOf(day: Day): number {
  const midnight = timeOf(`${String(day.date).slice(0, 10)}T00:00:00+08:00`) || 0
  const times = listOf(day.contents).map(({ openAt }) => timeOf(openAt) || Infinity)
  const first = Math.min(...times)
  return Math.max(midnight, Number.isFinite(first) ? first : 0)
}
export const openingText = (opening: number) => `${shortDate(inChina(opening)?.day)}开放`

type NodeState = 'current' | 'completed' | 'locked' | 'progress' | 'pending'
const DAY_STATES: Record<string, NodeState> = { COMPLETED: 'completed', LOCKED: 'locked', IN_PROGRESS: 'progress' }

export const dayNodeState = (overview: Overview, day: Day): NodeState =>
  isCurrentDay(overview, day) ? 'current' : (DAY_STATES[day.status ?? ''] ?? 'pending')

/** `（含第1~3学习日）`, or `（含第2、5学习日）` where they don't follow each other. */
export function dayRangeText(numbers: number[]): string {
  if (!numbers.length) return ''
  const run = numbers.length > 1 && numbers.every((number, i) => number === numbers[0] + i)
  return `（含第${run ? `${numbers[0]}~${numbers.at(-1)}` : numbers.join('、')}学习日）`
}

const SUBJECT_STATUS = { EMPTY: '待安排', AVAILABLE: '待学习', IN_PROGRESS: '进行中', COMPLETED: '已完成' }

export function subjectOf(overview: Overview, { learningDays: days, status, name, growthDescription }: SubjectNode) {
  const locked = days.length > 0 && days.every((day) => day.status === 'LOCKED')
  const growth = growthDescription ?? ''
  let state: NodeState = 'pending'
  if (days.some((day) => isCurrentDay(overview, day))) state = 'current'
  else if (status === 'COMPLETED') state = 'completed'
  else if (status === 'IN_PROGRESS' && !locked) state = 'progress'
  const hasExam = days.some((day) => listOf(day.contents).some(({ type }) => type === 'FINAL_EXAM'))
  return {
    state,
    growth,
    inlineGrowth: growth.length <= 8 && name.length + growth.length <= 10,
    padlock: state === 'pending' && locked && hasExam,
    status: locked ? '待开放' : (status && SUBJECT_STATUS[status]) || '待安排',
    range: dayRangeText(days.map((day) => dayNumberOf(overview, day))),
  }
}
