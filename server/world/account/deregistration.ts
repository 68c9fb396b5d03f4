import type { Member } from '../../core/members'
import { HOUR } from '../../core/time'
import { feed, type World } from '../../core/world'

export const COOLING_OFF_MS = 168 * HOUR

/** What a member has to see through before they may leave, each in the words of a refusal: '商城订单', '门票'. */
export const unfinishedBusiness = feed<string>()

/** What only time would do. */
export function endCoolingOff(world: World, { leaving }: Member) {
  if (leaving) leaving.at = world.now()
}
