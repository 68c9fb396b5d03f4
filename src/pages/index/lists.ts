/*
 * Maps four types of home sections to what they show as short lists, turning differently named
 * server records into rows of one shape. A caller looks up the section's type in `lists`, passes
 * the section to `more` for the page behind "全部", and passes its content to `rows`. There,
 * `listIn` picks the list by its name, and `learners` or `published` build the facts. Nothing here
 * navigates or keeps state: targets are returned as data.
 */
import type { TeacherColumnItem } from '@/apis/records/catalogue'
import { SECTION, type HomeSection, type SectionType } from '@/apis/records/home'
import type { IconName } from '@/components/icon/glyphs'
import type { Params } from '@/navigation'
import { farmat } from '@/utils/dates'

/** The sections that are short lists: what their rows show, and where rows and "全部" lead. */

export type Target = [path: string, query?: Params]
interface Row {
  id: number | string
  picture?: string
  title?: string
  /** Under the title. */
  line?: string
  tag?: string
  facts: Fact[]
  open: Target
}
/** With an icon where the text alone wouldn't say what it is. */
interface Fact {
  icon?: IconName
  label?: string
  /** A fact that the server left out has none, and isn't shown. */
  text?: number | string
}
export interface List {
  more(section: HomeSection): Target
  /** People stand upright, everything else lies. */
  upright?: true
  /**
   * Takes the section's content, not the section. A missing list gives no rows instead of an
   * error.
   */
  rows(content: Record<string, unknown>): Row[]
}

/**
 * Only the id is required in these records. Other missing fields reach the row as undefined, so
 * whoever draws it must cope with that.
 */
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
  /**
   * Already a text, unlike the numeric count of a lecture, so `published` accepts both.
   */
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

/** A part of a section's content; servers leave out empty lists. */
export const listIn = <T>(content: Record<string, unknown> | undefined, name: string) => (content?.[name] ?? []) as T[]

/**
 * Compares with undefined, because a count of 0 is a real value: 0 becomes "0人学习", while a missing
 * count leaves the fact without text.
 */
const learners = (count?: number | string): Fact => ({ text: count === undefined ? undefined : `${count}人学习` })
/**
 * An empty date becomes undefined, so that it counts as left out. The reads pass through
 * unchanged, so 0 stays 0.
 */
const published = (time?: number, reads?: number | string): Fact[] => [
  { icon: 'clock', text: farmat(time) || undefined },
  { icon: 'eye', label: '阅读', text: reads },
]

/**
 * Section types without an entry give undefined, so check the result of a lookup before using it.
 */
export const lists: Partial<Record<SectionType, List>> = {
  [SECTION.COURSES]: {
    more: ({ mainColumnId, cateId }) => ['pages/home/curriculum/Curriculum', { columnId: mainColumnId, cateId }],
    rows: (content) =>
      listIn<Course>(content, 'mainCourseList').map((one) => ({
        id: one.courseId,
        picture: one.courseLogo,
        title: one.courseTitle,
        facts: [{ text: one.expertName }, learners(one.readCounts)],
        open: ['pages/home/courseDetail/CourseDetail', { courseId: one.courseId }],
      })),
  },
  [SECTION.TEACHERS]: {
    more: ({ cateId }) => ['pages/home/famousTeacherColumn/famousTeacherColumn', { cateId }],
    upright: true,
    // A row stands for a column, not a person: its id is `columnId`, and `writerId` is passed on
    // as `teacherId`.
    rows: (content) =>
      listIn<TeacherColumnItem>(content, 'mainTeacherList').map((one) => ({
        id: one.columnId,
        picture: one.teacherLogo,
        title: one.expertName,
        line: one.vision,
        tag: one.job,
        facts: [learners(one.readCounts)],
        open: ['pages/home/teachersList/TeachersList', { columnId: one.columnId, teacherId: one.writerId }],
      })),
  },
  [SECTION.ARTICLES]: {
    more: ({ cateId }) => ['pages/home/imageAndTextList/imageAndTextList', { cateId, entry: 'index' }],
    rows: (content) =>
      listIn<Article>(content, 'mainArticleList').map((one) => ({
        id: one.articleId,
        picture: one.articleLogo,
        title: one.articleTitle,
        facts: published(one.articleCreateTime, one.readCountsUnitTenThousand),
        open: ['pages/home/imageAndTextDetails/ImageAndTextDetails', { articleId: one.articleId }],
      })),
  },
  [SECTION.LECTURES]: {
    more: ({ cateId }) => ['pages/home/publicLecture/PublicLecture', { cateId }],
    upright: true,
    rows: (content) =>
      listIn<Lecture>(content, 'mainPublicLectureList').map((one) => ({
        id: one.publicLectureId,
        picture: one.publicLectureLogo,
        title: one.publicLectureTitle,
        line: one.publicLectureCompany,
        facts: published(one.publicLectureCreateTime, one.publicLectureReadCounts),
        open: ['pages/home/publicLectureDetail/PublicLectureDetail', { publicLectureId: one.publicLectureId }],
      })),
  },
}
