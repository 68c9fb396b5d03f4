/** Lists of columns and lessons, the weekly news and the search. Field names are the server's. */

import type { ItemId } from './common'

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
  courseCreateTime?: string | number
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
export interface TeacherColumnItem {
  columnId: number
  writerId: number
  teacherLogo?: string
  expertName?: string
  /** The teacher's motto. */
  vision?: string
  job?: string
  readCounts?: number | string
}

export interface TeacherIntroduction extends Pick<TeacherColumnItem, 'teacherLogo' | 'expertName' | 'vision'> {
  /** HTML. */
  introduction?: string
}

// The full lists that the home tab shows only the beginning of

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
  audioCreateTime?: number | string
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
  articleCreateTime?: number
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
  videoCreateTime?: number
  videoReadCounts?: number
  /** 0 if the user hasn't opened the video yet. */
  userReadStatus?: number
}

export interface LectureListPage extends SectionPage {
  publicLectureListPojo?: LectureListRow[]
}
interface LectureListRow {
  id: number
  title: string
  createTime?: number | string
  playAddress?: string
  readCounts?: number
  /** 1 if the user has listened to the lecture. */
  userReadStatus?: number
}
