import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseDetail } from '@/apis/study'
import { linkTo, WITHDRAWN, type DetailKind } from './kind'
import { commonOf } from './lesson'

export interface GiftCourseKind extends DetailKind<CourseRecord> {
  /** The package's list: its catalogue, and what a share leads to. */
  list: string
}

const giftCourse = (own: Pick<GiftCourseKind, 'path' | 'list' | 'play' | 'shareType'>): GiftCourseKind => ({
  ...own,
  ids: ['courseId'],
  load: ({ id }) => getCourseDetail({ courseId: id }),
  lessonOf: (record) => ({
    ...commonOf(record),
    title: record.courseTitle,
    picture: record.courseLogo,
    sound: record,
    texts: [{ html: record.courseContent }],
    words: undefined,
  }),
  withdrawn: WITHDRAWN,
  board: '学员作业',
  mark: 'article',
  write: { title: '写作业', type: 'course', withoutPhone: true },
  shared: () => ({ path: linkTo(own.list) }),
})

export const familyClassCourse = giftCourse({
  path: 'pages/home/healthPackageDetail/HealthPackageDetail',
  list: 'pages/home/healthPackage/HealthPackage',
  play: 9,
  shareType: 14,
})

export const growthCampCourse = giftCourse({
  path: 'pages/home/childrenDayDetail/ChildrenDayDetail',
  list: 'pages/home/childrenPage/ChildrenPage',
  play: 10,
  shareType: 18,
})
