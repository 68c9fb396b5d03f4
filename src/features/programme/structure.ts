/**
 * The structure of a period (one run of the class programme) for the course map: which learning days belong to which
 * subject, and in which order subjects and days appear. The server sends ids as numbers or as strings, so they are
 * compared with `isSameId`.
 */

import type { ZarvicLearningDay, ZarvicLearningOverview, ZarvicSubject } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { isSameId } from './values'

/** Consecutive days of one subject. A subject that is interrupted by other days has several nodes. */
export interface SubjectNode extends ZarvicSubject {
  kind: 'subject'
  nodeKey: string
  /** Whether an earlier node has the same subject. */
  continuation: boolean
  /** In the server's subjects, the days have only an id. Here they are complete. */
  learningDays: ZarvicLearningDay[]
}

/** A day without a subject. */
interface DayNode {
  kind: 'day'
  nodeKey: string
  learningDays: [ZarvicLearningDay]
}
export type ZarvicFlowNode = SubjectNode | DayNode

interface ZarvicCourseStructure {
  /** The course map, from top to bottom. */
  flowNodes: ZarvicFlowNode[]
  /** The message that the page shows instead of the map. An empty string if the overview is valid. */
  error: string
}

const INVALID_STRUCTURE: ZarvicCourseStructure = { flowNodes: [], error: '课程科目数据暂未同步，请重新加载。' }

/** Builds the course map. */
export function buildCourseMap(overview: ZarvicLearningOverview): ZarvicCourseStructure {
  const subjects = toList(overview.subjects)
  if (!areSubjectsValid(subjects)) return INVALID_STRUCTURE

  const flowNodes: ZarvicFlowNode[] = []
  for (const day of sortByDate(toList(overview.learningDays))) {
    const subject = findOnlySubject(day, subjects)
    if (subject === 'contradictory') return INVALID_STRUCTURE
    if (subject === 'none') flowNodes.push({ kind: 'day', nodeKey: `day:${day.id}`, learningDays: [day] })
    else addSubjectDay(flowNodes, subject, day)
  }
  // In the order of the subjects, because the place of an empty subject depends on the nodes of the earlier ones.
  subjects.forEach((subject, index) => {
    const hasDays = flowNodes.some((node) => isNodeOf(node, subject))
    if (!hasDays) insertEmptySubject(flowNodes, subject, subjects.slice(index + 1))
  })
  return { flowNodes, error: '' }
}

const isNodeOf = (node: ZarvicFlowNode, subject: ZarvicSubject) =>
  node.kind === 'subject' && isSameId(node.id, subject.id)

function areSubjectsValid(subjects: ZarvicSubject[]): boolean {
  const haveIdsAndNames = subjects.every(
    ({ id, name }) => id !== null && id !== undefined && String(name ?? '').trim() !== '',
  )
  const uniqueIds = new Set(subjects.map(({ id }) => String(id)))
  return haveIdsAndNames && uniqueIds.size === subjects.length
}

/** Sorts the days by date. Those without a date come first. */
function sortByDate(days: ZarvicLearningDay[]): ZarvicLearningDay[] {
  const getDate = (day: ZarvicLearningDay) => String(day.date ?? '')
  return [...days].sort((a, b) => getDate(a).localeCompare(getDate(b)))
}

/**
 * Finds the subject of a day, and checks that it is the only one. If the day has no field `subjectId`, the subjects
 * list their days instead. The overview is contradictory if the day has an unknown subject, or if several subjects list
 * the day.
 */
function findOnlySubject(day: ZarvicLearningDay, subjects: ZarvicSubject[]): ZarvicSubject | 'none' | 'contradictory' {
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
function addSubjectDay(nodes: ZarvicFlowNode[], subject: ZarvicSubject, day: ZarvicLearningDay) {
  const lastNode = nodes.at(-1)
  if (lastNode?.kind === 'subject' && isNodeOf(lastNode, subject)) {
    lastNode.learningDays.push(day)
    return
  }
  nodes.push({
    ...subject,
    kind: 'subject',
    nodeKey: `subject:${subject.id}:${day.id}`,
    continuation: nodes.some((node) => isNodeOf(node, subject)),
    learningDays: [day],
  })
}

function insertEmptySubject(nodes: ZarvicFlowNode[], subject: ZarvicSubject, laterSubjects: ZarvicSubject[]) {
  const index = findIndexForEmptySubject(nodes, laterSubjects)
  const nodeKey = `subject:${subject.id}:empty`
  nodes.splice(index, 0, { ...subject, kind: 'subject', nodeKey, continuation: false, learningDays: [] })
}

/**
 * Returns where to insert a subject without days: before the first node of a later subject. If there is none, after the
 * last subject, or else at the end.
 */
function findIndexForEmptySubject(nodes: ZarvicFlowNode[], laterSubjects: ZarvicSubject[]): number {
  const nextLaterIndex = nodes.findIndex((node) => laterSubjects.some((subject) => isNodeOf(node, subject)))
  if (nextLaterIndex >= 0) return nextLaterIndex
  // Some phones are too old for `findLastIndex`.
  const lastSubjectIndex = nodes.map(({ kind }) => kind).lastIndexOf('subject')
  return lastSubjectIndex >= 0 ? lastSubjectIndex + 1 : nodes.length
}

/**
 * Returns the subject of a day for its heading. Unlike `findOnlySubject`, this ignores contradictions, because only the
 * course map can show an error: if several subjects list the day, the first one counts.
 */
export function findSubjectOfDay(overview: ZarvicLearningOverview, day: ZarvicLearningDay): ZarvicSubject | null {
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

// The platform's names for these functions.
export { buildCourseMap as zarvicCourseStructure, findSubjectOfDay as zarvicSubjectForDay }
