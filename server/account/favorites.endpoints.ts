import type { FavoritesListReply } from '@/apis/records/account'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Database } from '../core/database'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson, getStudyCount } from '../database/lessons/lessons'
import { buyStatus, soundFor } from '../database/membership/ownership'
import { definePlaylist, withOwnedRecordings } from '../database/player/playlists'
import { getFavorites } from '../database/account/favorites'

/** The user's favorites: lists for the app's pages, and playlists for its player. */

type FavoriteRow = ReturnType<typeof toRow>
type FavoritesResponse = Partial<Complete<FavoritesListReply>>

/** The lists by the names that the app uses. Two of them contain articles. */
const LISTS: Record<
  string,
  { kind: LessonKind; createResponse(rows: FavoriteRow[], total: number): FavoritesResponse }
> = {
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

const FAVORITE_TYPES: Array<[itemType: number, kind: LessonKind]> = [
  [ITEM_TYPE.FAVORITE_COURSE, 'course'],
  [ITEM_TYPE.FAVORITE_ARTICLE, 'article'],
  [ITEM_TYPE.FAVORITE_AUDIO, 'audio'],
  [ITEM_TYPE.FAVORITE_LECTURE, 'publicLecture'],
]
for (const [itemType, kind] of FAVORITE_TYPES) {
  definePlaylist(itemType, (request) => {
    const playlist = getFavoriteLessons(request.db, request.userId, kind, kind).reverse()
    // The user may have removed the item from the favorites while its page was open. It can still be played there.
    const item = findLesson(kind, request.fields.id)
    const wasRemoved = item && !playlist.includes(item)
    return withOwnedRecordings(wasRemoved ? [...playlist, item] : playlist, request)
  })
}

export default defineEndpoints({
  favoritesList: (call) => {
    const { type, pageNumber, pageSize } = call.fields
    const { kind, createResponse } = findByKey(LISTS, type) ?? rejectRequest('收藏类型有误')
    const items = getFavoriteLessons(call.db, call.requireUser().userId, type, kind)
    const rows = paginate(items, pageNumber, pageSize).map((item) => toRow(call, item))
    return { ...EMPTY_RESPONSE, ...createResponse(rows, items.length) }
  },
})

/** Returns the favorites in one of the lists, the latest first. */
function getFavoriteLessons(db: Database, userId: number | undefined, listType: string, kind: LessonKind): Lesson[] {
  const favorites = getFavorites(db, userId).filter(({ type }) => type === listType)
  return favorites.flatMap(({ id }) => findLesson(kind, id) ?? [])
}

function toRow({ db, user, origin }: Call, item: Lesson) {
  const { path } = soundFor(db, user, item)
  const canStudy = item.isFree || buyStatus(db, user, item) !== 'MEMBER'
  return { ...item, sound: path && origin + path, reads: getStudyCount(db, item), isBuy: canStudy ? 1 : 0 }
}

function createArticleResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const articleList = rows.map(({ id, title, cover, publishedAt, reads }) => ({
    articleId: id,
    articleTitle: title,
    articleLogo: cover,
    articleCreateTime: publishedAt,
    articleReadCounts: reads,
  }))
  return { articlePageInfo: { total, articleList } }
}

function createAudioResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const audioList = rows.map(({ id, title, publishedAt, sound, reads }) => ({
    audioId: id,
    audioTitle: title,
    audioCreateTime: publishedAt,
    audioPlayAddress: sound,
    audioReadCounts: reads,
  }))
  return { audioPageInfo: { total, audioList } }
}

function createCourseResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const courseList = rows.map(({ id, title, publishedAt, sound, reads, video, isBuy }) => ({
    courseId: id,
    courseTitle: title,
    courseCreateTime: publishedAt,
    playAddr: sound,
    courseReadCounts: reads,
    hasVideo: Boolean(video),
    isBuy,
  }))
  return { coursePageInfo: { total, courseList } }
}

function createLectureResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const lectureList = rows.map(({ id, title, publishedAt, sound, reads }) => ({
    id,
    title,
    createTime: publishedAt,
    playAddress: sound,
    readCounts: reads,
  }))
  return { lecturePageInfo: { total, lectureList } }
}
