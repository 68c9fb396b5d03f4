/** The server numbers the kinds of items. This file holds everything that differs between them. */
interface Kind {
  /** What play counts and completion reports call the item. Without it neither is sent. */
  reportedAs?: 'course' | 'article' | 'audio' | 'publicLecture' | 'team'
  /** The item's own page, with the name of the query parameter that takes the item's id. */
  detailPage?: [path: string, idParameter: string]
  /** The detail page looks different for this kind, so it also gets the type as `typeId`. */
  detailPageNeedsType?: true
  /** The page to which the detail page leads back. */
  listPage?: string
  /** To which endpoint the listening time is reported. Without it the time isn't reported. */
  timeReport?: 'study' | 'practice'
  /** The campaign task that the user fulfils by listening to the end. */
  campaignTask?: 'listen' | 'course' | 'zarvicTraining'
}

const COURSE: Kind = {
  reportedAs: 'course',
  detailPage: ['pages/home/courseDetail/CourseDetail', 'courseId'],
  timeReport: 'study',
}
const ARTICLE: Kind = {
  reportedAs: 'article',
  detailPage: ['pages/home/imageAndTextDetails/ImageAndTextDetails', 'articleId'],
  timeReport: 'study',
}
const AUDIO: Kind = {
  reportedAs: 'audio',
  detailPage: ['pages/home/audioDetail/audioDetail', 'audioId'],
  timeReport: 'study',
}
const PUBLIC_LECTURE: Kind = {
  reportedAs: 'publicLecture',
  detailPage: ['pages/home/publicLectureDetail/PublicLectureDetail', 'publicLectureId'],
  timeReport: 'study',
}
/** A course of a practical class. */
const CLASS_COURSE: Kind = {
  reportedAs: 'course',
  detailPage: ['pages/practicalUser/learnCouseDetail/LearnCouseDetail', 'courseId'],
  listPage: 'pages/practicalUser/registeredHome/RegisteredHome',
  timeReport: 'practice',
  campaignTask: 'course',
}

const AUDIO_LIST = 'pages/home/dayClassList/dayClassList'
const FAVOURITES = 'pages/profile/collectList/CollectList'
export const COLUMN_PAGE = 'pages/home/curriculum/Curriculum'
export const TEACHER_PAGE = 'pages/home/teachersList/TeachersList'

export const COURSE_TYPE = 1
/** A lesson of the branded programme, or of a practical class as its teachers see it. */
export const CLASS_LESSON_TYPE = 11
/** A contestant's story in a lecture training. */
export const LECTURE_STORY_TYPE = 13
export const CAMP_LESSON_TYPE = 14
export const TEAM_COURSE_TYPE = 16
/** A teacher introduces a column. The item's id is then the id of the recording. Courses in rankings have the same type. */
export const COLUMN_INTRODUCTION_TYPE = 20
/** An item of the weekly news can hold any content; its resource type says which. */
export const WEEKLY_NEWS_TYPE = 29

const kinds: Record<number, Kind> = {
  [COURSE_TYPE]: { ...COURSE, listPage: COLUMN_PAGE, campaignTask: 'course' },
  2: { ...ARTICLE, listPage: 'pages/home/imageAndTextList/imageAndTextList' },
  3: { ...AUDIO, listPage: AUDIO_LIST, campaignTask: 'listen' },
  4: { ...PUBLIC_LECTURE, listPage: 'pages/home/publicLecture/PublicLecture' },
  // The same four, opened from the favourites.
  5: { ...COURSE, detailPageNeedsType: true, listPage: FAVOURITES, campaignTask: 'course' },
  6: { ...ARTICLE, detailPageNeedsType: true, listPage: FAVOURITES },
  7: { ...AUDIO, detailPageNeedsType: true, listPage: FAVOURITES, campaignTask: 'listen' },
  8: { ...PUBLIC_LECTURE, detailPageNeedsType: true, listPage: FAVOURITES },
  // Courses of packages.
  9: {
    ...COURSE,
    detailPage: ['pages/home/healthPackageDetail/HealthPackageDetail', 'courseId'],
    listPage: 'pages/home/healthPackage/HealthPackage',
    campaignTask: 'course',
  },
  10: {
    ...COURSE,
    detailPage: ['pages/home/childrenDayDetail/ChildrenDayDetail', 'courseId'],
    listPage: 'pages/home/childrenPage/ChildrenPage',
    campaignTask: 'course',
  },
  // Practical classes.
  [CLASS_LESSON_TYPE]: { ...CLASS_COURSE, detailPage: undefined },
  12: CLASS_COURSE,
  17: CLASS_COURSE,
  // Trainings and teams.
  [LECTURE_STORY_TYPE]: { timeReport: 'study' },
  [CAMP_LESSON_TYPE]: {
    detailPage: ['pages/home/zarvicTrainingDetail/ZarvicTrainingDetail', 'id'],
    listPage: 'pages/home/zarvicTrainingList/ZarvicTrainingList',
    campaignTask: 'zarvicTraining',
  },
  [TEAM_COURSE_TYPE]: {
    reportedAs: 'team',
    detailPage: ['pages/team/teamDetail/TeamDetail', 'courseId'],
    listPage: 'pages/team/teamServiceDetails/TeamServiceDetails',
    timeReport: 'study',
  },
  // Lists in messages, and rankings.
  18: { ...AUDIO, detailPageNeedsType: true, listPage: AUDIO_LIST },
  19: { ...COURSE, detailPageNeedsType: true, listPage: COLUMN_PAGE },
  [COLUMN_INTRODUCTION_TYPE]: { ...COURSE, detailPageNeedsType: true },
  21: { ...AUDIO, detailPageNeedsType: true },
  // The review of an earlier class.
  22: { detailPage: ['pages/practicalUser/previousReview/courseDetail/index', 'courseId'], detailPageNeedsType: true },
  // A recording without a page of its own.
  30: { reportedAs: 'audio', timeReport: 'study' },
}

/** What items of the weekly news hold: the item type for each resource type. */
const typeOfResource: Record<number, number> = { 1: 1, 2: 1, 3: 3, 5: 2, 7: 4 }

type TypedItem = { type: number; resourceType?: number | string }

/** The type of an item; for the weekly news, the type of what the item holds. */
export const getContentType = ({ type, resourceType }: TypedItem): number | undefined =>
  type === WEEKLY_NEWS_TYPE ? typeOfResource[Number(resourceType)] : type

const defaultKind: Kind = { timeReport: 'study' }
export const getKind = (item: TypedItem): Kind => kinds[getContentType(item) ?? 0] ?? defaultKind

const listPagesOfKinds = Object.values(kinds).flatMap(({ listPage }) => listPage ?? [])
/** All pages that list lessons. The home page of a practical class isn't one: it shows much more. */
export const listPages = new Set([
  ...listPagesOfKinds.filter((page) => page !== CLASS_COURSE.listPage),
  TEACHER_PAGE,
  'pages/profile/examRegistration/practicalClass/registrationList',
])
