import type { User } from '../../core/users'
import { HOUR } from '../../core/time'
import { defineCollector, type Database } from '../../core/database'

export const COOLING_OFF_MS = 168 * HOUR

/** What a member has to see through before they may leave, each in the words of a refusal: '商城订单', '门票'. */
export const unfinishedBusiness = defineCollector<string>()

/** What only time would do. */
export function endCoolingOff(db: Database, { deletion }: User) {
  if (deletion) deletion.at = db.now()
}
