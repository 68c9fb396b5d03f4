import { defineTable } from '../../core/database'

/** The time that a student has spent on a lesson of a class. */
interface ClassStudyRecord {
  studentId: number
  /** The run of the class. */
  activityId: number
  /** The lesson. */
  courseId: number
  seconds: number
  /** Whether the student has played the lesson to its end. */
  isCompleted: boolean
}

/** The records that the endpoint `saveStudyTime` has added. */
export const getClassStudyRecords = defineTable<ClassStudyRecord[]>(() => [])
