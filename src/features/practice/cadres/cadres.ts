import { getPracticeStudent } from '@/apis/practice'
import { required } from '@/apis/http'
import type { ListedStudent } from '@/apis/records/cadres'
import type { Query } from '@/navigation'
import { storage } from '@/platform/storage'

/** The cadre whom the list hands to the member page. */
export const EDITED_MEMBER = 'studentList'

/** Whose cadres are managed: the query's class where it names a period, else the stored one. */
export function managementScope(query: Query) {
  const scoped = query.activityId !== undefined
  const source = scoped ? query : (storage.get<Record<string, unknown>>('studyInfo') ?? {})
  const ids = {
    activityId: Number(source.activityId),
    classId: Number(source.classId),
    classTeacherId: Number(scoped ? source.managementUserId : source.classTeacherId),
  }
  return Object.values(ids).every((id) => Number.isInteger(id) && id > 0) ? { ...ids, scoped } : null
}

export const studentsOfClass = async (classId?: string) =>
  required(await getPracticeStudent({ classId })).studentListBeanList ?? []

const OTHERS = '#'
const initialOf = ({ firstLetter = '' }: ListedStudent) =>
  /^[a-z]$/i.test(firstLetter) ? firstLetter.toUpperCase() : OTHERS

/** From A to Z, the rest last. A search finds a name as typed, in capitals or in small letters. */
export function byInitial(students: ListedStudent[], search = '') {
  const forms = [search, search.toUpperCase(), search.toLowerCase()]
  const found = students.filter(({ studentName = '' }) => forms.some((form) => studentName.includes(form)))
  return [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ', OTHERS]
    .map((letter) => ({ letter, data: found.filter((one) => initialOf(one) === letter) }))
    .filter(({ data }) => data.length)
}
