import { getCourseDetail } from '@/apis/lessons'
import type { CourseRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { SHARE_TYPE } from '@/features/catalogue/shareTypes'
import { buildLink } from '@/navigation'
import { toCommonLessonFields } from './lesson'
import { LESSON_WITHDRAWN_NOTICE, type LessonKind } from './lessonKind'

/** Configures the detail page for the courses of a gift package: a list of free courses. */
export interface GiftCourseKind extends LessonKind<CourseRecord> {
  /** The path of the page that lists the courses of the package. Shared links lead there too. */
  listPage: string
}

// Existing links rely on the paths, which contain other names for the packages.

export const familyClassKind = createGiftCourseKind({
  path: 'pages/home/healthPackageDetail/HealthPackageDetail',
  listPage: 'pages/home/healthPackage/HealthPackage',
  itemType: ITEM_TYPE.FAMILY_CLASS_COURSE,
  shareType: SHARE_TYPE.FAMILY_CLASS,
})

export const growthCampKind = createGiftCourseKind({
  path: 'pages/home/childrenDayDetail/ChildrenDayDetail',
  listPage: 'pages/home/childrenPage/ChildrenPage',
  itemType: ITEM_TYPE.GROWTH_CAMP_COURSE,
  shareType: SHARE_TYPE.GROWTH_CAMP,
})

type PackageOptions = Pick<GiftCourseKind, 'path' | 'listPage' | 'itemType' | 'shareType'>

function createGiftCourseKind(packageOptions: PackageOptions): GiftCourseKind {
  return {
    ...packageOptions,
    idParams: ['courseId'],
    load: ({ id }) => getCourseDetail({ courseId: id }),
    toLesson: (record) => ({
      ...toCommonLessonFields(record),
      title: record.courseTitle,
      picture: record.courseLogo,
      audio: record,
      sections: [{ html: record.courseContent }],
      // Shared links lead to the whole package, so they must not show the title of this course.
      sharePreview: undefined,
    }),
    withdrawnNotice: LESSON_WITHDRAWN_NOTICE,
    boardTitle: '学员作业',
    studyReportType: 'article', // In these reports, the server calls a course an article.
    writePage: { title: '写作业', type: 'course', isPhoneOptional: true },
    getShareTarget: () => ({ path: buildLink(packageOptions.listPage) }),
  }
}
