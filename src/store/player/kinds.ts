import { ITEM_TYPE } from '@/apis/records/player'

/**
 * Everything in which the types of items differ, apart from how the server finds them. `ITEM_TYPE` explains the types.
 */
interface Kind {
  /** What play counts and completion reports call the item. If it is missing, neither is sent. */
  reportedAs?: 'course' | 'article' | 'audio' | 'publicLecture' | 'team'
  /** The page that shows the item. `idParam` is the query parameter in which it expects the item's id. */
  detailPage?: { path: string; idParam: string }
  /** The detail page looks different for this type, so it also gets the type as `typeId`. */
  detailPageNeedsType?: true
  /** The page to which the detail page leads back. */
  listPage?: string
  /** To which endpoint the listening time is reported. If it is missing, the time isn't reported. */
  timeReport?: 'study' | 'practice'
  /** The campaign task that the user fulfills by listening to the end. */
  campaignTask?: 'listen' | 'course' | 'zarvicTraining'
}

const COURSE: Kind = {
  reportedAs: 'course',
  detailPage: { path: 'pages/home/courseDetail/CourseDetail', idParam: 'courseId' },
  timeReport: 'study',
}
const ARTICLE: Kind = {
  reportedAs: 'article',
  detailPage: { path: 'pages/home/imageAndTextDetails/ImageAndTextDetails', idParam: 'articleId' },
  timeReport: 'study',
}
const AUDIO: Kind = {
  reportedAs: 'audio',
  detailPage: { path: 'pages/home/audioDetail/audioDetail', idParam: 'audioId' },
  timeReport: 'study',
}
const PUBLIC_LECTURE: Kind = {
  reportedAs: 'publicLecture',
  detailPage: { path: 'pages/home/publicLectureDetail/PublicLectureDetail', idParam: 'publicLectureId' },
  timeReport: 'study',
}

const CLASS_HOME_PAGE = 'pages/practicalUser/registeredHome/RegisteredHome'
/** An audio course of a practical class. */
const CLASS_COURSE: Kind = {
  reportedAs: 'course',
  detailPage: { path: 'pages/practicalUser/learnCouseDetail/LearnCouseDetail', idParam: 'courseId' },
  listPage: CLASS_HOME_PAGE,
  timeReport: 'practice',
  campaignTask: 'course',
}

const AUDIO_LIST_PAGE = 'pages/home/dayClassList/dayClassList'
const FAVORITES_PAGE = 'pages/profile/collectList/CollectList'
export const COLUMN_PAGE = 'pages/home/curriculum/Curriculum'
export const TEACHER_PAGE = 'pages/home/teachersList/TeachersList'

