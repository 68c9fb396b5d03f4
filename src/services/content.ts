import { openPath, push, relaunch, type Params, type Route } from '@/navigation'
import { storage } from '@/platform/storage'

/** For each kind of content: the page that shows it, and the query parameter in which the page expects the id. */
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

/** The server numbers the kinds differently for banners, posts, videos and search results. Each has such a table. */
export type ContentKindByCode = Partial<Record<number | string, ContentKind>>

export function getContentRoute(kind: ContentKind, id: Id, moreParams?: Params): { path: string; query: Params } {
  const [path, idParam] = PAGES[kind]
  return { path, query: { [idParam]: id, ...moreParams } }
}

/** Opens content with `push`, or with the `navigate` that is passed. Without a kind, as for an unknown code, nothing happens. */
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

/** How the user found an item. The app sends this along with what the user writes about the item. */
export const CONTENT_SOURCE = { SEARCH: 3, GIFT: 4 } as const
type ContentSource = (typeof CONTENT_SOURCE)[keyof typeof CONTENT_SOURCE]

export const storeContentSource = (source: ContentSource, pkId: Id) =>
  storage.set('subTypeOfResource', { subTypeOfResource: source, pkId })

export const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'

/** The video with which the video tab starts. */
interface InitialVideo {
  videoId: number
  /** Opens the comments at this one, or at this reply to it. */
  commentId?: number
  replyId?: number
  /** The user found the video through the video search. */
  isSearch?: boolean
}

/** Stores the video for the next page that calls `takeInitialVideo`. Replaces all fields of an earlier video. */
export function storeInitialVideo({ videoId, commentId, replyId, isSearch }: InitialVideo) {
  const values = { videoId, commentId, replyId, isSearch: isSearch ? videoId : undefined }
  for (const field of ['videoId', 'commentId', 'replyId', 'isSearch'] as const) {
    if (values[field]) storage.set(storageKey(field), values[field])
    else storage.remove(storageKey(field))
  }
}

/** Returns the stored video and removes it. Comment and reply stay stored while there is no video that they belong to. */
export function takeInitialVideo(): Partial<InitialVideo> {
  const isSearch = Boolean(takeField('isSearch'))
  if (!storage.get(storageKey('videoId'))) return { isSearch }
  return {
    isSearch,
    videoId: toId(takeField('videoId')),
    commentId: toId(takeField('commentId')),
    replyId: toId(takeField('replyId')),
  }
}

const storageKey = (field: keyof InitialVideo) => `skip_videoList_${field}`

function takeField(field: keyof InitialVideo) {
  const value = storage.get(storageKey(field))
  storage.remove(storageKey(field))
  return value
}

const toId = (value: unknown) => (Number(value) > 0 ? Number(value) : undefined)

/** Opens the video tab with this video. The tab reads its first video only when it loads, so all pages are closed and it loads anew. */
export async function openShortVideo(video: InitialVideo): Promise<void> {
  storeInitialVideo(video)
  await relaunch(VIDEO_TAB)
}

/** Opens a link to a page of the app. Links to a video in the video tab close all pages, as `openShortVideo` does. */
export function openRoute({ path, query }: Route) {
  const isVideoInTab = path === VIDEO_TAB && Number(query.vId) > 0
  return isVideoInTab ? relaunch(path, query) : openPath(path, query)
}
