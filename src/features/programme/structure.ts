import type { ZarvicContent, ZarvicLearningDay, ZarvicLearningOverview, ZarvicSubject } from '@/apis/records/programme'
import { listOf } from '@/utils/lists'
import { hasHomework } from './contents'
import { isMeeting } from './meeting'
import { sameId } from './values'

/** How a period's days fall into subjects, and a day's contents into rows. Ids count as texts here. */

interface SubjectWithDays extends ZarvicSubject {
  learningDays: ZarvicLearningDay[]
}
/** A run of days of one subject; a subject that comes back later gets a continuation. */
export interface SubjectNode extends SubjectWithDays {
  kind: 'subject'
  nodeKey: string
  continuation: boolean
}
/** A day without subject. */
interface DayNode {
  kind: 'day'
  nodeKey: string
  learningDays: [ZarvicLearningDay]
}
export type ZarvicFlowNode = SubjectNode | DayNode

interface ZarvicCourseStructure {
  subjects: SubjectWithDays[]
  flowNodes: ZarvicFlowNode[]
  error: string
}
const broken = (): ZarvicCourseStructure => ({
  subjects: [],
  flowNodes: [],
  error: '课程科目数据暂未同步，请重新加载。',
})

const lists = (subject: ZarvicSubject, day: ZarvicLearningDay) =>
  listOf(subject.learningDays).some(({ id }) => sameId(id, day.id))

/** The empty text for a day without subject, `null` where the overview contradicts itself. */
function subjectKeyOf(day: ZarvicLearningDay, subjects: ZarvicSubject[]): string | null {
  if ('subjectId' in day) {
    const key = String(day.subjectId ?? '').trim()
    return !key || subjects.some(({ id }) => sameId(id, key)) ? key : null
  }
  const listing = subjects.filter((subject) => lists(subject, day))
  return listing.length > 1 ? null : String(listing[0]?.id ?? '')
}

function append(nodes: ZarvicFlowNode[], day: ZarvicLearningDay, subject?: SubjectWithDays) {
  if (!subject) return void nodes.push({ kind: 'day', nodeKey: `day:${day.id}`, learningDays: [day] })
  const last = nodes.at(-1)
  if (last?.kind === 'subject' && last.id === subject.id) last.learningDays.push(day)
  else
    nodes.push({
      ...subject,
      kind: 'subject',
      nodeKey: `subject:${subject.id}:${day.id}`,
      continuation: subject.learningDays.length > 0,
      learningDays: [day],
    })
  subject.learningDays.push(day)
}

/** A subject without days stands before the next later one, else behind the last earlier one, else at the end. */
function insertEmpty(nodes: ZarvicFlowNode[], subject: SubjectWithDays, subjects: SubjectWithDays[]) {
  const own = subjects.indexOf(subject)
  const places = nodes.map((node) => (node.kind === 'subject' ? subjects.findIndex(({ id }) => id === node.id) : -1))
  const later = places.findIndex((place) => place > own)
  const earlier = places.map((place) => place >= 0).lastIndexOf(true)
  const at = later >= 0 ? later : earlier + 1 || nodes.length
  nodes.splice(at, 0, { ...subject, kind: 'subject', nodeKey: `subject:${subject.id}:empty`, continuation: false })
}

export function zarvicCourseStructure(overview: ZarvicLearningOverview): ZarvicCourseStructure {
  const given = listOf(overview.subjects)
  const named = given.every(({ id, name }) => id !== null && id !== undefined && String(name ?? '').trim())
  if (!named || new Set(given.map(({ id }) => String(id))).size < given.length) return broken()

  const subjects = given.map((subject): SubjectWithDays => ({ ...subject, learningDays: [] }))
  const flowNodes: ZarvicFlowNode[] = []
  const dateOf = (day: ZarvicLearningDay) => String(day.date ?? '')
  for (const day of listOf(overview.learningDays).sort((a, b) => dateOf(a).localeCompare(dateOf(b)))) {
    const key = subjectKeyOf(day, given)
    if (key === null) return broken()
    append(flowNodes, day, key ? subjects.find(({ id }) => sameId(id, key)) : undefined)
  }
  for (const subject of subjects) if (!subject.learningDays.length) insertEmpty(flowNodes, subject, subjects)
  return { subjects, flowNodes, error: '' }
}

export function zarvicSubjectForDay(overview: ZarvicLearningOverview, day: ZarvicLearningDay): ZarvicSubject | null {
  const fits = (subject: ZarvicSubject) =>
    'subjectId' in day ? sameId(subject.id, day.subjectId) : lists(subject, day)
  return listOf(overview.subjects).find(fits) ?? null
}

/** A day's own number, else its place in the period. */
export const dayNumberOf = (overview: ZarvicLearningOverview, day: ZarvicLearningDay) =>
  day.learningDayNumber || listOf(overview.learningDays).findIndex(({ id }) => sameId(id, day.id)) + 1 || 1

interface ZarvicDayRow {
  key: string
  content: ZarvicContent
  /** The row stands for the content's homework. */
  homework: boolean
}

export const zarvicDayRows = (day: ZarvicLearningDay): ZarvicDayRow[] =>
  listOf(day.contents).flatMap((content) => [
    { key: String(content.id), content, homework: false },
    ...(hasHomework(content) ? [{ key: `${content.id}-homework`, content, homework: true }] : []),
  ])

interface ZarvicLearningSection {
  key: string
  /** It holds one meeting, whose card shows its own homework. */
  reminder: boolean
  rows: ZarvicDayRow[]
}

export function zarvicLearningSections(day: ZarvicLearningDay): ZarvicLearningSection[] {
  const sections: ZarvicLearningSection[] = []
  for (const row of zarvicDayRows(day)) {
    const reminder = isMeeting(row.content)
    const last = sections.at(-1)
    if (reminder && row.homework) continue
    if (reminder || !last || last.reminder) sections.push({ key: row.key, reminder, rows: [row] })
    else last.rows.push(row)
  }
  return sections
}
