/** The content of the sections on the home tab. Field names are the server's. */

import type { TeacherColumnItem } from './catalogue'
import type { RankedLesson } from './rankings'
import type { WeeklyNewsEntry } from './weeklyNews'

/** Each section has only the field that fits its type. The server omits empty lists. */
export interface SectionContent {
  mainCourseList?: CourseItem[]
  mainTeacherList?: TeacherColumnItem[]
  mainAudioList?: AudioItem[]
  mainVideoList?: VideoItem[]
  mainArticleList?: ArticleItem[]
  mainPublicLectureList?: LectureItem[]
  mainWeeklyUpdatesList?: WeeklyNewsEntry[]
  mainRankListVO?: RankingLists
  /** Despite its name, the card that leads to the columns of teachers. */
  jointBusiness?: TeachersCardRecord
}

export interface TeachersCardRecord {
  teacherLogo: string
  teacherIntroduction: string
}

interface CourseItem {
  courseId: number
  courseLogo?: string
  courseTitle?: string
  expertName?: string
  readCounts?: number
}
interface VideoItem {
  videoId: number
  videoLogo?: string
  videoTitle?: string
  /** Formatted by the server, such as "1.5万". */
  readCountsUnitTenThousand?: string
}
interface ArticleItem {
  articleId: number
  articleLogo?: string
  articleTitle?: string
  articleCreateTime?: number
  /** Formatted by the server, such as "1.5万". */
  readCountsUnitTenThousand?: string
}
interface LectureItem {
  publicLectureId: number
  publicLectureLogo?: string
  publicLectureTitle?: string
  publicLectureCompany?: string
  publicLectureCreateTime?: number
  publicLectureReadCounts?: number
}
interface AudioItem {
  audioId: number
  audioTitle?: string
  audioLogo?: string
  audioCreateTime?: number
}
interface RankingLists {
  courseRankList?: RankedLesson[]
  videoRankList?: RankedLesson[]
  audioRankList?: RankedLesson[]
}
