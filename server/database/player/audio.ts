import type { User } from '../../core/users'
import type { Database } from '../../core/database'
import { news, offered, pieceOf, readsOf, type Kind, type Piece } from '../lessons/content'
import { soundFor } from '../membership/ownership'
import type { Playable } from '../lessons/listening'

/** Where the player finds what comes before and after an item. */

interface Asked {
  db: Database
  fields: Record<string, string>
  userId?: number
  user?: User
}
/** The list that an item stands in, from old to new. */
type Shelf = (asked: Asked) => Playable[]

/** Under its column's name or its speaker's. What has only a film, or only a text, stands among them without a sound. */
const heard = (pieces: Piece[]): Playable[] =>
  pieces.map((one) => ({ ...one, columnName: one.columnName || one.expert.name }))
/** The same as it is sold: what this member hasn't bought is a sample. */
export const sold = (pieces: Piece[], { db, user }: Asked) =>
  heard(pieces.map((one) => ({ ...one, ...soundFor(db, user, one) })))
const columnAround = ({ fields }: Asked) => offered('course', pieceOf('course', fields.id)?.columnId)

/** By the numbers that the player gives its items: in a list, in messages and rankings. */
const numbers: Array<[kind: Kind, numbers: number[]]> = [
  ['article', [2, 22]],
  ['audio', [3, 18, 21]],
  ['publicLecture', [4]],
  ['course', [19]],
]
const shelves: Record<number, Shelf> = {
  1: (asked) => sold(columnAround(asked), asked),
  // Excellent articles and the audio of the learning zone share a number.
  30: ({ fields }) => heard(offered(pieceOf('article', fields.id) ? 'article' : 'audio')),
  // Every row of a ranking has a play button: the app itself says when a course has no sound.
  20: ({ db, user }) => offered('course').map((one) => ({ ...one, ...soundFor(db, user, one) })),
  29: (asked) => sold(news(), asked),
  ...Object.fromEntries(
    numbers.flatMap(([kind, all]) => all.map((number) => [number, (asked: Asked) => sold(offered(kind), asked)])),
  ),
}
/** Families with items of their own say where the player finds them: `shelve(14, ({ world, fields }) => rows)`. */
export const shelve = (kind: number, rows: Shelf) => {
  shelves[kind] = rows
}
export const shelfOf = (kind: number): Shelf => shelves[kind] ?? ((asked) => heard(columnAround(asked)))

/** The one-minute lessons, from old to new. */
export const lessons = offered('audio').map((one) => ({ ...one, word: one.kind }))
export function playsOf(db: Database, kind: Kind, id: number | string) {
  const piece = pieceOf(kind, id)
  return piece ? readsOf(db, piece) : 0
}

export { listening, type Playable } from '../lessons/listening'
