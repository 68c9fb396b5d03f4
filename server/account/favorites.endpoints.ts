/** The user's favorite lessons: lists for the app's pages, and playlists for its player. */

import type { FavoritesList } from '../../src/apis/records/favorites'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Database } from '../core/database'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson, getStudyCount } from '../database/lessons/lessons'
import { canStudy, getPlayableRecording } from '../database/membership/ownership'
import { definePlaylist, toPlayableItems } from '../database/player/playlists'
import { getFavorites } from '../database/account/favorites'

type FavoriteLesson = ReturnType<typeof describeLesson>
type FavoritesResponse = Partial<Complete<FavoritesList>>

interface ListFormat {
  kind: LessonKind
  createResponse(lessons: FavoriteLesson[], total: number): FavoritesResponse
}

/** The lists of favorites. The keys are the values of `type` in the app's requests. Two lists contain articles. */
const LIST_FORMATS: Record<string, ListFormat> = {
  audio: { kind: 'audio', createResponse: createAudioResponse },
  course: { kind: 'course', createResponse: createCourseResponse },
  article: { kind: 'article', createResponse: createArticleResponse },
  publicLecture: { kind: 'publicLecture', createResponse: createLectureResponse },
  excellentArticle: { kind: 'article', createResponse: createArticleResponse },
}
/** The response always has all four fields, but only that of the requested list is filled. */
const EMPTY_RESPONSE = {
  articlePageInfo: undefined,
  audioPageInfo: undefined,
  coursePageInfo: undefined,
  lecturePageInfo: undefined,
}

/** The player can play from these lists. Their `type` is the same word as the kind of their lessons. */
const PLAYLISTS: Array<[itemType: number, kind: LessonKind]> = [
  [ITEM_TYPE.FAVORITE_COURSE, 'course'],
  [ITEM_TYPE.FAVORITE_ARTICLE, 'article'],
  [ITEM_TYPE.FAVORITE_AUDIO, 'audio'],
  [ITEM_TYPE.FAVORITE_LECTURE, 'publicLecture'],
]
for (const [itemType, kind] of PLAYLISTS) {
  definePlaylist(itemType, (request) => {
    const favoriteLessons = getFavoriteLessons(request.db, request.user?.userId, { listType: kind, kind })
    // Playlists start with the oldest item.
    const lessons = favoriteLessons.reverse()
    // The user may have removed this lesson from the favorites while its page was open. The page can still play the
    // lesson.
    const requestedLesson = findLesson(kind, request.fields.id)
    if (requestedLesson && !lessons.includes(requestedLesson)) lessons.push(requestedLesson)
    return toPlayableItems(lessons, request)
  })
}

export default defineEndpoints({
  favoritesList: (call) => {
    const { type, pageNumber, pageSize } = call.fields
    const { kind, createResponse } = findByKey(LIST_FORMATS, type) ?? rejectRequest('收藏类型有误')
    const lessons = getFavoriteLessons(call.db, call.requireUser().userId, { listType: type, kind })
    const rows = paginate(lessons, pageNumber, pageSize).map((lesson) => describeLesson(call, lesson))
    return { ...EMPTY_RESPONSE, ...createResponse(rows, lessons.length) }
  },
})

/** Returns the favorites in one of the lists, the latest first. */
function getFavoriteLessons(
  db: Database,
  userId: number | undefined,
  { listType, kind }: { listType: string; kind: LessonKind },
): Lesson[] {
  const favorites = getFavorites(db, userId).filter(({ type }) => type === listType)
  return favorites.map(({ id }) => findLesson(kind, id)).filter((lesson) => lesson !== undefined)
}

/** Returns what the rows of all lists are made from. */
function describeLesson({ db, user, origin }: Call, lesson: Lesson) {
  const { path } = getPlayableRecording(db, user, lesson)
  return {
    ...lesson,
    soundUrl: path ? origin + path : '',
    studyCount: getStudyCount(db, lesson),
    isBuy: Number(canStudy(db, user, lesson)),
  }
}

function createArticleResponse(lessons: FavoriteLesson[], total: number): FavoritesResponse {
  const articleList = lessons.map(({ id, title, cover, publishedAt, studyCount }) => ({
    articleId: id,
    articleTitle: title,
    articleLogo: cover,
    articleCreateTime: publishedAt,
    articleReadCounts: studyCount,
  }))
  return { articlePageInfo: { total, articleList } }
}

function createAudioResponse(lessons: FavoriteLesson[], total: number): FavoritesResponse {
  const audioList = lessons.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    audioId: id,
    audioTitle: title,
    audioCreateTime: publishedAt,
    audioPlayAddress: soundUrl,
    audioReadCounts: studyCount,
  }))
  return { audioPageInfo: { total, audioList } }
}

function createCourseResponse(lessons: FavoriteLesson[], total: number): FavoritesResponse {
  const courseList = lessons.map(({ id, title, publishedAt, soundUrl, studyCount, video, isBuy }) => ({
    courseId: id,
    courseTitle: title,
    courseCreateTime: publishedAt,
    playAddr: soundUrl,
    courseReadCounts: studyCount,
    hasVideo: Boolean(video),
    isBuy,
  }))
  return { coursePageInfo: { total, courseList } }
}

function createLectureResponse(lessons: FavoriteLesson[], total: number): FavoritesResponse {
  const lectureList = lessons.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    id,
    title,
    createTime: publishedAt,
    playAddress: soundUrl,
    readCounts: studyCount,
  }))
  return { lecturePageInfo: { total, lectureList } }
}
