/**
 * The students of a class (班级), and its class officers (班干部): students with an office, such as the monitor. Field names
 * are the server's. There, a student is also a "member", and a class is also a "grade".
 */

/** A student in the list of a class. */
export interface ClassMember {
  /** The app identifies students by this id, and doesn't use `id`. */
  studentId: number
  id?: number
  /** The name that the app shows. If it is missing, the app shows `studentName`. */
  userName?: string
  studentName?: string
  userImageUrl?: string
  /** The name of the student's role. Only class officers have one. */
  userLevel?: string
}

/** One page of the students of a class, or only of its class officers if the request has `isClassCadre`. */
export interface ClassMemberPage {
  classId?: number
  /** The number of rows on all pages. */
  classTotal?: number
  studentDetailedList?: ClassMember[]
}

/** An office that the user can give to students. */
export interface ClassOfficerRole {
  id: number
  classCadreName: string
}

/** A student who can be appointed as a class officer. */
export interface ClassOfficerCandidate {
  /** The student's id: the `studentId` in other records. */
  id: number
  studentName?: string
  /** The first letter of the name in pinyin, for the alphabetical index. */
  firstLetter?: string
}

/** The class of a student. */
export interface StudentClass {
  /** The name of the run of the practical class in which the student takes part. */
  activityName?: string
  /** The name of the class, which is often just a number. */
  gradeName?: string | number
}
