import type { FavoritesList } from '@/apis/records/favorites'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Database } from '../core/database'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson, getStudyCount } from '../database/lessons/lessons'
import { canStudy, getPlayableRecording } from '../database/membership/ownership'
import { definePlaylist, toPlayableItems } from '../database/player/playlists'
import { getFavorites } from '../database/account/favorites'

/** The user's favorite lessons: lists for the app's pages, and playlists for its player. */

type FavoriteRow = ReturnType<typeof toRow>
type FavoritesResponse = Partial<Complete<FavoritesList>>

interface ListFormat {
  kind: LessonKind
  createResponse(rows: FavoriteRow[], total: number): FavoritesResponse
}

/** The lists, by the types with which the app requests them. Two of them contain articles. */
const LISTS: Record<string, ListFormat> = {
  audio: { kind: 'audio', createResponse: createAudioResponse },
  course: { kind: 'course', createResponse: createCourseResponse },
  article: { kind: 'article', createResponse: createArticleResponse },
  publicLecture: { kind: 'publicLecture', createResponse: createLectureResponse },
  excellentArticle: { kind: 'article', createResponse: createArticleResponse },
}
const EMPTY_RESPONSE = {
  articlePageInfo: undefined,
  audioPageInfo: undefined,
  coursePageInfo: undefined,
  lecturePageInfo: undefined,
}

/** The four lists that the player can play from. In these, the type of the list is the kind of its lessons. */
const PLAYLISTS: Array<[itemType: number, kind: LessonKind]> = [
  [ITEM_TYPE.FAVORITE_COURSE, 'course'],
  [ITEM_TYPE.FAVORITE_ARTICLE, 'article'],
  [ITEM_TYPE.FAVORITE_AUDIO, 'audio'],
  [ITEM_TYPE.FAVORITE_LECTURE, 'publicLecture'],
]
for (const [itemType, kind] of PLAYLISTS) {
  definePlaylist(itemType, (request) => {
    const lessons = getFavoriteLessons(request.db, request.userId, kind, kind).reverse()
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
    const { kind, createResponse } = findByKey(LISTS, type) ?? rejectRequest('收藏类型有误')
    const lessons = getFavoriteLessons(call.db, call.requireUser().userId, type, kind)
    const rows = paginate(lessons, pageNumber, pageSize).map((lesson) => toRow(call, lesson))
    return { ...EMPTY_RESPONSE, ...createResponse(rows, lessons.length) }
  },
})

/** Returns the favorites in one of the lists, the latest first. */
function getFavoriteLessons(db: Database, userId: number | undefined, listType: string, kind: LessonKind): Lesson[] {
  const favorites = getFavorites(db, userId).filter(({ type }) => type === listType)
  return favorites.map(({ id }) => findLesson(kind, id)).filter((lesson) => lesson !== undefined)
}

function toRow({ db, user, origin }: Call, lesson: Lesson) {
  const { path } = getPlayableRecording(db, user, lesson)
  return {
    ...lesson,
    soundUrl: path ? origin + path : '',
    studyCount: getStudyCount(db, lesson),
    isBuy: Number(canStudy(db, user, lesson)),
  }
}

function createArticleResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const articleList = rows.map(({ id, title, cover, publishedAt, studyCount }) => ({
    articleId: id,
    articleTitle: title,
    articleLogo: cover,
    articleCreateTime: publishedAt,
    articleReadCounts: studyCount,
  }))
  return { articlePageInfo: { total, articleList } }
}

function createAudioResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const audioList = rows.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    audioId: id,
    audioTitle: title,
    audioCreateTime: publishedAt,
    audioPlayAddress: soundUrl,
    audioReadCounts: studyCount,
  }))
  return { audioPageInfo: { total, audioList } }
}

function createCourseResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const courseList = rows.map(({ id, title, publishedAt, soundUrl, studyCount, video, isBuy }) => ({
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

function createLectureResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const lectureList = rows.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    id,
    title,
    createTime: publishedAt,
    playAddress: soundUrl,
    readCounts: studyCount,
  }))
  return { lecturePageInfo: { total, lectureList } }
}
