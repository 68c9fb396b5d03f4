/**
 * Endpoints for lists of lessons and columns, for the search, and for gifts. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type {
  ArticleListPage,
  AudioListPage,
  CourseListPage,
  LectureListPage,
  TeacherColumnPage,
  TeacherCourseListPage,
  TeacherIntroduction,
  VideoListPage,
} from './records/catalogue'
import type { GiftPackageCourse, CourseGift } from './records/gifts'
import type { ColumnProfileInfo } from './records/posters'
import type { SearchResponse } from './records/search'
import type { WeeklyFilter, WeeklyPage } from './records/weeklyNews'

// Lists of lessons

export const getAudioList = endpoint<AudioListPage>('/vlmr/web/study/v1.0/getAudioList')
export const getArticleList = endpoint<ArticleListPage>('/vlmr/web/study/v1.0/getArticleList')
export const getVideoList = endpoint<VideoListPage>('/vlmr/web/study/v1.0/getVideoList')
export const getPublicLectureList = endpoint<LectureListPage>('/vlmr/web/study/v1.0/getPublicLectureList')
/** The courses of one column, or of all the platform's own columns. */
export const getCourseList = endpoint<CourseListPage>('/vlmr/web/study/v1.0/getCourseList')
/** What was published lately. */
export const getWeeklyUpdates = endpoint<WeeklyPage>('/vlmr/web/study/4.1.405/getWeeklyUpdates')
/** The filters for these updates. */
export const getWeeklyUpdatesScreen = endpoint<WeeklyFilter[] | null>('/vlmr/web/study/4.1.405/getWeeklyUpdatesScreen')

// Columns of famous teachers. Two of these names are capitalized on the server, too.

/** The list of these columns. */
export const TeacherColumn = endpoint<TeacherColumnPage>('/vlmr/web/study/v1.0/TeacherColumn')
/** Introduces the teacher of a column. */
export const TeacherBrief = endpoint<TeacherIntroduction>('/vlmr/web/study/v1.0/TeacherBrief')
/** The courses of one column. */
export const getFamousTeacherCourseList = endpoint<TeacherCourseListPage>(
  '/vlmr/web/study/v1.0/getFamousTeacherCourseList',
)
/** The column that a poster sells. */
export const columnProfile = endpoint<ColumnProfileInfo>('/vlmr/web/study/columnProfile')

// Search

/** Searches all kinds of content. */
export const searchForMain = endpoint<SearchResponse>('/vlmr/web/study/v1.0/searchForMain')
/** The courses of one category. */
export const getSearchCourseList = endpoint<SearchResponse>('/study/v1.0/getSearchCourseList')

// Courses that users give to friends

/** The gift, with the friends who have claimed it. */
export const getGivingCourseDetail = endpoint<CourseGift>('/vlmr/web/study/v1.0/getGivingCourseDetail')
/** Claims the gift. */
export const givingLesson = endpoint<Envelope>('/vlmr/web/study/v1.0/givingLesson')
/** The same for a course of a team column. */
export const getTeamGivingCourseDetail = endpoint<CourseGift>('/vlmr/web/study/getTeamGivingCourseDetail')
/** Claims a course of a team column. */
export const teamGivingLesson = endpoint<Envelope<{ isOverdue?: boolean } | null>>('/vlmr/web/study/teamGivingLesson')

// Gift packages: several free courses

/** Whether the user has claimed the package. */
export const isReceive = endpoint<boolean | null>('/vlmr/web/study/v1.0/isReceive')
/** Claims the package. */
export const collectGiftPackage = endpoint('/vlmr/web/study/v1.0/collectGiftPackage')
/** The courses in the package. */
export const getGiftPackageList = endpoint<{ giftPackagePojoList?: GiftPackageCourse[] } | null>(
  '/vlmr/web/study/v1.0/getGiftPackageList',
)

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  TeacherBrief as getTeacherIntroduction,
  TeacherColumn as getTeacherColumns,
  collectGiftPackage as claimPackage,
  columnProfile as getPosterColumn,
  getWeeklyUpdatesScreen as getWeeklyUpdateFilters,
  givingLesson as claimCourse,
  isReceive as isPackageClaimed,
  teamGivingLesson as claimTeamCourse,
}
