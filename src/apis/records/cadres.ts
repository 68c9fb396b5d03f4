/**
 * The students of a class (班级), and its cadres (班干部): students with a role, such as the monitor. Field names are the
 * server's, which also calls students members, and a class a grade.
 */

/** A student in the list of a class. */
export interface ClassMember {
  studentId: number
  id?: number
  userName?: string
  studentName?: string
  userImageUrl?: string
  /** The name of the student's role. Only cadres have one. */
  userLevel?: string
}

export interface ClassMemberPage {
  classId?: number
  /** The number of rows on all pages. */
  classTotal?: number
  studentDetailedList?: ClassMember[]
}

export interface CadreRole {
  id: number
  classCadreName: string
}

/** A student who can be appointed as a cadre. */
export interface CadreCandidate {
  id: number
  studentName?: string
  /** The letter with which the pronunciation of the name begins. */
  firstLetter?: string
}

/** The class of a student. */
export interface StudentClass {
  activityName?: string
  /** Often just a number. */
  gradeName?: string | number
}
