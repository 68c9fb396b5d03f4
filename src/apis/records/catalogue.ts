/**
 * Lists of columns and lessons. A column (专栏) is a series of courses. Field names are the server's.
 *
 * `…ReadCounts` is how many users have read, heard or watched something. A type `…Page` is one page of a list, with
 * what the screen shows above the list.
 */

import type { ItemId, ServerTime } from './common'

/** A category or column by which a list can be filtered. */
export interface FilterOption {
  /** The id. */
  code: ItemId
  /** The name that the user sees. */
  value: string
}

// Columns and their courses

/** A course in the list of a column. */
export interface Course {
  courseId: number
  courseTitle?: string
  courseCreateTime?: ServerTime
  courseReadCounts?: number | string
  /** The URL of the recording. Empty if there is none. */
  playAddr?: string
  hasVideo?: boolean
  /** 1 if the user can study the whole course, because it is free or the user has bought it. */
  isBuy?: number
}

export interface CourseListPage {
  cateName?: string
  courseList?: Course[]
  columnList?: FilterOption[]
  categoryPojoList?: FilterOption[]
  /** How many users study the platform's columns. */
  readCounts?: number | string
}

export interface TeacherCourseListPage {
  courseList?: Course[]
  teacherInfo?: TeacherProfile
  total?: number
}

/** The teacher, above the list of their courses. */
export interface TeacherProfile {
  teacherLogo?: string
  /** What the teacher does, such as "儿科医生". */
  headTitle?: string
  expertName?: string
  /** The teacher's motto. */
  vision?: string
  readCounts?: number | string
}

export interface TeacherColumnPage {
  cateName?: string
  teacherColumnPojo?: TeacherColumnItem[]
  total?: number
}

/** A teacher's column in the list of columns. */
export interface TeacherColumnItem {
  columnId: number
  writerId: number
  teacherLogo?: string
  expertName?: string
  /** The teacher's motto. */
  vision?: string
  /** The same as `headTitle` in `TeacherProfile`. */
  job?: string
  readCounts?: number | string
}

export interface TeacherIntroduction extends Pick<TeacherColumnItem, 'teacherLogo' | 'expertName' | 'vision'> {
  /** HTML. */
  introduction?: string
}

// The full lists of the home tab's sections. The home tab itself shows only their first rows.

/** The fields that all of these lists have, besides their rows. */
export interface SectionPage {
  /** The name of the section. */
  cateName?: string
  categoryPojoList?: FilterOption[]
  total?: number
}

export interface AudioListPage extends SectionPage {
  audioList?: AudioListRow[]
}
export interface AudioListRow {
  audioId: number
  audioTitle: string
  audioCreateTime?: ServerTime
  audioPlayAddress?: string
  audioReadCounts?: number
}

export interface ArticleListPage extends SectionPage {
  articleList?: ArticleListRow[]
}
export interface ArticleListRow {
  articleId: number
  articleTitle: string
  articleLogo?: string
  articleCreateTime?: ServerTime
  articleReadCounts?: number
}

export interface VideoListPage extends SectionPage {
  videoList?: VideoListRow[]
}
interface VideoListRow {
  videoId: number
  videoTitle?: string
  videoLogo?: string
  /** Replaces `videoLogo` for the highlights of a practical class. */
  videoThumbnail?: string
  /** In seconds. */
  videoDuration?: number
  videoCreateTime?: ServerTime
  videoReadCounts?: number
  /** 1 if the user has opened the video, otherwise 0. */
  userReadStatus?: number
}

export interface LectureListPage extends SectionPage {
  publicLectureListPojo?: LectureListRow[]
}
interface LectureListRow {
  id: number
  title: string
  createTime?: ServerTime
  playAddress?: string
  readCounts?: number
  /** 1 if the user has listened to the lecture, otherwise 0. */
  userReadStatus?: number
}
