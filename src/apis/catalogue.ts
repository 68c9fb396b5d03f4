/** Endpoints for lists of lessons and columns, for the search, and for courses that users give to each other. */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type {
  ArticleListPage,
  AudioListPage,
  ColumnProfileInfo,
  CourseListPage,
  GiftPackageCourse,
  GivingCourseDetail,
  LectureListPage,
  SearchResponse,
  TeacherColumnPage,
  TeacherCourseListPage,
  TeacherIntroduction,
  VideoListPage,
  WeeklyFilter,
  WeeklyPage,
} from './records/catalogue'

export const getCourseList = endpoint<CourseListPage>('/vlmr/web/study/v1.0/getCourseList')
export const getFamousTeacherCourseList = endpoint<TeacherCourseListPage>(
  '/vlmr/web/study/v1.0/getFamousTeacherCourseList',
)

export const isReceive = endpoint<boolean | null>('/vlmr/web/study/v1.0/isReceive')
export const collectGiftPackage = endpoint('/vlmr/web/study/v1.0/collectGiftPackage')
export const getGiftPackageList = endpoint<{ giftPackagePojoList?: GiftPackageCourse[] } | null>(
  '/vlmr/web/study/v1.0/getGiftPackageList',
)

export const getGivingCourseDetail = endpoint<GivingCourseDetail>('/vlmr/web/study/v1.0/getGivingCourseDetail')
export const givingLesson = endpoint<Envelope>('/vlmr/web/study/v1.0/givingLesson')
export const getTeamGivingCourseDetail = endpoint<GivingCourseDetail>('/vlmr/web/study/getTeamGivingCourseDetail')
export const teamGivingLesson = endpoint<Envelope<{ isOverdue?: boolean } | null>>('/vlmr/web/study/teamGivingLesson')

export const columnProfile = endpoint<ColumnProfileInfo>('/vlmr/web/study/columnProfile')

export const searchForMain = endpoint<SearchResponse>('/vlmr/web/study/v1.0/searchForMain')
export const getSearchCourseList = endpoint<SearchResponse>('/study/v1.0/getSearchCourseList')

export const getAudioList = endpoint<AudioListPage>('/vlmr/web/study/v1.0/getAudioList')
export const getArticleList = endpoint<ArticleListPage>('/vlmr/web/study/v1.0/getArticleList')
export const getVideoList = endpoint<VideoListPage>('/vlmr/web/study/v1.0/getVideoList')
export const getPublicLectureList = endpoint<LectureListPage>('/vlmr/web/study/v1.0/getPublicLectureList')

export const TeacherColumn = endpoint<TeacherColumnPage>('/vlmr/web/study/v1.0/TeacherColumn')
export const TeacherBrief = endpoint<TeacherIntroduction>('/vlmr/web/study/v1.0/TeacherBrief')

export const getWeeklyUpdatesScreen = endpoint<WeeklyFilter[] | null>('/vlmr/web/study/4.1.405/getWeeklyUpdatesScreen')
export const getWeeklyUpdates = endpoint<WeeklyPage>('/vlmr/web/study/4.1.405/getWeeklyUpdates')
