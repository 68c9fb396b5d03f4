/** The records on the page about a classmate: what the student has submitted in a period. */

import type { ZarvicRecordSummary } from '@/features/programme/classServices'
import { EXERCISE_NAME } from '@/features/programme/reframe'

type RecordCategory = 'homework' | 'survey' | 'exam'

/** What the filter above the records shows. */
export type Category = 'all' | RecordCategory

interface RecordKind {
  badgeText: string
  category: RecordCategory
  /** The text of the link to the record. Missing for exams, whose records have no page. */
  linkText?: string
}

/** `getZarvicStudent` leaves out records of all other types. */
export const RECORD_KINDS: Record<ZarvicRecordSummary['type'], RecordKind> = {
  COURSE: { badgeText: '课程作业', category: 'homework', linkText: '查看作业' },
  LIVE_REMINDER: { badgeText: '直播课作业', category: 'homework', linkText: '查看作业' },
  REFRAME_TRAINING: { badgeText: EXERCISE_NAME, category: 'homework', linkText: '查看作业' },
  REFRAME_ANSWER: { badgeText: '转念答卷', category: 'homework', linkText: '查看答卷' },
  SURVEY: { badgeText: '问卷调查', category: 'survey', linkText: '查看问卷' },
  FINAL_EXAM: { badgeText: '结业考试', category: 'exam' },
}

export const filterRecords = (records: ZarvicRecordSummary[], category: Category) =>
  records.filter(({ type }) => category === 'all' || RECORD_KINDS[type].category === category)

interface CategoryOption {
  id: Category
  name: string
  count?: number
}
export function getCategoryOptions(records: ZarvicRecordSummary[]): CategoryOption[] {
  const count = (category: Category) => filterRecords(records, category).length
  return [
    { id: 'all', name: '全部' },
    { id: 'homework', name: '作业', count: count('homework') },
    { id: 'survey', name: '问卷', count: count('survey') },
    { id: 'exam', name: '考试', count: count('exam') },
  ]
}

/**
 * Whether this is a questionnaire whose answers the user may read. Unlike homework, which the whole class can read,
 * these are only for the student and the class officers. So the page points them out.
 */
export const isReadableSurvey = ({ type, canViewDetail }: ZarvicRecordSummary) => type === 'SURVEY' && canViewDetail
