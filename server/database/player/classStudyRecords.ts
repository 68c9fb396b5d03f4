import { defineTable } from '../../core/database'

/** The time that a student has spent on a lesson of a class. */
interface ClassStudyRecord {
  studentId: number
  /** The run of the class. */
  activityId: number
  /** The lesson. */
  courseId: number
  seconds: number
  /** The student has played the lesson to its end. */
  isCompleted: boolean
}

/** Added by the endpoint `saveStudyTime`. */
export const getClassStudyRecords = defineTable<ClassStudyRecord[]>(() => [])
