import type { ItemId } from './player'

export interface CourseListPage {
  cateName?: string
  courseList?: Course[]
  columnList?: Option[]
  categoryPojoList?: Option[]
  readCounts?: number | string
}

export interface TeacherCourseListPage {
  courseList?: Course[]
  teacherInfo?: TeacherProfile
  total?: number
}

/** A course in the list of a column. */
export interface Course {
  courseId: number
  courseTitle?: string
  courseCreateTime?: string | number
  courseReadCounts?: number | string
  /** The URL of the recording. Empty if there is none. */
  playAddr?: string
  hasVideo?: boolean
  /** 1 if the user may study the whole course. */
  isBuy?: number
}

/** A category or column by which a list can be filtered. */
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
  /** The motto of the teacher. */
  vision?: string
  job?: string
  readCounts?: number | string
}

export interface TeacherIntroduction extends Pick<TeacherColumnItem, 'teacherLogo' | 'expertName' | 'vision'> {
  /** HTML. */
  introduction?: string
}

/** The fields that the lists of all sections have, besides their rows. */
export interface SectionPage {
  cateName?: string
  categoryPojoList?: Option[]
  total?: number
}

export interface AudioListPage extends SectionPage {
  audioList?: Array<{
    audioId: number
    audioTitle: string
    audioCreateTime?: number | string
    audioPlayAddress?: string
    audioReadCounts?: number
  }>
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
  videoList?: LongVideo[]
}
interface LongVideo {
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
  publicLectureListPojo?: Array<{
    id: number
    title: string
    createTime?: number | string
    playAddress?: string
    readCounts?: number
    /** 1 if the user has listened to the lecture. */
    userReadStatus?: number
  }>
}

export interface WeeklyFilter {
  id?: ItemId
  type?: ItemId
  name: string
}
export interface WeeklyPage {
  weeklyUpdatesPojoList?: WeeklyUpdate[]
  count?: number
}
export interface WeeklyUpdate {
  id: number
  /** The kind of content, see `weeklyUpdates.ts`. */
  type: number
  writerId?: number
  /** Above 0 if there is a recording. */
  audioId?: number
  unid?: string
  title?: string
  showImg?: string
  createTime?: number
}

export interface SearchResponse {
  /** The popular categories. */
  categoryPojoList?: Array<Partial<Option>>
  searchResultList?: SearchHit[]
  total?: number
}
export interface SearchHit {
  id: number
  /** HTML. */
  title?: string
  type?: string
}

export interface GiftPackageCourse {
  courseId: number
  courseTitle: string
  audioId?: number
  courseReadCounts?: number
  /** Such as `00:05:30`. */
  duration?: string
  playAddr?: string
  unlock?: boolean
}

/** A course that a user gives to friends, with one page of the friends who have accepted it. */
export interface GivingCourseDetail {
  courseId: number
  columnId?: number
  /** 0 if the course is withdrawn. */
  courseShelves?: number
  /** The course is free, so nobody has to accept it as a gift. */
  courseBeFree?: boolean
  givingUserHeadImg?: string
  givingUserNickName?: string
  /** The title of the course. */
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** How many more friends can accept the course. */
  getUnclaimed?: number
  /** How many have accepted it. */
  getNum?: number
  /** How many can accept it in total. */
  givingNum?: number
  givingUsersPojoList?: GiftClaim[]
}
export interface GiftClaim {
  headImgUrl?: string
  nickName?: string
  /** When the friend accepted the course, formatted for the page. */
  payTime?: string
}

/** The column or membership that a poster offers. */
export interface ColumnProfileInfo {
  /** The user has bought it before. */
  buyState?: boolean
  /** The offer is on sale. */
  posterState?: boolean
  columnPrice?: number | string
  recommendImage?: string
}

/** The types of posters: for the membership, a column of the platform, a column of a teacher, or one for teams. */
export const POSTER_TYPE = { VIP: 1, COLUMN: 2, TEACHER: 3, TEAM: 4 } as const
/** The `type` in the server's response if it hasn't created an order for a poster. */
export const POSTER_ERROR = { CHANGED: 1, NOT_ON_SALE: 2, BAD_RECOMMENDER: 3 } as const
