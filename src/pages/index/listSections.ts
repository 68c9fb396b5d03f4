/** The sections of the home tab that are short lists. Here, the server's records become rows for `ListSection`. */

import { SECTION_TYPE, type HomeSection, type SectionType } from '@/apis/records/home'
import type { SectionContent } from '@/apis/records/homeSections'
import type { IconName } from '@/components/icon/glyphs'
import type { Params } from '@/navigation'
import { formatDay } from '@/utils/dates'
import { toList } from '@/utils/lists'

export interface ListSectionConfig {
  /** The page with the whole list, which the button "全部" opens. */
  getListPage(section: HomeSection): PageLink
  hasPortraitPictures?: true
  getRows(content: SectionContent): Row[]
}

/** The arguments for `push`. */
export type PageLink = [path: string, query?: Params]

interface Row {
  id: number | string
  picture?: string
  title?: string
  subtitle?: string
  tag?: string
  /** Short texts below the title, such as the date. */
  details: Detail[]
  link: PageLink
}
interface Detail {
  icon?: IconName
  /** Describes the icon for screen readers. */
  label?: string
  /** If the server hasn't sent the value, the text is missing or empty. Then the icon is hidden, too. */
  text?: string
}

export const listSectionConfigs: Partial<Record<SectionType, ListSectionConfig>> = {
  [SECTION_TYPE.COURSES]: {
    getListPage: ({ mainColumnId, cateId }) => ['pages/home/curriculum/Curriculum', { columnId: mainColumnId, cateId }],
    getRows: ({ mainCourseList: courses }) =>
      toList(courses).map((course) => ({
        id: course.courseId,
        picture: course.courseLogo,
        title: course.courseTitle,
        details: [{ text: course.expertName }, getStudentCountDetail(course.readCounts)],
        link: ['pages/home/courseDetail/CourseDetail', { courseId: course.courseId }],
      })),
  },
  [SECTION_TYPE.TEACHERS]: {
    getListPage: ({ cateId }) => ['pages/home/famousTeacherColumn/famousTeacherColumn', { cateId }],
    hasPortraitPictures: true,
    // Each teacher has a column, which is a series of courses.
    getRows: ({ mainTeacherList: columns }) =>
      toList(columns).map((column) => ({
        id: column.columnId,
        picture: column.teacherLogo,
        title: column.expertName,
        subtitle: column.vision,
        tag: column.job,
        details: [getStudentCountDetail(column.readCounts)],
        link: ['pages/home/teachersList/TeachersList', { columnId: column.columnId, teacherId: column.writerId }],
      })),
  },
  [SECTION_TYPE.ARTICLES]: {
    getListPage: ({ cateId }) => ['pages/home/imageAndTextList/imageAndTextList', { cateId, entry: 'index' }],
    getRows: ({ mainArticleList: articles }) =>
      toList(articles).map((article) => ({
        id: article.articleId,
        picture: article.articleLogo,
        title: article.articleTitle,
        details: getDateAndReaderDetails(article.articleCreateTime, article.readCountsUnitTenThousand),
        link: ['pages/home/imageAndTextDetails/ImageAndTextDetails', { articleId: article.articleId }],
      })),
  },
  [SECTION_TYPE.LECTURES]: {
    getListPage: ({ cateId }) => ['pages/home/publicLecture/PublicLecture', { cateId }],
    hasPortraitPictures: true,
    getRows: ({ mainPublicLectureList: lectures }) =>
      toList(lectures).map((lecture) => ({
        id: lecture.publicLectureId,
        picture: lecture.publicLectureLogo,
        title: lecture.publicLectureTitle,
        subtitle: lecture.publicLectureCompany,
        details: getDateAndReaderDetails(lecture.publicLectureCreateTime, lecture.publicLectureReadCounts),
        link: ['pages/home/publicLectureDetail/PublicLectureDetail', { publicLectureId: lecture.publicLectureId }],
      })),
  },
}

function getStudentCountDetail(count?: number | string): Detail {
  return { text: count !== undefined ? `${count}人学习` : '' }
}

function getDateAndReaderDetails(publishedAt?: number, readerCount?: number | string): Detail[] {
  return [
    { icon: 'clock', text: formatDay(publishedAt) },
    { icon: 'eye', label: '阅读', text: readerCount?.toString() },
  ]
}