const kinds: Record<number, Kind> = {
  [ITEM_TYPE.COURSE]: { ...COURSE, listPage: COLUMN_PAGE, campaignTask: 'course' },
  [ITEM_TYPE.ARTICLE]: { ...ARTICLE, listPage: 'pages/home/imageAndTextList/imageAndTextList' },
  [ITEM_TYPE.AUDIO]: { ...AUDIO, listPage: AUDIO_LIST_PAGE, campaignTask: 'listen' },
  [ITEM_TYPE.PUBLIC_LECTURE]: { ...PUBLIC_LECTURE, listPage: 'pages/home/publicLecture/PublicLecture' },

  [ITEM_TYPE.FAVORITE_COURSE]: {
    ...COURSE,
    detailPageNeedsType: true,
    listPage: FAVORITES_PAGE,
    campaignTask: 'course',
  },
  [ITEM_TYPE.FAVORITE_ARTICLE]: { ...ARTICLE, detailPageNeedsType: true, listPage: FAVORITES_PAGE },
  [ITEM_TYPE.FAVORITE_AUDIO]: {
    ...AUDIO,
    detailPageNeedsType: true,
    listPage: FAVORITES_PAGE,
    campaignTask: 'listen',
  },
  [ITEM_TYPE.FAVORITE_LECTURE]: { ...PUBLIC_LECTURE, detailPageNeedsType: true, listPage: FAVORITES_PAGE },

  [ITEM_TYPE.FAMILY_CLASS_COURSE]: {
    ...COURSE,
    detailPage: { path: 'pages/home/healthPackageDetail/HealthPackageDetail', idParam: 'courseId' },
    listPage: 'pages/home/healthPackage/HealthPackage',
    campaignTask: 'course',
  },
  [ITEM_TYPE.GROWTH_CAMP_COURSE]: {
    ...COURSE,
    detailPage: { path: 'pages/home/childrenDayDetail/ChildrenDayDetail', idParam: 'courseId' },
    listPage: 'pages/home/childrenPage/ChildrenPage',
    campaignTask: 'course',
  },

  [ITEM_TYPE.CLASS_LESSON]: { ...CLASS_COURSE, detailPage: undefined },
  [ITEM_TYPE.SCHEDULED_COURSE]: CLASS_COURSE,
  [ITEM_TYPE.ELECTIVE_COURSE]: CLASS_COURSE,
  [ITEM_TYPE.CLASS_REVIEW]: {
    detailPage: { path: 'pages/practicalUser/previousReview/courseDetail/index', idParam: 'courseId' },
    detailPageNeedsType: true,
  },
  [ITEM_TYPE.EXCELLENT_ARTICLE]: { reportedAs: 'audio', timeReport: 'study' },

  [ITEM_TYPE.LECTURE_STORY]: { timeReport: 'study' },
  [ITEM_TYPE.CAMP_LESSON]: {
    detailPage: { path: 'pages/home/zarvicTrainingDetail/ZarvicTrainingDetail', idParam: 'id' },
    listPage: 'pages/home/zarvicTrainingList/ZarvicTrainingList',
    campaignTask: 'zarvicTraining',
  },
  [ITEM_TYPE.TEAM_COURSE]: {
    reportedAs: 'team',
    detailPage: { path: 'pages/team/teamDetail/TeamDetail', idParam: 'courseId' },
    listPage: 'pages/team/teamServiceDetails/TeamServiceDetails',
    timeReport: 'study',
  },

  [ITEM_TYPE.LISTED_AUDIO]: { ...AUDIO, detailPageNeedsType: true, listPage: AUDIO_LIST_PAGE },
  [ITEM_TYPE.LISTED_COURSE]: { ...COURSE, detailPageNeedsType: true, listPage: COLUMN_PAGE },
  [ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE]: { ...COURSE, detailPageNeedsType: true },
  [ITEM_TYPE.RANKED_AUDIO]: { ...AUDIO, detailPageNeedsType: true },
}

const DEFAULT_KIND: Kind = { timeReport: 'study' }

/**
 * An entry of the weekly news contains a lesson, an article or the like. These are the
 * types of the content, by `resourceType`.
 */
const CONTENT_TYPES: Record<number, number> = {
  1: ITEM_TYPE.COURSE,
  2: ITEM_TYPE.COURSE,
  3: ITEM_TYPE.AUDIO,
  5: ITEM_TYPE.ARTICLE,
  7: ITEM_TYPE.PUBLIC_LECTURE,
}

type TypedItem = { type: number; resourceType?: number | string }

/** Returns the item's type or, for an entry of the weekly news, the type of its content. */
export const getContentType = ({ type, resourceType }: TypedItem): number | undefined =>
  type === ITEM_TYPE.WEEKLY_NEWS ? CONTENT_TYPES[Number(resourceType)] : type

export function getKind(item: TypedItem): Kind {
  const contentType = getContentType(item)
  return (contentType && kinds[contentType]) || DEFAULT_KIND
}

const allListPages = Object.values(kinds).flatMap(({ listPage }) => listPage ?? [])
/** All pages that list lessons. The home page of a practical class isn't one of them, since it shows much more. */
export const listPages = new Set([
  ...allListPages.filter((page) => page !== CLASS_HOME_PAGE),
  TEACHER_PAGE,
  'pages/profile/examRegistration/practicalClass/registrationList',
])
