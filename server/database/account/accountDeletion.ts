import { defineCollector, type Database } from '../../core/database'
import { HOUR } from '../../core/time'
import type { User } from '../../core/users'

/** The cooling-off period: users can cancel the deletion of their account for this long. */
export const COOLING_OFF_MS = 168 * HOUR

/**
 * What a user has to finish before they can delete their account. Each subject adds texts for the message to the user,
 * such as `商城订单`.
 */
export const deletionObstacles = defineCollector<string>()

/** Ends the cooling-off period of a user who has asked to delete their account. Only for tests. */
export function endCoolingOff(db: Database, { deletion }: User) {
  if (deletion) deletion.dueAt = db.now()
}
