/** The cadres of a class, who are students with a role, and the students from whom they are chosen. */

export interface ClassMember {
  studentId: number
  id?: number
  userName?: string
  studentName?: string
  userImageUrl?: string
  /** The name of the member's role. */
  userLevel?: string
}

export interface CadrePage {
  classId?: number
  classTotal?: number
  studentDetailedList?: ClassMember[]
}

export interface CadreRole {
  id: number
  classCadreName: string
}

export interface ListedStudent {
  id: number
  studentName?: string
  firstLetter?: string
}

export interface StudentGrade {
  activityName?: string
  gradeName?: string | number
}
