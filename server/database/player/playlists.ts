/**
 * The player doesn't know what comes before and after an item. It sends the item's id with one of `ITEM_TYPE`, which
 * stands for the list from which the user has started the item. Here the server finds that list.
 */

import { ITEM_TYPE } from '../../../src/apis/records/player'
import type { User } from '../../core/users'
import type { Database } from '../../core/database'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { findLesson, getCatalogueLessons } from '../lessons/lessons'
import { getWeeklyNews } from '../lessons/weeklyNews'
import { getPlayableRecording } from '../membership/ownership'

export interface PlayableItem {
  id: number
  /** The id of the recording. */
  audioId: number
  title: string
  /** The path of the recording on this server. Empty if there is none. */
  path: string
  seconds: number
  cover: string
  columnId?: number
  columnName?: string
  /** Only for team columns. The app's name for: the user has access to the column. */
  canBuy?: boolean
  /** Only for team columns. The app's name for: the column is still on sale. */
  canShelves?: boolean
  /** Only for the weekly news, which contain several kinds of lessons. */
  resourceType?: number
}

export interface PlaylistRequest {
  db: Database
  /** The fields of the player's request. `id` is the id of the item. */
  fields: Record<string, string>
  user?: User
  /** The id of `user`, which is all that some playlists need. */
  userId?: number
}

/** Returns the items from old to new. */
type CreatePlaylist = (request: PlaylistRequest) => PlayableItem[]

/**
 * Lessons that the user hasn't bought get a short sample in place of the recording. The player shows the name of the
 * column. Lessons without a column show the name of the speaker instead.
 */
export const toPlayableItems = (lessons: Lesson[], { db, user }: PlaylistRequest): PlayableItem[] =>
  lessons.map((lesson) => ({
    ...lesson,
    ...getPlayableRecording(db, user, lesson),
    columnName: lesson.columnName || lesson.expert.name,
  }))

const createPlaylistOf =
  (kind: LessonKind): CreatePlaylist =>
  (request) =>
    toPlayableItems(getCatalogueLessons(kind), request)

const getCoursesOfSameColumn = ({ fields }: PlaylistRequest) =>
  getCatalogueLessons('course', findLesson('course', fields.id)?.columnId)

const playlists = new Map<number, CreatePlaylist>([
  // The column of a course
  [ITEM_TYPE.COURSE, (request) => toPlayableItems(getCoursesOfSameColumn(request), request)],
  // Never as samples, since students needn't buy the lessons of their class
  [ITEM_TYPE.CLASS_LESSON, getCoursesOfSameColumn],

  // All lessons of a kind
  [ITEM_TYPE.ARTICLE, createPlaylistOf('article')],
  [ITEM_TYPE.CLASS_REVIEW, createPlaylistOf('article')], // the reviews of earlier classes are articles
  [ITEM_TYPE.AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.LISTED_AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.RANKED_AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.PUBLIC_LECTURE, createPlaylistOf('publicLecture')],
  [ITEM_TYPE.LISTED_COURSE, createPlaylistOf('course')],
  [ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE, createPlaylistOf('course')],
  [
    // The app uses this type for excellent articles and for special audio.
    ITEM_TYPE.EXCELLENT_ARTICLE,
    (request) => createPlaylistOf(findLesson('article', request.fields.id) ? 'article' : 'audio')(request),
  ],

  [ITEM_TYPE.WEEKLY_NEWS, (request) => toPlayableItems(getWeeklyNews(), request)],
])

/** For the item types of other subjects, such as the courses of teams. */
export function definePlaylist(itemType: number, createPlaylist: CreatePlaylist) {
  playlists.set(itemType, createPlaylist)
}

export function getPlaylist(itemType: number, request: PlaylistRequest): PlayableItem[] {
  const createPlaylist = playlists.get(itemType)
  return createPlaylist ? createPlaylist(request) : []
}
