/** Loads the students of a class, and groups them by the first letter of their names. */

import { requireData } from '@/apis/http'
import { getPracticeStudent } from '@/apis/practice'
import type { ClassOfficerCandidate } from '@/apis/records/classOfficers'
import { toList } from '@/utils/lists'

export async function loadStudents(classId?: string): Promise<ClassOfficerCandidate[]> {
  const response = requireData(await getPracticeStudent({ classId }))
  return toList(response.studentListBeanList)
}

const ALPHABET = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

/** The group of all names that don't begin with a letter from A to Z. */
const OTHER_INITIALS = '#'

/** Groups the students whose name contains `nameQuery`: from A to Z, and then all others. */
export function groupByInitial(students: ClassOfficerCandidate[], nameQuery = '') {
  // Latin letters in a name are found in either case.
  const queries = [nameQuery, nameQuery.toUpperCase(), nameQuery.toLowerCase()]
  const matches = students.filter(({ studentName = '' }) => queries.some((query) => studentName.includes(query)))
  return [...ALPHABET, OTHER_INITIALS]
    .map((letter) => ({ letter, rows: matches.filter((student) => getInitial(student) === letter) }))
    .filter(({ rows }) => rows.length)
}

function getInitial({ firstLetter = '' }: ClassOfficerCandidate): string {
  const isLatinLetter = /^[a-z]$/i.test(firstLetter)
  return isLatinLetter ? firstLetter.toUpperCase() : OTHER_INITIALS
}
