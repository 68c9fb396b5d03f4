import type { ItemId } from './player'

export interface CourseListPage {
  cateName?: string
  courseList?: Course[] | null
  columnList?: Option[] | null
  categoryPojoList?: Option[] | null
  readCounts?: number | string
}

export interface TeacherCourseListPage {
  courseList?: Course[] | null
  teacherInfo?: TeacherProfile | null
  total?: number
}

/** A course as the lists of a column get it. */
export interface Course {
  courseId: number
  courseTitle?: string
  courseCreateTime?: string | number
  courseReadCounts?: number | string
  /** Empty where there is nothing to hear. */
  playAddr?: string
  hasVideo?: boolean
  isBuy?: number
}

export interface Option {
  code: ItemId
  value: string
}

export interface TeacherProfile {
  teacherLogo?: string
  headTitle?: string
  expertName?: string
  vision?: string
  readCounts?: number | string
}
