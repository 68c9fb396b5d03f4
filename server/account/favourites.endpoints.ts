/*
 * Resolves stored favorite keys into lesson pieces and serves them in two ways. The endpoint picks
 * a list by name, pages through the user's pieces, turns the pieces of that page into rows and
 * lets the list's own function rename the row fields for the reply. The loop at module level
 * registers one playlist per item type as soon as the module is imported. Both ways go through
 * `getFavorites`, so they agree on which favorites exist; only the order differs.
 */
import type { FavoritesListReply } from '@/apis/records/account'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Database } from '../core/database'
import { pieceOf, readsOf, type Kind, type Piece } from '../database/lessons/content'
import { buyStatus, soundFor } from '../database/membership/ownership'
import { definePlaylist, withOwnedRecordings } from '../database/player/playlists'
import { favourites } from '../database/account/favourites'

/** The user's favorites: lists for the app's pages, and playlists for its player. */

type FavoriteRow = ReturnType<typeof toRow>
type FavoritesResponse = Partial<Complete<FavoritesListReply>>

/** The lists by the names that the app uses. Two of them contain articles. */
const LISTS: Record<string, { kind: Kind; createResponse(rows: FavoriteRow[], total: number): FavoritesResponse }> = {
  audio: { kind: 'audio', createResponse: createAudioResponse },
  course: { kind: 'course', createResponse: createCourseResponse },
  article: { kind: 'article', createResponse: createArticleResponse },
  publicLecture: { kind: 'publicLecture', createResponse: createLectureResponse },
  excellentArticle: { kind: 'article', createResponse: createArticleResponse },
}
/**
 * Sets each page-info key to undefined, so a reply names all four although a list fills just one.
 */
const EMPTY_RESPONSE = {
  articlePageInfo: undefined,
  audioPageInfo: undefined,
  coursePageInfo: undefined,
  lecturePageInfo: undefined,
}

const FAVORITE_TYPES: Array<[itemType: number, kind: Kind]> = [
  [ITEM_TYPE.FAVORITE_COURSE, 'course'],
  [ITEM_TYPE.FAVORITE_ARTICLE, 'article'],
  [ITEM_TYPE.FAVORITE_AUDIO, 'audio'],
  [ITEM_TYPE.FAVORITE_LECTURE, 'publicLecture'],
]
for (const [itemType, kind] of FAVORITE_TYPES) {
  // Passing `kind` as the list type too means that articles stored under `excellentArticle` aren't
  // part of the article playlist.
  definePlaylist(itemType, (request) => {
    // Reversing puts the oldest favorite first. It works in place, but on the new array from
    // `flatMap`, so the stored keys keep their order.
    const playlist = getFavorites(request.db, request.userId, kind, kind).reverse()
    // The user may have removed the item from the favorites while its page was open. It can still be played there.
    const item = pieceOf(kind, request.fields.id)
    // `includes` compares object identity, so this relies on `pieceOf` giving the same object for
    // the same id. An unknown id gives no item, and nothing is appended.
    const wasRemoved = item && !playlist.includes(item)
    return withOwnedRecordings(wasRemoved ? [...playlist, item] : playlist, request)
  })
}

export default defineEndpoints({
  favoritesList: (call) => {
    const { type, pageNumber, pageSize } = call.fields
    const { kind, createResponse } = findByKey(LISTS, type) ?? rejectRequest('收藏类型有误')
    const items = getFavorites(call.db, call.requireUser().userId, type, kind)
    // Only the pieces on the requested page get the sound, purchase and read lookups, while
    // `total` counts the whole list.
    const rows = paginate(items, pageNumber, pageSize).map((item) => toRow(call, item))
    return { ...EMPTY_RESPONSE, ...createResponse(rows, items.length) }
  },
})

/** Returns the favorites in one of the lists, the latest first. */
function getFavorites(db: Database, userId: number | undefined, listType: string, kind: Kind): Piece[] {
  // Without a user, the lookup uses id 0.
  const keys = favourites(db).get(userId ?? 0) ?? []
  return keys.flatMap((key) => {
    const [type, id] = key.split(' ')
    // A key is the list name, a space and the piece's id. For `excellentArticle 12`, the list name
    // must match `excellentArticle`, but the piece is looked up as an `article`. Keys whose piece
    // isn't found drop out of the list and its total.
    const item = type === listType ? pieceOf(kind, id) : undefined
    return item ?? []
  })
}

function toRow({ db, user, origin }: Call, item: Piece) {
  const { path } = soundFor(db, user, item)
  const canStudy = item.free || buyStatus(db, user, item) !== 'MEMBER'
  // A missing path stays missing instead of being joined to the origin. `isBuy` is 0 only for a
  // piece that isn't free and whose status is `MEMBER`.
  return { ...item, sound: path && origin + path, reads: readsOf(db, item), isBuy: canStudy ? 1 : 0 }
}

function createArticleResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const articleList = rows.map(({ id, title, cover, created, reads }) => ({
    articleId: id,
    articleTitle: title,
    articleLogo: cover,
    articleCreateTime: created,
    articleReadCounts: reads,
  }))
  return { articlePageInfo: { total, articleList } }
}

function createAudioResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const audioList = rows.map(({ id, title, created, sound, reads }) => ({
    audioId: id,
    audioTitle: title,
    audioCreateTime: created,
    audioPlayAddress: sound,
    audioReadCounts: reads,
  }))
  return { audioPageInfo: { total, audioList } }
}

function createCourseResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const courseList = rows.map(({ id, title, created, sound, reads, video, isBuy }) => ({
    courseId: id,
    courseTitle: title,
    courseCreateTime: created,
    playAddr: sound,
    courseReadCounts: reads,
    hasVideo: Boolean(video),
    isBuy,
  }))
  return { coursePageInfo: { total, courseList } }
}

function createLectureResponse(rows: FavoriteRow[], total: number): FavoritesResponse {
  const lectureList = rows.map(({ id, title, created, sound, reads }) => ({
    id,
    title,
    createTime: created,
    playAddress: sound,
    readCounts: reads,
  }))
  return { lecturePageInfo: { total, lectureList } }
}
