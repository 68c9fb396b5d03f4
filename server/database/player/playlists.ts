/**
 * The player doesn't know what comes before and after an item. It sends the item's id with one of `ITEM_TYPE`, which
 * stands for the list from which the user has started the item. This file finds that list.
 */

import { ITEM_TYPE } from '../../../src/apis/records/player'
import type { Call } from '../../core/endpoints'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { findLesson, getListedLessons } from '../lessons/lessons'
import { getWeeklyNews } from '../lessons/weeklyNews'
import { getPlayableRecording } from '../membership/playableRecording'

export interface PlayableItem {
  id: number
  /** The id of the audio recording. 0 if there is none. */
  audioId: number
  title: string
  /** The path of the audio recording on this server. Empty if there is none. */
  audioPath: string
  audioSeconds: number
  cover: string
  columnId?: number
  columnName?: string
  /** Only for the courses of a team's column: whether the user has access to the column. */
  hasColumnAccess?: boolean
  /** Only for the courses of a team's column: whether the column is still on sale. */
  isColumnPublished?: boolean
  /** Only for the weekly news, which contain several kinds of lessons. */
  resourceType?: number
}

/** The player's request. Its field `id` is the id of the item. */
export type PlaylistRequest = Pick<Call, 'db' | 'fields' | 'user'>

/** Returns the items from old to new. */
type CreatePlaylist = (request: PlaylistRequest) => PlayableItem[]

/**
 * Converts lessons to items for the player. Lessons that the user hasn't bought get a short sample in place of the
 * recording. The player shows the `columnName`, which is the name of the speaker if a lesson has no column.
 */
export const toPlayableItems = (lessons: Lesson[], { db, user }: PlaylistRequest): PlayableItem[] =>
  lessons.map((lesson) => ({
    ...lesson,
    ...getPlayableRecording(db, user, lesson),
    columnName: lesson.columnName || lesson.expert.name,
  }))

const getAllLessons = (kind: LessonKind, request: PlaylistRequest) => toPlayableItems(getListedLessons(kind), request)

const getCoursesOfSameColumn = ({ fields }: PlaylistRequest) =>
  getListedLessons('course', findLesson('course', fields.id)?.columnId)

const playlists = new Map<number, CreatePlaylist>([
  // The column of a course
  [ITEM_TYPE.COURSE, (request) => toPlayableItems(getCoursesOfSameColumn(request), request)],
  // The same list, but always with the full recordings, because students needn't buy the lessons of their class.
  [ITEM_TYPE.CLASS_LESSON, getCoursesOfSameColumn],

  // All lessons of a kind
  [ITEM_TYPE.ARTICLE, (request) => getAllLessons('article', request)],
  [ITEM_TYPE.CLASS_REVIEW_LESSON, (request) => getAllLessons('article', request)], // the reviews of earlier classes
  [ITEM_TYPE.AUDIO, (request) => getAllLessons('audio', request)],
  [ITEM_TYPE.LISTED_AUDIO, (request) => getAllLessons('audio', request)],
  [ITEM_TYPE.RANKED_AUDIO, (request) => getAllLessons('audio', request)],
  [ITEM_TYPE.PUBLIC_LECTURE, (request) => getAllLessons('publicLecture', request)],
  [ITEM_TYPE.LISTED_COURSE, (request) => getAllLessons('course', request)],
  [ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE, (request) => getAllLessons('course', request)],
  [
    // The app uses this type for excellent articles and for special audio.
    ITEM_TYPE.CLASS_REVIEW_ARTICLE,
    (request) => getAllLessons(findLesson('article', request.fields.id) ? 'article' : 'audio', request),
  ],

  [ITEM_TYPE.WEEKLY_NEWS, (request) => toPlayableItems(getWeeklyNews(), request)],
])

/**
 * Defines the list for an item type. Other subjects use this for their own types, such as favorites and the courses of
 * teams.
 */
export function definePlaylist(itemType: number, createPlaylist: CreatePlaylist) {
  playlists.set(itemType, createPlaylist)
}

export function getPlaylist(itemType: number, request: PlaylistRequest): PlayableItem[] {
  const createPlaylist = playlists.get(itemType)
  return createPlaylist ? createPlaylist(request) : []
}
