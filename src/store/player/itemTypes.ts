import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'

/** What the app does with the items of one type: which pages it opens, and what it reports to the server. */
interface ItemTypeSettings {
  /**
   * What play counts and completion reports call the item. If it is missing, neither is sent. Completion reports call
   * the courses of teams `course`, like all others.
   */
  reportedAs?: 'course' | 'article' | 'audio' | 'publicLecture' | 'team'
  /** The page that shows the item. `idParam` is the query parameter in which it expects the item's id. */
  detailPage?: { path: string; idParam: string }
  /** If true, the detail page also gets the type as `typeId`, because it looks different for this type. */
  detailPageNeedsType?: true
  /** The page with the list of such items, to which the detail page leads back. */
  listPage?: string
  /**
   * Whether the listening time counts for the user's own study time, or for that of a student of a practical class. If
   * it is missing, the time isn't reported.
   */
  timeReport?: 'study' | 'practice'
  /** The campaign task that the user completes by listening to the end. */
  campaignTask?: 'listen' | 'course' | 'zarvicTraining'
}

const COURSE_SETTINGS: ItemTypeSettings = {
  reportedAs: 'course',
  detailPage: { path: 'pages/home/courseDetail/CourseDetail', idParam: 'courseId' },
  timeReport: 'study',
}
const ARTICLE_SETTINGS: ItemTypeSettings = {
  reportedAs: 'article',
  detailPage: { path: 'pages/home/imageAndTextDetails/ImageAndTextDetails', idParam: 'articleId' },
  timeReport: 'study',
}
const AUDIO_SETTINGS: ItemTypeSettings = {
  reportedAs: 'audio',
  detailPage: { path: 'pages/home/audioDetail/audioDetail', idParam: 'audioId' },
  timeReport: 'study',
}
const PUBLIC_LECTURE_SETTINGS: ItemTypeSettings = {
  reportedAs: 'publicLecture',
  detailPage: { path: 'pages/home/publicLectureDetail/PublicLectureDetail', idParam: 'publicLectureId' },
  timeReport: 'study',
}

export const CLASS_HOME_PAGE = 'pages/practicalUser/registeredHome/RegisteredHome'

/** An audio course of a practical class. */
const CLASS_COURSE_SETTINGS: ItemTypeSettings = {
  reportedAs: 'course',
  detailPage: { path: 'pages/practicalUser/learnCouseDetail/LearnCouseDetail', idParam: 'courseId' },
  listPage: CLASS_HOME_PAGE,
  timeReport: 'practice',
  campaignTask: 'course',
}

const AUDIO_LIST_PAGE = 'pages/home/dayClassList/dayClassList'
const FAVORITES_PAGE = 'pages/profile/collectList/CollectList'
export const COLUMN_PAGE = 'pages/home/curriculum/Curriculum'

