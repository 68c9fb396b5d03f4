/** What the server sends for the sections of the home tab. Field names are the server's. */

import type { TeacherColumnItem } from '@/apis/records/catalogue'
import type { WeeklyNewsEntry } from '@/apis/records/weeklyNews'

interface CourseItem {
  courseId: number
  courseLogo?: string
  courseTitle?: string
  expertName?: string
  readCounts?: number
}
interface VideoItem {
  videoId: number
  videoLogo: string
  videoTitle: string
  /** Formatted by the server, such as "1.5万". */
  readCountsUnitTenThousand: string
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

/** The types of the items in each list. A section has only the list that fits its type. */
interface ListItems {
  mainCourseList: CourseItem
  mainTeacherList: TeacherColumnItem
  mainAudioList: AudioItem
  mainVideoList: VideoItem
  mainArticleList: ArticleItem
  mainPublicLectureList: LectureItem
  mainWeeklyUpdatesList: WeeklyNewsEntry
}

/** The `relevanceContent` of a section. */
export type SectionContent = Record<string, unknown> | undefined

/** Returns a list from a section's content. The server omits empty lists. */
export const getContentList = <Name extends keyof ListItems>(content: SectionContent, name: Name) =>
  (content?.[name] ?? []) as Array<ListItems[Name]>
