import { ACTIVITY_TYPE } from '../../src/apis/records/tickets'
import type { Activity } from '../database/practice/activities'

/** The server's code for where an activity takes place. */
export const getActivityType = ({ deliveryMode }: Activity) =>
  deliveryMode === 'OFFLINE' ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE
