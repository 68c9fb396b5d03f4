import { openPath, push, relaunch, type Params, type Route } from '@/navigation'
import { defineStoredRecord } from '@/platform/storedValue'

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
  /** A practical class, which the server calls a strategy. */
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

/**
 * Opens content with `push`, or with the `navigate` that is passed. `kind` is `undefined` if the server has sent a code
 * that this version of the app doesn't know. Then no page opens.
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

export const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'

/** The video with which a page of short videos starts. */
interface InitialVideo {
  videoId: number
  /** Opens the comments at this comment, or at this reply to it. */
  commentId?: number
  replyId?: number
  /** The user found the video through the video search. */
  isSearch?: boolean
}

const initialVideo = defineStoredRecord<Record<keyof InitialVideo, number>>({
  videoId: 'skip_videoList_videoId',
  commentId: 'skip_videoList_commentId',
  replyId: 'skip_videoList_replyId',
  isSearch: 'skip_videoList_isSearch',
})

/**
 * Stores the video for the next page that calls `takeInitialVideo`. Replaces all fields of an
 * earlier video. The id 0 counts as none.
 */
export function storeInitialVideo({ videoId, commentId, replyId, isSearch }: InitialVideo) {
  initialVideo.update({
    videoId: videoId || undefined,
    commentId: commentId || undefined,
    replyId: replyId || undefined,
    isSearch: isSearch && videoId ? videoId : undefined, // the record contains the video's id in place of `true`
  })
}

/** Returns the stored video and removes it. */
export function takeInitialVideo(): Partial<InitialVideo> {
  const { videoId, commentId, replyId, isSearch } = initialVideo.get()
  initialVideo.remove('isSearch')
  // A comment and a reply are of no use without their video, and are left as they are.
  if (!videoId) return { isSearch: Boolean(isSearch) }
  initialVideo.remove('videoId', 'commentId', 'replyId')
  return {
    isSearch: Boolean(isSearch),
    videoId: toId(videoId),
    commentId: toId(commentId),
    replyId: toId(replyId),
  }
}

/** Older versions of the app stored other values for "none". */
const toId = (value: unknown) => (Number(value) > 0 ? Number(value) : undefined)

/**
 * Opens the video tab with this video. The tab reads its first video only when it loads. So this
 * closes all pages, and the tab loads again.
 */
export async function openShortVideo(video: InitialVideo): Promise<void> {
  storeInitialVideo(video)
  await relaunch(VIDEO_TAB)
}

/** Opens a link to a page of the app. Links to a video in the video tab close all pages, as `openShortVideo` does. */
export function openRoute({ path, query }: Route) {
  const isVideoInTab = path === VIDEO_TAB && Number(query.vId) > 0
  return isVideoInTab ? relaunch(path, query) : openPath(path, query)
}
