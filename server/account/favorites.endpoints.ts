/** The user's favorite lessons: lists for the app's pages, and playlists for its player. */

import type { FavoritesList } from '../../src/apis/records/favorites'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Database } from '../core/database'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson, getStudyCount } from '../database/lessons/lessons'
import { canStudy } from '../database/membership/ownership'
import { getPlayableRecording } from '../database/membership/playableRecording'
import { definePlaylist, toPlayableItems } from '../database/player/playlists'
import { getFavorites } from '../database/account/favorites'

type FavoriteLesson = ReturnType<typeof describeLesson>

/** The field that contains the requested list. The response has one for each kind of lesson. */
type FilledField = Partial<Complete<FavoritesList>>

interface ListFormat {
  kind: LessonKind
  createList(lessons: FavoriteLesson[], total: number): FilledField
}

/** The lists of favorites. The keys are the values of `type` in the app's requests. Two lists contain articles. */
const LIST_FORMATS: Record<string, ListFormat> = {
  audio: { kind: 'audio', createList: createAudioList },
  course: { kind: 'course', createList: createCourseList },
  article: { kind: 'article', createList: createArticleList },
  publicLecture: { kind: 'publicLecture', createList: createLectureList },
  excellentArticle: { kind: 'article', createList: createArticleList },
}

export default defineEndpoints({
  /** A page of one list of favorites. */
  favoritesList: (call) => {
    const { type, pageNumber, pageSize } = call.fields
    const { kind, createList } = findByKey(LIST_FORMATS, type) ?? throwRejection('收藏类型有误')
    const lessons = getFavoriteLessons(call.db, call.requireUser().userId, { listType: type, kind })
    const rows = paginate(lessons, pageNumber, pageSize).map((lesson) => describeLesson(call, lesson))
    return {
      articlePageInfo: undefined,
      audioPageInfo: undefined,
      coursePageInfo: undefined,
      lecturePageInfo: undefined,
      ...createList(rows, lessons.length),
    }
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

/** Returns the fields from which the rows of all lists are made. */
function describeLesson({ db, user, origin }: Call, lesson: Lesson) {
  const { audioPath } = getPlayableRecording(db, user, lesson)
  return {
    ...lesson,
    soundUrl: audioPath ? origin + audioPath : '',
    studyCount: getStudyCount(db, lesson),
    isBuy: Number(canStudy(db, user, lesson)),
  }
}

function createArticleList(lessons: FavoriteLesson[], total: number): FilledField {
  const articleList = lessons.map(({ id, title, cover, publishedAt, studyCount }) => ({
    articleId: id,
    articleTitle: title,
    articleLogo: cover,
    articleCreateTime: publishedAt,
    articleReadCounts: studyCount,
  }))
  return { articlePageInfo: { total, articleList } }
}

function createAudioList(lessons: FavoriteLesson[], total: number): FilledField {
  const audioList = lessons.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    audioId: id,
    audioTitle: title,
    audioCreateTime: publishedAt,
    audioPlayAddress: soundUrl,
    audioReadCounts: studyCount,
  }))
  return { audioPageInfo: { total, audioList } }
}

function createCourseList(lessons: FavoriteLesson[], total: number): FilledField {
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

function createLectureList(lessons: FavoriteLesson[], total: number): FilledField {
  const lectureList = lessons.map(({ id, title, publishedAt, soundUrl, studyCount }) => ({
    id,
    title,
    createTime: publishedAt,
    playAddress: soundUrl,
    readCounts: studyCount,
  }))
  return { lecturePageInfo: { total, lectureList } }
}

// Playlists for the player

/** The playlists, by the item type with which the player requests them. Each contains the favorites of one kind. */
const PLAYLISTS: Array<[itemType: number, kind: LessonKind]> = [
  [ITEM_TYPE.FAVORITE_COURSE, 'course'],
  [ITEM_TYPE.FAVORITE_ARTICLE, 'article'],
  [ITEM_TYPE.FAVORITE_AUDIO, 'audio'],
  [ITEM_TYPE.FAVORITE_LECTURE, 'publicLecture'],
]
for (const [itemType, kind] of PLAYLISTS) {
  definePlaylist(itemType, (request) => {
    // The lists that the player can play have the same name as the kind of their lessons.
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
