import type { Query } from '@/navigation'
import { storage } from '@/platform/storage'

/** Identifies the class whose officers the user manages. The server requires all three ids. */
interface ManagedClass {
  activityId: number
  classId: number
  /** The user id of the class teacher. */
  classTeacherId: number
}

/** Reads the class from the query of the page. Returns `null` if an id is missing or invalid. */
export function getManagedClass(query: Query): ManagedClass | null {
  const isInQuery = query.activityId !== undefined
  const source = isInQuery ? { ...query, classTeacherId: query.managementUserId } : readStoredClass()
  const ids = {
    activityId: Number(source.activityId),
    classId: Number(source.classId),
    classTeacherId: Number(source.classTeacherId),
  }
  const areValid = Object.values(ids).every((id) => Number.isInteger(id) && id > 0)
  return areValid ? ids : null
}

/** Reads the class that an earlier version of the app has stored. Links without an activity mean this class. */
const readStoredClass = () => storage.get<Partial<Record<keyof ManagedClass, unknown>>>('studyInfo') ?? {}
