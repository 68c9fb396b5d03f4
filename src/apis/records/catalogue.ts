import type { ItemId } from './player'

/** Lists of lessons, the search, gifts and posters. Field names are the server's. */

/** A category or column by which a list can be filtered. */
export interface FilterOption {
  code: ItemId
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

// The whole lists of sections of the home tab

/** The fields that all of these lists have, besides their rows. */
export interface SectionPage {
  /** The name of the section. */
  cateName?: string
  categoryPojoList?: FilterOption[]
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

// The weekly news. The server calls its entries "weekly updates".

/** The `type` of an entry, which says what kind of lesson it is. */
export const WEEKLY_NEWS_TYPE = {
  PLATFORM_COURSE: 1,
  TEACHER_COURSE: 2,
  AUDIO: 3,
  VIDEO: 4,
  ARTICLE: 5,
  LECTURE: 7,
} as const

export interface WeeklyPage {
  weeklyUpdatesPojoList?: WeeklyNewsEntry[]
  count?: number
}
export interface WeeklyNewsEntry {
  /** Id of the lesson. Lessons of different types can have the same id. */
  id: number
  /** One of `WEEKLY_NEWS_TYPE`. */
  type: number
  writerId?: number
  /** Above 0 if the entry has a recording. */
  audioId?: number
  title?: string
  showImg?: string
  createTime?: number
  /** The player's id for the entry. It consists of `id` and `type`. */
  unid?: string
}

/** A category of the weekly news. It is identified by `id` and `type` together. */
export interface WeeklyFilter {
  id?: ItemId
  type?: ItemId
  name: string
}

// Search

export interface SearchResponse {
  /** Categories that the search page suggests. */
  categoryPojoList?: Array<Partial<FilterOption>>
  searchResultList?: SearchHit[]
  total?: number
}
export interface SearchHit {
  id: number
  /** HTML, in which the searched text is highlighted. */
  title?: string
  /** Such as `course` or `video`. */
  type?: string
}

// Gift packages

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

// Courses that users give to friends

/** The gift, with one page of the friends who have claimed it. */
export interface GivingCourseDetail {
  courseId: number
  columnId?: number
  /** 0 if the course was withdrawn. */
  courseShelves?: number
  /** The course is free, so nobody has to claim it. */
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
  /** How many more friends can claim the course. */
  getUnclaimed?: number
  /** How many friends have claimed it. */
  getNum?: number
  /** How many friends can claim it in total. */
  givingNum?: number
  givingUsersPojoList?: GiftClaim[]
}
export interface GiftClaim {
  headImgUrl?: string
  nickName?: string
  /** When the friend claimed the course. The time is formatted already. */
  payTime?: string
}

// Posters that sell the membership or a column

export const POSTER_TYPE = {
  VIP: 1,
  /** A column of the platform. */
  COLUMN: 2,
  /** A column of a teacher. */
  TEACHER: 3,
  /** A team column. */
  TEAM: 4,
} as const

export interface ColumnProfileInfo {
  /** The user has already bought what the poster sells. */
  buyState?: boolean
  /** The product is on sale. */
  posterState?: boolean
  columnPrice?: number | string
  /** The picture of the poster. */
  recommendImage?: string
}

/** The `type` in the response if the server hasn't created an order. */
export const POSTER_ERROR = {
  /** The price has changed, or the user has already bought the product. */
  CHANGED: 1,
  NOT_ON_SALE: 2,
  /** The poster names a user who can't recommend the product. */
  BAD_RECOMMENDER: 3,
} as const
