import type { User } from '../../core/users'
import type { Database } from '../../core/database'
import { news, offered, pieceOf, type Kind, type Piece } from '../lessons/content'
import { soundFor } from '../membership/ownership'

/**
 * The player doesn't know what comes before and after an item. It sends the item's id with a play type, which stands for the list
 * from which the user has started the item. Here the server finds that list.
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

export const NEWS_PLAY_TYPE = 29

const playlists = new Map<number, CreatePlaylist>([
  // The column of a course.
  [1, (request) => withOwnedRecordings(getCoursesOfSameColumn(request), request)],
  // All items of a kind. The type also tells whether the user has started them from a list, a message or a ranking.
  [2, createPlaylistOf('article')],
  [22, createPlaylistOf('article')],
  [3, createPlaylistOf('audio')],
  [18, createPlaylistOf('audio')],
  [21, createPlaylistOf('audio')],
  [4, createPlaylistOf('publicLecture')],
  [19, createPlaylistOf('course')],
  // The ranking of courses.
  [20, ({ db, user }) => offered('course').map((course) => ({ ...course, ...soundFor(db, user, course) }))],
  [NEWS_PLAY_TYPE, (request) => withOwnedRecordings(news(), request)],
  // Excellent articles and special audio share this type.
  [30, ({ fields }) => withAuthors(offered(pieceOf('article', fields.id) ? 'article' : 'audio'))],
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
export const withOwnedRecordings = (pieces: Piece[], { db, user }: PlaylistRequest): PlayableItem[] =>
  withAuthors(pieces.map((piece) => ({ ...piece, ...soundFor(db, user, piece) })))

function createPlaylistOf(kind: Kind): CreatePlaylist {
  return (request) => withOwnedRecordings(offered(kind), request)
}

const getCoursesOfSameColumn = ({ fields }: PlaylistRequest) =>
  offered('course', pieceOf('course', fields.id)?.columnId)

/** The player shows the name of the column. Items without a column show the name of the speaker instead. */
const withAuthors = (pieces: Piece[]): PlayableItem[] =>
  pieces.map((piece) => ({ ...piece, columnName: piece.columnName || piece.expert.name }))
