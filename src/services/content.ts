import { openPath, push, relaunch, type Params, type Route } from '@/navigation'
import { storage } from '@/platform/storage'

/** Where content of each kind is shown, and what its id is called there. */
const PAGES = {
  course: ['pages/home/courseDetail/CourseDetail', 'courseId'],
  audio: ['pages/home/audioDetail/audioDetail', 'audioId'],
  article: ['pages/home/imageAndTextDetails/ImageAndTextDetails', 'articleId'],
  video: ['pages/home/videodDetail/videodDetail', 'videoId'],
  lecture: ['pages/home/publicLectureDetail/PublicLectureDetail', 'publicLectureId'],
  column: ['pages/home/curriculum/Curriculum', 'columnId'],
  teacherColumn: ['pages/home/teachersList/TeachersList', 'columnId'],
  packageCourse: ['pages/home/healthPackageDetail/HealthPackageDetail', 'courseId'],
  childrenCourse: ['pages/home/childrenDayDetail/ChildrenDayDetail', 'courseId'],
  campLesson: ['pages/home/zarvicTrainingDetail/ZarvicTrainingDetail', 'id'],
  teamCourse: ['pages/team/teamDetail/TeamDetail', 'courseId'],
  selfCheck: ['pages/grow/checkIntro/CheckIntro', 'id'],
  chatLesson: ['pages/home/mutualDetail/MutualDetail', 'id'],
  strategy: ['pages/practicalUser/activityList/ActivityList', 'strategyId'],
  goods: ['pages/shoping/shopDetail/ShopDetail', 'id'],
} as const

export type ContentKind = keyof typeof PAGES
type Id = number | string | undefined

/** Banners, posts, videos and search each number the kinds in their own way, and say so in such a table. */
export type Numbering = Partial<Record<number | string, ContentKind>>

export function contentLink(kind: ContentKind, id: Id, more?: Params): { path: string; query: Params } {
  const [path, name] = PAGES[kind]
  return { path, query: { [name]: id, ...more } }
}

/** A kind that its numbering doesn't know opens nothing. `go` may be `replace`. */
export async function openContent(kind: ContentKind | undefined, id: Id, more?: Params, go = push): Promise<void> {
  if (!kind) return
  const { path, query } = contentLink(kind, id, more)
  await go(path, query)
}

/** How a member came to an item; what they write about it later says so. */
export const CAME_BY = { SEARCH: 3, GIFT: 4 } as const
export const noteCameBy = (way: (typeof CAME_BY)[keyof typeof CAME_BY], pkId: Id) =>
  storage.set('subTypeOfResource', { subTypeOfResource: way, pkId })

interface VideoHandOver {
  videoId: number
  /** The comments open at this one, or at this reply to it. */
  commentId?: number
  replyId?: number
  /** Found by the video search. */
  isSearch?: boolean
}
const keyOf = (field: keyof VideoHandOver) => `skip_videoList_${field}`

/** Leaves word for the next video pager that loads. Nothing of an earlier hand-over stays. */
export function handOverVideo({ videoId, commentId, replyId, isSearch }: VideoHandOver) {
  const values = { videoId, commentId, replyId, isSearch: isSearch ? videoId : undefined }
  for (const field of ['videoId', 'commentId', 'replyId', 'isSearch'] as const) {
    if (values[field]) storage.set(keyOf(field), values[field])
    else storage.remove(keyOf(field))
  }
}

/** What was left for this pager. Each record is read once; a comment means nothing without its video. */
export function takeVideoHandOver(): Partial<VideoHandOver> {
  const take = (field: keyof VideoHandOver) => {
    const value = storage.get(keyOf(field))
    storage.remove(keyOf(field))
    return value
  }
  const id = (value: unknown) => (Number(value) > 0 ? Number(value) : undefined)
  const isSearch = Boolean(take('isSearch'))
  if (!storage.get(keyOf('videoId'))) return { isSearch }
  return { isSearch, videoId: id(take('videoId')), commentId: id(take('commentId')), replyId: id(take('replyId')) }
}

export const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'

/** Opens what a link names. The video tab chooses its first video when it loads, so the app starts anew there for a shared one. */
export const openRoute = ({ path, query }: Route) =>
  path === VIDEO_TAB && Number(query.vId) > 0 ? relaunch(path, query) : openPath(path, query)

/** The video tab reads the hand-over only when it loads, so the app starts anew there. */
export async function openShortVideo(video: VideoHandOver): Promise<void> {
  handOverVideo(video)
  await relaunch(VIDEO_TAB)
}
