import type { ZarvicRecordSummary } from '@/features/programme/classServices'

export type Category = 'all' | 'homework' | 'survey' | 'exam'

/** `action` is the label of the link to the record. An exam has no page. */
export const RECORD_KINDS: Record<ZarvicRecordSummary['type'], { tag: string; category: Category; action?: string }> = {
  COURSE: { tag: '课程作业', category: 'homework', action: '查看作业' },
  LIVE_REMINDER: { tag: '直播课作业', category: 'homework', action: '查看作业' },
  REFRAME_TRAINING: { tag: 'roza', category: 'homework', action: '查看作业' },
  REFRAME_ANSWER: { tag: '转念答卷', category: 'homework', action: '查看答卷' },
  SURVEY: { tag: '问卷调查', category: 'survey', action: '查看问卷' },
  FINAL_EXAM: { tag: '结业考试', category: 'exam' },
}

export const filterRecords = (records: ZarvicRecordSummary[], category: Category) =>
  records.filter(({ type }) => category === 'all' || RECORD_KINDS[type].category === category)

const CATEGORY_NAMES: Array<[Category, string]> = [
  ['all', '全部'],
  ['homework', '作业'],
  ['survey', '问卷'],
  ['exam', '考试'],
]
export const getCategoryOptions = (records: ZarvicRecordSummary[]) =>
  CATEGORY_NAMES.map(([id, name]) => ({
    id,
    name,
    count: id === 'all' ? undefined : filterRecords(records, id).length,
  }))

/** Only some users, such as cadres, may read the questionnaires of others. */
export const isReadableSurvey = ({ type, canViewDetail }: ZarvicRecordSummary) => type === 'SURVEY' && canViewDetail
