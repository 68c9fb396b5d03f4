/**
 * The structure of a period (one run of the class programme) for the course map: which learning days belong to which
 * subject, and in which order subjects and days appear. The server sends ids as numbers or as strings, so they are
 * compared with `isSameId`.
 */

import type { ZarvicLearningDay, ZarvicLearningOverview, ZarvicSubject } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { isSameId } from './values'

/** In the server's subjects, the days have only an id. Here they are complete. */
interface SubjectWithDays extends ZarvicSubject {
  learningDays: ZarvicLearningDay[]
}

/** Consecutive days of one subject. A subject that is interrupted by other days has several nodes. */
export interface SubjectNode extends SubjectWithDays {
  kind: 'subject'
  nodeKey: string
  /** Whether an earlier node has the same subject. */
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
  /** The message that the page shows instead of the map. An empty string if the overview is valid. */
  error: string
}

const INVALID_STRUCTURE: ZarvicCourseStructure = {
  subjects: [],
  flowNodes: [],
  error: '课程科目数据暂未同步，请重新加载。',
}

export function zarvicCourseStructure(overview: ZarvicLearningOverview): ZarvicCourseStructure {
  const serverSubjects = toList(overview.subjects)
  if (!areSubjectsValid(serverSubjects)) return INVALID_STRUCTURE

  // The days below are added to these copies. The server's subjects still tell which days they list.
  const subjects = serverSubjects.map((subject): SubjectWithDays => ({ ...subject, learningDays: [] }))
  const flowNodes: ZarvicFlowNode[] = []
  for (const day of sortByDate(toList(overview.learningDays))) {
    const serverSubject = assignSubject(day, serverSubjects)
    if (serverSubject === 'contradictory') return INVALID_STRUCTURE
    if (serverSubject === 'none') {
      flowNodes.push({ kind: 'day', nodeKey: `day:${day.id}`, learningDays: [day] })
    } else {
      const subject = subjects[serverSubjects.indexOf(serverSubject)]
      addSubjectDay(flowNodes, subject, day)
    }
  }
  subjects.forEach((subject, index) => {
    if (!subject.learningDays.length) insertEmptySubject(flowNodes, subject, subjects.slice(index + 1))
  })
  return { subjects, flowNodes, error: '' }
}

function areSubjectsValid(subjects: ZarvicSubject[]): boolean {
  const haveIdsAndNames = subjects.every(
    ({ id, name }) => id !== null && id !== undefined && String(name ?? '').trim() !== '',
  )
  const uniqueIds = new Set(subjects.map(({ id }) => String(id)))
  return haveIdsAndNames && uniqueIds.size === subjects.length
}

/** Days without a date come first. */
function sortByDate(days: ZarvicLearningDay[]): ZarvicLearningDay[] {
  const getDate = (day: ZarvicLearningDay) => String(day.date ?? '')
  return [...days].sort((a, b) => getDate(a).localeCompare(getDate(b)))
}

/**
 * Finds the subject of a day, and checks that it is the only one. If the day has no field `subjectId`, the subjects
 * list their days instead. The overview is contradictory if the day has an unknown subject, or if several subjects list
 * the day.
 */
function assignSubject(day: ZarvicLearningDay, subjects: ZarvicSubject[]): ZarvicSubject | 'none' | 'contradictory' {
  if ('subjectId' in day) {
    const subjectId = String(day.subjectId ?? '').trim()
    if (!subjectId) return 'none'
    return subjects.find(({ id }) => isSameId(id, subjectId)) ?? 'contradictory'
  }
  const listingSubjects = subjects.filter((subject) => listsDay(subject, day))
  if (listingSubjects.length > 1) return 'contradictory'
  return listingSubjects[0] ?? 'none'
}

const listsDay = (subject: ZarvicSubject, day: ZarvicLearningDay) =>
  toList(subject.learningDays).some(({ id }) => isSameId(id, day.id))

/** Adds a day to the last node if that node has the same subject. Otherwise adds a new node. */
function addSubjectDay(nodes: ZarvicFlowNode[], subject: SubjectWithDays, day: ZarvicLearningDay) {
  const lastNode = nodes.at(-1)
  if (lastNode?.kind === 'subject' && isSameId(lastNode.id, subject.id)) {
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

function insertEmptySubject(nodes: ZarvicFlowNode[], subject: SubjectWithDays, laterSubjects: SubjectWithDays[]) {
  const index = findIndexForEmptySubject(nodes, laterSubjects)
  const nodeKey = `subject:${subject.id}:empty`
  nodes.splice(index, 0, { ...subject, kind: 'subject', nodeKey, continuation: false })
}

/**
 * A subject without days stands before the first node of a later subject. If there is none, it stands after the last
 * subject, or else at the end.
 */
function findIndexForEmptySubject(nodes: ZarvicFlowNode[], laterSubjects: SubjectWithDays[]): number {
  const nextLaterIndex = nodes.findIndex(
    (node) => node.kind === 'subject' && laterSubjects.some(({ id }) => isSameId(id, node.id)),
  )
  if (nextLaterIndex >= 0) return nextLaterIndex
  // Some phones are too old for `findLastIndex`.
  const lastSubjectIndex = nodes.map(({ kind }) => kind).lastIndexOf('subject')
  return lastSubjectIndex >= 0 ? lastSubjectIndex + 1 : nodes.length
}

/**
 * Returns the subject of a day for its heading. Unlike the course map, the heading has no error state, so this ignores
 * contradictions: if several subjects list the day, the first one counts.
 */
export function zarvicSubjectForDay(overview: ZarvicLearningOverview, day: ZarvicLearningDay): ZarvicSubject | null {
  const hasDay = (subject: ZarvicSubject) =>
    'subjectId' in day ? isSameId(subject.id, day.subjectId) : listsDay(subject, day)
  return toList(overview.subjects).find(hasDay) ?? null
}

/** Returns the number that the server has given to a day, or else its position in the server's list, from 1. */
export function getDayNumber(overview: ZarvicLearningOverview, day: ZarvicLearningDay): number {
  if (day.learningDayNumber) return day.learningDayNumber
  const index = toList(overview.learningDays).findIndex(({ id }) => isSameId(id, day.id))
  return index >= 0 ? index + 1 : 1
}
