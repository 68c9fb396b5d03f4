import type { Flag } from '@/apis/records/common'
import { queryOf, routeText, type Params, type Query } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import type { StudyKind } from '@/services/studyTime'
import type { Hindrance } from '../useTurnAway'
import type { Lesson } from './lesson'

export interface Shelved {
  shelves?: Flag
}

/** What a page knows of its lesson; the record only once it has come. */
export interface Opened<R> {
  id: string
  query: Query
  record?: R
}

/** All in which the pages of the different lessons differ. */
export interface DetailKind<R extends Shelved> {
  path: string
  /** What addresses call the lesson's id. The first is the page's own word. */
  ids: string[]

  load(opened: Opened<R>): Promise<R | null>
  lessonOf(record: R): Lesson
  /** When the record is asked for again: on every return to the page, or after a page that may have changed it. */
  reloads?: 'onReturn' | 'afterVisit'
  /** What else keeps a member from it; asked before whether it is withdrawn. */
  hindrance?(record: R): Hindrance | undefined
  /** What a withdrawn lesson says, and how long before the home tab follows. */
  withdrawn: { words: string; ms: number }
  /** The server's refusals that lead home as well. */
  leavesOn?(code: number): boolean

  /** How the player numbers it. Without a number the page has no mini player. */
  play?: number
  /** Its audio bar has no way to a list. */
  listless?: boolean
  /** The film keeps its place while the text scrolls under it. */
  filmStays?: boolean
  /** What the address of the previous and the next lesson says besides the id; without it there are none. */
  neighbours?(opened: Opened<R>): Params

  /** The title over its messages. */
  board: string
  /** Where they stand in the learning circle. Without it the page brings a board of its own. */
  posts?: { type: number; resourceType: number; hideSource?: boolean }
  /** Reading down to the messages counts as study, under this word. */
  mark?: StudyKind
  /** Reaching the text below the film is enough for that. */
  marksAtText?: boolean
  /** What a member writes under it, and what the page for writing is told. */
  write: { title: string; type: string; more?(opened: Opened<R>): Params; withoutPhone?: boolean }
  /** Its word among the favourites; without one it can't be kept. */
  favourite?: string

  /** Where a share leads, and what it counts for. */
  shared(opened: Opened<R>): Pick<ShareSubject, 'path' | 'resource' | 'training'>
  /** The kind of share settings, for a lesson without words of its own. */
  shareType?: number
}

export const WITHDRAWN = { words: '该课程已下架', ms: 500 }

export const linkTo = (path: string, params: Params = {}) => routeText({ path, query: queryOf(params) })

/** The order of the list that the member came from. */
export const orderOf = (query: Query): 'asc' | 'desc' => (query.order === 'asc' ? 'asc' : 'desc')
