/** What an item is, as the server numbers it, with everything that differs between the kinds. */
interface Kind {
  /** What play counts and completion reports call it; kinds without a word send neither. */
  word?: 'course' | 'article' | 'audio' | 'publicLecture' | 'team'
  /** Its detail page, with the name of the item's id there. */
  detail?: [path: string, id: string]
  /** The detail page is told the kind, as it looks different there. */
  tellsKind?: true
  /** Where a detail page leads back to. */
  list?: string
  /** How the time that was listened is reported. */
  time?: 'study' | 'practice'
  /** The campaign task that is done by hearing it to its end. */
  task?: 'listen' | 'course' | 'zarvicTraining'
}

const course: [string, string] = ['pages/home/courseDetail/CourseDetail', 'courseId']
const article: [string, string] = ['pages/home/imageAndTextDetails/ImageAndTextDetails', 'articleId']
const audio: [string, string] = ['pages/home/audioDetail/audioDetail', 'audioId']
const lecture: [string, string] = ['pages/home/publicLectureDetail/PublicLectureDetail', 'publicLectureId']
const practice: [string, string] = ['pages/practicalUser/learnCouseDetail/LearnCouseDetail', 'courseId']

const MINUTES = 'pages/home/dayClassList/dayClassList'
const FAVOURITES = 'pages/profile/collectList/CollectList'
const CLASS = 'pages/practicalUser/registeredHome/RegisteredHome'
export const COLUMN = 'pages/home/curriculum/Curriculum'
export const TEACHER = 'pages/home/teachersList/TeachersList'

export const TRAINING = 14
export const TEAM = 16
/** What a teacher says about a column; then its id is the recording's. Courses in rankings share the number. */
export const INTRODUCTION = 20
/** A row of the weekly news can be anything; its resource type says what. */
export const NEWS = 29

const kinds: Record<number, Kind> = {
  1: { word: 'course', detail: course, list: COLUMN, time: 'study', task: 'course' },
  2: { word: 'article', detail: article, list: 'pages/home/imageAndTextList/imageAndTextList', time: 'study' },
  3: { word: 'audio', detail: audio, list: MINUTES, time: 'study', task: 'listen' },
  4: { word: 'publicLecture', detail: lecture, list: 'pages/home/publicLecture/PublicLecture', time: 'study' },
  // Out of the favourites.
  5: { word: 'course', detail: course, tellsKind: true, list: FAVOURITES, time: 'study', task: 'course' },
  6: { word: 'article', detail: article, tellsKind: true, list: FAVOURITES, time: 'study' },
  7: { word: 'audio', detail: audio, tellsKind: true, list: FAVOURITES, time: 'study', task: 'listen' },
  8: { word: 'publicLecture', detail: lecture, tellsKind: true, list: FAVOURITES, time: 'study' },
  // Gift packages.
  9: {
    word: 'course',
    detail: ['pages/home/healthPackageDetail/HealthPackageDetail', 'courseId'],
    list: 'pages/home/healthPackage/HealthPackage',
    time: 'study',
    task: 'course',
  },
  10: {
    word: 'course',
    detail: ['pages/home/childrenDayDetail/ChildrenDayDetail', 'courseId'],
    list: 'pages/home/childrenPage/ChildrenPage',
    time: 'study',
    task: 'course',
  },
  // Practical classes.
  11: { word: 'course', list: CLASS, time: 'practice', task: 'course' },
  12: { word: 'course', detail: practice, list: CLASS, time: 'practice', task: 'course' },
  17: { word: 'course', detail: practice, list: CLASS, time: 'practice', task: 'course' },
  30: { word: 'audio', time: 'study' },
  // Trainings and teams.
  13: { time: 'study' },
  [TRAINING]: {
    detail: ['pages/home/zarvicTrainingDetail/ZarvicTrainingDetail', 'id'],
    list: 'pages/home/zarvicTrainingList/ZarvicTrainingList',
    task: 'zarvicTraining',
  },
  [TEAM]: {
    word: 'team',
    detail: ['pages/team/teamDetail/TeamDetail', 'courseId'],
    list: 'pages/team/teamServiceDetails/TeamServiceDetails',
    time: 'study',
  },
  22: { detail: ['pages/practicalUser/previousReview/courseDetail/index', 'courseId'], tellsKind: true },
  // Lists inside messages, and rankings.
  18: { word: 'audio', detail: audio, list: MINUTES, time: 'study' },
  19: { word: 'course', detail: course, list: COLUMN, time: 'study' },
  [INTRODUCTION]: { word: 'course', detail: course, tellsKind: true, time: 'study' },
  21: { word: 'audio', detail: audio, tellsKind: true, time: 'study' },
}

const ofResource: Record<number, number> = { 1: 1, 2: 1, 3: 3, 5: 2, 7: 4 }

/** The kind that an item counts as; a row of the weekly news counts as what it holds. */
export const kindNumber = ({
  type,
  resourceType,
}: {
  type: number
  resourceType?: number | string
}): number | undefined => (type === NEWS ? ofResource[Number(resourceType)] : type)

const anything: Kind = { time: 'study' }
export const kindOf = (item: { type: number; resourceType?: number | string }): Kind =>
  kinds[kindNumber(item) ?? 0] ?? anything

/** All pages that list lessons. */
export const listPages = new Set([
  ...Object.values(kinds).flatMap(({ list }) => (list && list !== CLASS ? [list] : [])),
  TEACHER,
  'pages/profile/examRegistration/practicalClass/registrationList',
])
