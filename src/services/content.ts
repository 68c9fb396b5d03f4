import { push, type Params } from '@/navigation'

/** For each kind of content: the page that shows it, and the query parameter in which the page expects the id. */
const PAGES = {
  course: ['pages/home/courseDetail/CourseDetail', 'courseId'],
  audio: ['pages/home/audioDetail/audioDetail', 'audioId'],
  article: ['pages/home/imageAndTextDetails/ImageAndTextDetails', 'articleId'],
  video: ['pages/home/videodDetail/videodDetail', 'videoId'],
  /** A public lecture. */
  lecture: ['pages/home/publicLectureDetail/PublicLectureDetail', 'publicLectureId'],
  column: ['pages/home/curriculum/Curriculum', 'columnId'],
  teacherColumn: ['pages/home/teachersList/TeachersList', 'columnId'],
  packageCourse: ['pages/home/healthPackageDetail/HealthPackageDetail', 'courseId'],
  childrenCourse: ['pages/home/childrenDayDetail/ChildrenDayDetail', 'courseId'],
  campLesson: ['pages/home/zarvicTrainingDetail/ZarvicTrainingDetail', 'id'],
  teamCourse: ['pages/team/teamDetail/TeamDetail', 'courseId'],
  selfCheck: ['pages/grow/checkIntro/CheckIntro', 'id'],
  /** A short lesson in the form of a chat, in which the user taps prepared answers. */
  chatLesson: ['pages/home/mutualDetail/MutualDetail', 'id'],
  practicalClass: ['pages/practicalUser/activityList/ActivityList', 'strategyId'],
  goods: ['pages/shoping/shopDetail/ShopDetail', 'id'],
} as const

export type ContentKind = keyof typeof PAGES

/** `undefined` is only valid for `selfCheck`, whose page also opens without an id. */
type Id = number | string | undefined

/**
 * Maps the server's codes to kinds. Banners, posts, videos and search results use different codes, so each of these
 * features defines a map of its own.
 */
export type ContentKindByCode = Partial<Record<number | string, ContentKind>>

export function getContentRoute(kind: ContentKind, id: Id, moreParams?: Params): { path: string; query: Params } {
  const [path, idParam] = PAGES[kind]
  return { path, query: { [idParam]: id, ...moreParams } }
}

/**
 * Opens the page of the content with `push`, or with the `navigate` that is passed. `kind` is `undefined` if the server
 * has sent a code that this version of the app doesn't know. Then no page opens.
 */
export async function openContent(
  kind: ContentKind | undefined,
  id: Id,
  moreParams?: Params,
  navigate = push,
): Promise<void> {
  if (!kind) return
  const { path, query } = getContentRoute(kind, id, moreParams)
  await navigate(path, query)
}
