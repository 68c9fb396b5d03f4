/** What the course map shows about subjects. */

import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { getDayNumber, type SubjectNode } from '../structure'
import { isCurrentDay, type NodeState } from './days'

/** By the status that the server sends. */
const STATUS_TEXTS = { EMPTY: '待安排', AVAILABLE: '待学习', IN_PROGRESS: '进行中', COMPLETED: '已完成' }

// In characters. Longer texts don't fit into one line.
const MAX_INLINE_DESCRIPTION_LENGTH = 8
const MAX_INLINE_TOTAL_LENGTH = 10

export function describeSubject(overview: ZarvicLearningOverview, node: SubjectNode) {
  const { learningDays: days, status, name, growthDescription = '' } = node
  const isLocked = days.length > 0 && days.every((day) => day.status === 'LOCKED')
  const hasExam = days.some((day) => toList(day.contents).some(({ type }) => type === 'FINAL_EXAM'))
  const state = getSubjectState(overview, node, isLocked)
  return {
    /** How the map draws the subject. */
    state,
    /** What students learn in the subject, in a few words. */
    growthDescription,
    /** Whether the description is short enough to stand beside the name. */
    isDescriptionInline:
      growthDescription.length <= MAX_INLINE_DESCRIPTION_LENGTH &&
      name.length + growthDescription.length <= MAX_INLINE_TOTAL_LENGTH,
    /** Only a locked subject with the final exam has a lock. The map draws other locked subjects like pending ones. */
    showsLock: state === 'pending' && isLocked && hasExam,
    statusText: isLocked ? '待开放' : (STATUS_TEXTS[status ?? 'EMPTY'] ?? STATUS_TEXTS.EMPTY),
    dayRange: formatDayRange(days.map((day) => getDayNumber(overview, day))),
  }
}

function getSubjectState(
  overview: ZarvicLearningOverview,
  { learningDays, status }: SubjectNode,
  isLocked: boolean,
): NodeState {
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
