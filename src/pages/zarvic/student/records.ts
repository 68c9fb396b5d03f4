/** The records on the page about a classmate: what the student has submitted in a period. */

import type { ZarvicRecordSummary } from '@/features/programme/classServices'
import { EXERCISE_NAME } from '@/features/programme/reframe'

/** The categories by which the records of a student can be filtered. */
export type Category = 'all' | 'homework' | 'survey' | 'exam'

interface RecordKind {
  /** The text of the badge. */
  tag: string
  category: Category
  /** The text of the link to the record. Missing for exams, whose records have no page. */
  action?: string
}
export const RECORD_KINDS: Record<ZarvicRecordSummary['type'], RecordKind> = {
  COURSE: { tag: '课程作业', category: 'homework', action: '查看作业' },
  LIVE_REMINDER: { tag: '直播课作业', category: 'homework', action: '查看作业' },
  REFRAME_TRAINING: { tag: EXERCISE_NAME, category: 'homework', action: '查看作业' },
  REFRAME_ANSWER: { tag: '转念答卷', category: 'homework', action: '查看答卷' },
  SURVEY: { tag: '问卷调查', category: 'survey', action: '查看问卷' },
  FINAL_EXAM: { tag: '结业考试', category: 'exam' },
}

export const filterRecords = (records: ZarvicRecordSummary[], category: Category) =>
  records.filter(({ type }) => category === 'all' || RECORD_KINDS[type].category === category)

export function getCategoryOptions(records: ZarvicRecordSummary[]) {
  const count = (category: Category) => filterRecords(records, category).length
  return [
    { id: 'all' as const, name: '全部' },
    { id: 'homework' as const, name: '作业', count: count('homework') },
    { id: 'survey' as const, name: '问卷', count: count('survey') },
    { id: 'exam' as const, name: '考试', count: count('exam') },
  ]
}

/**
 * Whether this is a questionnaire whose answers the user may read. Class officers may read those of their classmates.
 */
export const isReadableSurvey = ({ type, canViewDetail }: ZarvicRecordSummary) => type === 'SURVEY' && canViewDetail
