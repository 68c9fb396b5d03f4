import { ITEM_TYPE } from '../../../src/apis/records/player'
import type { User } from '../../core/users'
import type { Database } from '../../core/database'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { findLesson, getCatalogueLessons, getNews } from '../lessons/lessons'
import { getPlayableRecording } from '../membership/ownership'

/**
 * The player doesn't know what comes before and after an item. It sends the item's id with one of `ITEM_TYPE`, which
 * stands for the list from which the user has started the item. Here the server finds that list.
 */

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
  /** Only for team columns: false if the user's access has expired. */
  canBuy?: boolean
  /** Only for team columns: false if the column is no longer for sale. */
  canShelves?: boolean
  /** Only for the weekly news, which contain several kinds. */
  resourceType?: number
}

export interface PlaylistRequest {
  db: Database
  fields: Record<string, string>
  userId?: number
  user?: User
}

/** Returns the items from old to new. */
type CreatePlaylist = (request: PlaylistRequest) => PlayableItem[]

const playlists = new Map<number, CreatePlaylist>([
  // The column of a course
  [ITEM_TYPE.COURSE, (request) => withOwnedRecordings(getCoursesOfSameColumn(request), request)],
  // All items of a kind
  [ITEM_TYPE.ARTICLE, createPlaylistOf('article')],
  [ITEM_TYPE.CLASS_REVIEW, createPlaylistOf('article')],
  [ITEM_TYPE.AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.LISTED_AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.RANKED_AUDIO, createPlaylistOf('audio')],
  [ITEM_TYPE.PUBLIC_LECTURE, createPlaylistOf('publicLecture')],
  [ITEM_TYPE.LISTED_COURSE, createPlaylistOf('course')],
  // The ranking of courses
  [
    ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
    ({ db, user }) =>
      getCatalogueLessons('course').map((course) => ({ ...course, ...getPlayableRecording(db, user, course) })),
  ],
  [ITEM_TYPE.WEEKLY_NEWS, (request) => withOwnedRecordings(getNews(), request)],
  // Excellent articles and special audio share this type.
  [
    ITEM_TYPE.EXCELLENT_ARTICLE,
    ({ fields }) => withAuthors(getCatalogueLessons(findLesson('article', fields.id) ? 'article' : 'audio')),
  ],
])

/** Subjects call this for their own play types. */
export function definePlaylist(playType: number, createPlaylist: CreatePlaylist) {
  playlists.set(playType, createPlaylist)
}

/** Unknown play types stand for the column of a course. */
export function getPlaylist(playType: number, request: PlaylistRequest): PlayableItem[] {
  const createPlaylist = playlists.get(playType)
  return createPlaylist ? createPlaylist(request) : withAuthors(getCoursesOfSameColumn(request))
}

/** If the user hasn't bought an item, its recording is replaced by a short sample. */
export const withOwnedRecordings = (lessons: Lesson[], { db, user }: PlaylistRequest): PlayableItem[] =>
  withAuthors(lessons.map((lesson) => ({ ...lesson, ...getPlayableRecording(db, user, lesson) })))

function createPlaylistOf(kind: LessonKind): CreatePlaylist {
  return (request) => withOwnedRecordings(getCatalogueLessons(kind), request)
}

const getCoursesOfSameColumn = ({ fields }: PlaylistRequest) =>
  getCatalogueLessons('course', findLesson('course', fields.id)?.columnId)

/** The player shows the name of the column. Items without a column show the name of the speaker instead. */
const withAuthors = (lessons: Lesson[]): PlayableItem[] =>
  lessons.map((lesson) => ({ ...lesson, columnName: lesson.columnName || lesson.expert.name }))
