/** A class's cadres, and the students from whom they are chosen. */

export interface ClassMember {
  studentId: number
  id?: number
  userName?: string
  studentName?: string
  userImageUrl?: string
  /** The name of their role. */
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
