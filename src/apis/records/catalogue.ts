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

/** What the lists of a whole section bring beside their rows. */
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
  /** In its place for a class run's highlights. */
  videoThumbnail?: string
  /** Seconds. */
  videoDuration?: number
  videoCreateTime?: number
  videoReadCounts?: number
  /** 0 until the member has opened it. */
  userReadStatus?: number
}

export interface LectureListPage extends SectionPage {
  publicLectureListPojo?: Array<{
    id: number
    title: string
    createTime?: number | string
    playAddress?: string
    readCounts?: number
    /** 1 once the member has heard it. */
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
  /** What it is, see `weekly.ts`. */
  type: number
  writerId?: number
  /** Above 0 where there is something to hear. */
  audioId?: number
  unid?: string
  title?: string
  showImg?: string
  createTime?: number
}

export interface SearchAnswer {
  /** The hot categories. */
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
  /** `00:05:30`. */
  duration?: string
  playAddr?: string
  unlock?: boolean
}

/** A course that a member gives to friends, with one page of those who took it. */
export interface GivingCourseDetail {
  courseId: number
  columnId?: number
  /** 0 once the course is off the shelf. */
  courseShelves?: number
  courseBeFree?: boolean
  givingUserHeadImg?: string
  givingUserNickName?: string
  /** The course's title. */
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** Places left, taken, and in all. */
  getUnclaimed?: number
  getNum?: number
  givingNum?: number
  givingUsersPojoList?: GiftClaim[]
}
export interface GiftClaim {
  headImgUrl?: string
  nickName?: string
  /** As it is shown. */
  payTime?: string
}

/** What a poster offers. */
export interface ColumnProfileInfo {
  /** The member has it already. */
  buyState?: boolean
  /** It is on sale. */
  posterState?: boolean
  columnPrice?: number | string
  recommendImage?: string
}

/** What a poster sells. */
export const POSTER = { VIP: 1, COLUMN: 2, TEACHER: 3, TEAM: 4 } as const
/** The `type` of an order that a poster didn't get. */
export const POSTER_REFUSAL = { CHANGED: 1, NOT_ON_SALE: 2, BAD_RECOMMENDER: 3 } as const
