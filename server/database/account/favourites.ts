import type { Call } from '../../core/endpoints'
import { users } from '../../core/users'
import { defineTable } from '../../core/database'
import type { Piece } from '../lessons/content'
import { keptLessons } from '../lessons/keptLessons'
import { INITIAL_FAVORITE_VIDEOS } from '../videos/shortVideos'

/** What members keep for later, the newest first, as `course 2001`. */
export const favourites = defineTable(
  (db) => new Map([[users(db).all[0].userId, [...keptLessons, ...INITIAL_FAVORITE_VIDEOS]]]),
)

export const favouritesOf = ({ db, user }: Call) => (user && favourites(db).get(user.userId)) ?? []
/** An article is one favourite, from whichever of its two pages it was kept. */
export const lessonKept = (what: string) => what.replace('excellentArticle', 'article')

export const isFavourite = (call: Call, { kind, id }: Piece) =>
  favouritesOf(call).map(lessonKept).includes(`${kind} ${id}`)
