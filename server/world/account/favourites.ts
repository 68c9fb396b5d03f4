import type { Call } from '../../core/family'
import { members } from '../../core/members'
import { slice } from '../../core/world'
import type { Piece } from '../lessons/content'
import { keptLessons } from '../lessons/keptLessons'
import { keptAtFirst } from '../videos/shortVideos'

/** What members keep for later, the newest first, as `course 2001`. */
export const favourites = slice((world) => new Map([[members(world).all[0].userId, [...keptLessons, ...keptAtFirst]]]))

export const favouritesOf = ({ world, member }: Call) => (member && favourites(world).get(member.userId)) ?? []
/** An article is one favourite, from whichever of its two pages it was kept. */
export const lessonKept = (what: string) => what.replace('excellentArticle', 'article')

export const isFavourite = (call: Call, { kind, id }: Piece) =>
  favouritesOf(call).map(lessonKept).includes(`${kind} ${id}`)
