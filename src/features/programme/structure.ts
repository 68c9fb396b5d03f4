import type { ZarvicContent, ZarvicLearningDay, ZarvicLearningOverview, ZarvicSubject } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { hasHomework } from './contents'
import { isMeeting } from './meeting'
import { isSameId } from './values'

/**
 * The structure of a period: which days belong to which subject, and which rows a day consists of. The server sends ids
 * as numbers or as texts, so they are compared as texts.
 */

interface SubjectWithDays extends ZarvicSubject {
  learningDays: ZarvicLearningDay[]
}
/** Consecutive days of one subject. A subject that is interrupted by other days has several nodes. */
export interface SubjectNode extends SubjectWithDays {
  kind: 'subject'
  nodeKey: string
  /** The subject has an earlier node. */
  continuation: boolean
}
/** A day without a subject. */
interface DayNode {
  kind: 'day'
  nodeKey: string
  learningDays: [ZarvicLearningDay]
}
export type ZarvicFlowNode = SubjectNode | DayNode

interface ZarvicCourseStructure {
  subjects: SubjectWithDays[]
  /** The course map, from top to bottom. */
  flowNodes: ZarvicFlowNode[]
  /** Why there is no structure. Empty if there is one. */
  error: string
}

export function zarvicCourseStructure(overview: ZarvicLearningOverview): ZarvicCourseStructure {
  const invalidStructure = { subjects: [], flowNodes: [], error: '课程科目数据暂未同步，请重新加载。' }
  const sourceSubjects = toList(overview.subjects)
  if (!areSubjectsValid(sourceSubjects)) return invalidStructure

  const subjects = sourceSubjects.map((subject): SubjectWithDays => ({ ...subject, learningDays: [] }))
  const flowNodes: ZarvicFlowNode[] = []
  for (const day of sortByDate(toList(overview.learningDays))) {
    const subjectId = findSubjectId(day, sourceSubjects)
    if (subjectId === null) return invalidStructure
    const subject = subjectId ? subjects.find(({ id }) => isSameId(id, subjectId)) : undefined
    if (subject) addSubjectDay(flowNodes, subject, day)
    else flowNodes.push({ kind: 'day', nodeKey: `day:${day.id}`, learningDays: [day] })
  }
  for (const subject of subjects) {
    if (!subject.learningDays.length) insertEmptySubject(flowNodes, subject, subjects)
  }
  return { subjects, flowNodes, error: '' }
}

function areSubjectsValid(subjects: ZarvicSubject[]): boolean {
  const areNamed = subjects.every(({ id, name }) => id !== null && id !== undefined && String(name ?? '').trim())
  const uniqueIds = new Set(subjects.map(({ id }) => String(id)))
  return areNamed && uniqueIds.size === subjects.length
}

function sortByDate(days: ZarvicLearningDay[]): ZarvicLearningDay[] {
  const getDate = (day: ZarvicLearningDay) => String(day.date ?? '')
  return [...days].sort((a, b) => getDate(a).localeCompare(getDate(b)))
}

/** Returns an empty text for a day without a subject, and `null` if the overview contradicts itself. */
function findSubjectId(day: ZarvicLearningDay, subjects: ZarvicSubject[]): string | null {
  if ('subjectId' in day) {
    const subjectId = String(day.subjectId ?? '').trim()
    const isKnown = subjects.some(({ id }) => isSameId(id, subjectId))
    return !subjectId || isKnown ? subjectId : null
  }
  const listingSubjects = subjects.filter((subject) => listsDay(subject, day))
  return listingSubjects.length > 1 ? null : String(listingSubjects[0]?.id ?? '')
}

const listsDay = (subject: ZarvicSubject, day: ZarvicLearningDay) =>
  toList(subject.learningDays).some(({ id }) => isSameId(id, day.id))

/** Adds a day to the last node if that has the same subject, otherwise as a new node. */
function addSubjectDay(nodes: ZarvicFlowNode[], subject: SubjectWithDays, day: ZarvicLearningDay) {
  const lastNode = nodes.at(-1)
  if (lastNode?.kind === 'subject' && lastNode.id === subject.id) {
    lastNode.learningDays.push(day)
  } else {
    nodes.push({
      ...subject,
      kind: 'subject',
      nodeKey: `subject:${subject.id}:${day.id}`,
      continuation: subject.learningDays.length > 0,
      learningDays: [day],
    })
  }
  subject.learningDays.push(day)
}

/** A subject without days stands before the next later subject, else after the last earlier one, else at the end. */
function insertEmptySubject(nodes: ZarvicFlowNode[], subject: SubjectWithDays, subjects: SubjectWithDays[]) {
  const isLaterSubject = (node: ZarvicFlowNode) =>
    node.kind === 'subject' && subjects.findIndex(({ id }) => id === node.id) > subjects.indexOf(subject)
  const nextLaterIndex = nodes.findIndex(isLaterSubject)
  const lastSubjectIndex = nodes.map(({ kind }) => kind).lastIndexOf('subject')

  let index = nodes.length
  if (nextLaterIndex >= 0) index = nextLaterIndex
  else if (lastSubjectIndex >= 0) index = lastSubjectIndex + 1

  const nodeKey = `subject:${subject.id}:empty`
  nodes.splice(index, 0, { ...subject, kind: 'subject', nodeKey, continuation: false })
}

export function zarvicSubjectForDay(overview: ZarvicLearningOverview, day: ZarvicLearningDay): ZarvicSubject | null {
  const hasDay = (subject: ZarvicSubject) =>
    'subjectId' in day ? isSameId(subject.id, day.subjectId) : listsDay(subject, day)
  return toList(overview.subjects).find(hasDay) ?? null
}

/** The number that the server gives a day, or else its position in the period, from 1. */
export function getDayNumber(overview: ZarvicLearningOverview, day: ZarvicLearningDay): number {
  const index = toList(overview.learningDays).findIndex(({ id }) => isSameId(id, day.id))
  return day.learningDayNumber || index + 1 || 1
}

interface ZarvicDayRow {
  key: string
  content: ZarvicContent
  /** The row is for the homework of the content, not for the content itself. */
  homework: boolean
}

export const zarvicDayRows = (day: ZarvicLearningDay): ZarvicDayRow[] =>
  toList(day.contents).flatMap((content) => {
    const contentRow = { key: String(content.id), content, homework: false }
    const homeworkRow = { key: `${content.id}-homework`, content, homework: true }
    return hasHomework(content) ? [contentRow, homeworkRow] : [contentRow]
  })

interface ZarvicLearningSection {
  key: string
  /** The section consists of one meeting. */
  reminder: boolean
  rows: ZarvicDayRow[]
}

/** Groups the rows of a day into sections. Each meeting is a section of its own. */
export function zarvicLearningSections(day: ZarvicLearningDay): ZarvicLearningSection[] {
  const sections: ZarvicLearningSection[] = []
  for (const row of zarvicDayRows(day)) {
    const reminder = isMeeting(row.content)
    if (reminder && row.homework) continue // The card of a meeting shows its homework as well.
    const lastSection = sections.at(-1)
    if (reminder || !lastSection || lastSection.reminder) sections.push({ key: row.key, reminder, rows: [row] })
    else lastSection.rows.push(row)
  }
  return sections
}