/** The settings of each `ITEM_TYPE`, which explains the types. */
export const settingsByType: Record<number, ItemTypeSettings> = {
  // Started from the usual list of such items
  [ITEM_TYPE.COURSE]: { ...COURSE_SETTINGS, listPage: COLUMN_PAGE, campaignTask: 'course' },
  [ITEM_TYPE.ARTICLE]: { ...ARTICLE_SETTINGS, listPage: 'pages/home/imageAndTextList/imageAndTextList' },
  [ITEM_TYPE.AUDIO]: { ...AUDIO_SETTINGS, listPage: AUDIO_LIST_PAGE, campaignTask: 'listen' },
  [ITEM_TYPE.PUBLIC_LECTURE]: { ...PUBLIC_LECTURE_SETTINGS, listPage: 'pages/home/publicLecture/PublicLecture' },

  // Started from the favorites
  [ITEM_TYPE.FAVORITE_COURSE]: {
    ...COURSE_SETTINGS,
    detailPageNeedsType: true,
    listPage: FAVORITES_PAGE,
    campaignTask: 'course',
  },
  [ITEM_TYPE.FAVORITE_ARTICLE]: { ...ARTICLE_SETTINGS, detailPageNeedsType: true, listPage: FAVORITES_PAGE },
  [ITEM_TYPE.FAVORITE_AUDIO]: {
    ...AUDIO_SETTINGS,
    detailPageNeedsType: true,
    listPage: FAVORITES_PAGE,
    campaignTask: 'listen',
  },
  [ITEM_TYPE.FAVORITE_LECTURE]: { ...PUBLIC_LECTURE_SETTINGS, detailPageNeedsType: true, listPage: FAVORITES_PAGE },

  // Courses of the free packages
  [ITEM_TYPE.FAMILY_CLASS_COURSE]: {
    ...COURSE_SETTINGS,
    detailPage: { path: 'pages/home/healthPackageDetail/HealthPackageDetail', idParam: 'courseId' },
    listPage: 'pages/home/healthPackage/HealthPackage',
    campaignTask: 'course',
  },
  [ITEM_TYPE.GROWTH_CAMP_COURSE]: {
    ...COURSE_SETTINGS,
    detailPage: { path: 'pages/home/childrenDayDetail/ChildrenDayDetail', idParam: 'courseId' },
    listPage: 'pages/home/childrenPage/ChildrenPage',
    campaignTask: 'course',
  },

  // Lessons of practical classes
  [ITEM_TYPE.CLASS_LESSON]: { ...CLASS_COURSE_SETTINGS, detailPage: undefined }, // a tap on the player opens nothing
  [ITEM_TYPE.SCHEDULED_COURSE]: CLASS_COURSE_SETTINGS,
  [ITEM_TYPE.ELECTIVE_COURSE]: CLASS_COURSE_SETTINGS,
  [ITEM_TYPE.CLASS_REVIEW_LESSON]: {
    detailPage: { path: 'pages/practicalUser/previousReview/courseDetail/index', idParam: 'courseId' },
    detailPageNeedsType: true,
  },
  [ITEM_TYPE.CLASS_REVIEW_ARTICLE]: { reportedAs: 'audio', timeReport: 'study' }, // counted as audio

  // Lessons of contests, training camps and teams
  [ITEM_TYPE.CONTEST_STORY]: { timeReport: 'study' },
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

  // Started from other lists, where no campaign has a task
  [ITEM_TYPE.LISTED_AUDIO]: { ...AUDIO_SETTINGS, detailPageNeedsType: true, listPage: AUDIO_LIST_PAGE },
  [ITEM_TYPE.LISTED_COURSE]: { ...COURSE_SETTINGS, detailPageNeedsType: true, listPage: COLUMN_PAGE },
  [ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE]: { ...COURSE_SETTINGS, detailPageNeedsType: true },
  [ITEM_TYPE.RANKED_AUDIO]: { ...AUDIO_SETTINGS, detailPageNeedsType: true },
}

/** For entries of the weekly news whose content the player has no type for. */
const DEFAULT_SETTINGS: ItemTypeSettings = { timeReport: 'study' }

/**
 * An entry of the weekly news contains a lesson, an article or the like. These are the types of the content, by
 * `resourceType`. The player has no type for videos.
 */
const CONTENT_TYPES: Record<number, number> = {
  [WEEKLY_NEWS_TYPE.PLATFORM_COURSE]: ITEM_TYPE.COURSE,
  [WEEKLY_NEWS_TYPE.TEACHER_COURSE]: ITEM_TYPE.COURSE,
  [WEEKLY_NEWS_TYPE.AUDIO]: ITEM_TYPE.AUDIO,
  [WEEKLY_NEWS_TYPE.ARTICLE]: ITEM_TYPE.ARTICLE,
  [WEEKLY_NEWS_TYPE.LECTURE]: ITEM_TYPE.PUBLIC_LECTURE,
}

type TypedItem = { type: number; resourceType?: number | string }

/** Returns the item's type or, for an entry of the weekly news, the type of its content. */
export const getContentType = ({ type, resourceType }: TypedItem): number | undefined =>
  type === ITEM_TYPE.WEEKLY_NEWS ? CONTENT_TYPES[Number(resourceType)] : type

export function getTypeSettings(item: TypedItem): ItemTypeSettings {
  const contentType = getContentType(item)
  if (contentType === undefined) return DEFAULT_SETTINGS
  return settingsByType[contentType] ?? DEFAULT_SETTINGS
}
