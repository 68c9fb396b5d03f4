import type { TeacherColumnItem } from '@/apis/records/catalogue'
import { SECTION_TYPE, type HomeSection, type SectionType } from '@/apis/records/home'
import type { IconName } from '@/components/icon/glyphs'
import type { Params } from '@/navigation'
import { getDateToDay } from '@/utils/dates'

/** The sections of the home tab that are short lists. Here, the server's records become rows for `ListSection`. */

export interface ListSectionType {
  /** The page with the whole list, which the button "全部" opens. */
  getListPage(section: HomeSection): PageLink
  /** The pictures are higher than wide. */
  isPortrait?: true
  getRows(content: SectionContent): Row[]
}

/** The arguments for `push`. */
export type PageLink = [path: string, query?: Params]
type SectionContent = Record<string, unknown>

interface Row {
  id: number | string
  picture?: string
  title?: string
  subtitle?: string
  tag?: string
  facts: Fact[]
  link: PageLink
}
interface Fact {
  icon?: IconName
  /** Describes the icon for screen readers. */
  label?: string
  /** If this is missing, the fact isn't shown. */
  text?: number | string
}

// The server's records. Their field names are the server's.

interface Course {
  courseId: number
  courseLogo?: string
  courseTitle?: string
  expertName?: string
  readCounts?: number
}
interface Article {
  articleId: number
  articleLogo?: string
  articleTitle?: string
  articleCreateTime?: number
  /** Formatted by the server, such as "1.5万". */
  readCountsUnitTenThousand?: string
}
interface Lecture {
  publicLectureId: number
  publicLectureLogo?: string
  publicLectureTitle?: string
  publicLectureCompany?: string
  publicLectureCreateTime?: number
  publicLectureReadCounts?: number
}

/** Returns a list from a section's content. The server omits empty lists. */
export const getContentList = <T>(content: SectionContent | undefined, name: string) => (content?.[name] ?? []) as T[]

const toStudentCount = (count?: number | string): Fact => ({
  text: count === undefined ? undefined : `${count}人学习`,
})
const toPublicationFacts = (publishedAt?: number, readCount?: number | string): Fact[] => [
  { icon: 'clock', text: getDateToDay(publishedAt) || undefined },
  { icon: 'eye', label: '阅读', text: readCount },
]

export const listSections: Partial<Record<SectionType, ListSectionType>> = {
  [SECTION_TYPE.COURSES]: {
    getListPage: ({ mainColumnId, cateId }) => ['pages/home/curriculum/Curriculum', { columnId: mainColumnId, cateId }],
    getRows: (content) =>
      getContentList<Course>(content, 'mainCourseList').map((course) => ({
        id: course.courseId,
        picture: course.courseLogo,
        title: course.courseTitle,
        facts: [{ text: course.expertName }, toStudentCount(course.readCounts)],
        link: ['pages/home/courseDetail/CourseDetail', { courseId: course.courseId }],
      })),
  },
  [SECTION_TYPE.TEACHERS]: {
    getListPage: ({ cateId }) => ['pages/home/famousTeacherColumn/famousTeacherColumn', { cateId }],
    isPortrait: true,
    getRows: (content) =>
      getContentList<TeacherColumnItem>(content, 'mainTeacherList').map((column) => ({
        id: column.columnId,
        picture: column.teacherLogo,
        title: column.expertName,
        subtitle: column.vision,
        tag: column.job,
        facts: [toStudentCount(column.readCounts)],
        link: ['pages/home/teachersList/TeachersList', { columnId: column.columnId, teacherId: column.writerId }],
      })),
  },
  [SECTION_TYPE.ARTICLES]: {
    getListPage: ({ cateId }) => ['pages/home/imageAndTextList/imageAndTextList', { cateId, entry: 'index' }],
    getRows: (content) =>
      getContentList<Article>(content, 'mainArticleList').map((article) => ({
        id: article.articleId,
        picture: article.articleLogo,
        title: article.articleTitle,
        facts: toPublicationFacts(article.articleCreateTime, article.readCountsUnitTenThousand),
        link: ['pages/home/imageAndTextDetails/ImageAndTextDetails', { articleId: article.articleId }],
      })),
  },
  [SECTION_TYPE.LECTURES]: {
    getListPage: ({ cateId }) => ['pages/home/publicLecture/PublicLecture', { cateId }],
    isPortrait: true,
    getRows: (content) =>
      getContentList<Lecture>(content, 'mainPublicLectureList').map((lecture) => ({
        id: lecture.publicLectureId,
        picture: lecture.publicLectureLogo,
        title: lecture.publicLectureTitle,
        subtitle: lecture.publicLectureCompany,
        facts: toPublicationFacts(lecture.publicLectureCreateTime, lecture.publicLectureReadCounts),
        link: ['pages/home/publicLectureDetail/PublicLectureDetail', { publicLectureId: lecture.publicLectureId }],
      })),
  },
}
