import { getCourseDetail } from '@/apis/lessons'
import type { CourseRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { toCommonFields } from './lesson'
import { COURSE_WITHDRAWN, type LessonKind } from './lessonKind'

/** A course that belongs to a gift package. */
export interface GiftCourseKind extends LessonKind<CourseRecord> {
  /** The path of the page that lists the package's courses. Shared links lead there too. */
  listPage: string
}

/** The numbers of the server's share settings for the two packages. */
const SHARE_TYPE = { FAMILY_CLASS: 14, GROWTH_CAMP: 18 }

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

function createGiftCourseKind({ path, listPage, itemType, shareType }: PackageOptions): GiftCourseKind {
  return {
    path,
    listPage,
    itemType,
    shareType,
    idParams: ['courseId'],
    load: ({ id }) => getCourseDetail({ courseId: id }),
    toLesson: (record) => ({
      ...toCommonFields(record),
      title: record.courseTitle,
      picture: record.courseLogo,
      audio: record,
      texts: [{ html: record.courseContent }],
      // Shared links lead to the list of the package, so the texts have to come from the server's share settings.
      shareTexts: undefined,
    }),
    withdrawnNotice: COURSE_WITHDRAWN,
    boardTitle: '学员作业',
    studyKind: 'article',
    writePage: { title: '写作业', type: 'course', isPhoneOptional: true },
    getShareTarget: () => ({ path: buildLink(listPage) }),
  }
}
