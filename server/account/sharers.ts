import { slice, type World } from '../core/world'
import { standingOf } from '../world/account/standing'

/** The WeChat ids of those whom the video channel has invited, by member. Accepting makes them a `videoSharer`. */
export const invitedSharers = slice(() => new Map<number, string>())

/** What the member does in WeChat, with the code of their invitation. */
export function enrolSharer(world: World, userId: number) {
  if (!invitedSharers(world).delete(userId)) throw new Error(`Member ${userId} wasn't invited to the video channel.`)
  standingOf(world, userId).roles.add('videoSharer')
}
