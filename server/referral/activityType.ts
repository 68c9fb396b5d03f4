import { ACTIVITY_TYPE } from '../../src/apis/records/tickets'
import type { Activity } from '../database/practice/activities'

/** Returns whether an activity takes place online, as one of `ACTIVITY_TYPE`. */
export const getActivityType = ({ deliveryMode }: Activity) =>
  deliveryMode === 'OFFLINE' ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE
