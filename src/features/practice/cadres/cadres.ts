import { requireData } from '@/apis/http'
import { getPracticeStudent } from '@/apis/practice'
import type { ListedStudent } from '@/apis/records/cadres'
import type { Query } from '@/navigation'
import { storage } from '@/platform/storage'

/** For the pages on which teachers appoint the cadres of a class: students with a role, such as the monitor. */

/**
 * The class whose cadres are managed. The route names it together with its activity; without an activity, the class that the
 * user has opened last counts. Returns `null` if the ids are incomplete.
 */
export function getManagedClass(query: Query) {
  const isFromRoute = query.activityId !== undefined
  const source = isFromRoute ? query : (storage.get<Record<string, unknown>>('studyInfo') ?? {})
  const ids = {
    activityId: Number(source.activityId),
    classId: Number(source.classId),
    classTeacherId: Number(isFromRoute ? source.managementUserId : source.classTeacherId),
  }
  const isComplete = Object.values(ids).every((id) => Number.isInteger(id) && id > 0)
  return isComplete ? { ids, isFromRoute } : null
}

export async function loadStudents(classId?: string): Promise<ListedStudent[]> {
  const response = requireData(await getPracticeStudent({ classId }))
  return response.studentListBeanList ?? []
}

const ALPHABET = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
const OTHER_LETTERS = '#'

/** Groups the students whose name contains `search` for `IndexedList`: from A to Z, then all others. */
export function groupByInitial(students: ListedStudent[], search = '') {
  // Latin letters in a name are found in either case.
  const searchForms = [search, search.toUpperCase(), search.toLowerCase()]
  const matches = students.filter(({ studentName = '' }) => searchForms.some((form) => studentName.includes(form)))
  return [...ALPHABET, OTHER_LETTERS]
    .map((letter) => ({ letter, data: matches.filter((student) => getInitial(student) === letter) }))
    .filter(({ data }) => data.length)
}

function getInitial({ firstLetter = '' }: ListedStudent): string {
  const isLatinLetter = /^[a-z]$/i.test(firstLetter)
  return isLatinLetter ? firstLetter.toUpperCase() : OTHER_LETTERS
}
