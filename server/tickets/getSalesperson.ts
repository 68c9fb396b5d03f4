import type { Call } from '../core/endpoints'
import { callerAs } from '../database/account/standing'

/** Returns the current user, and rejects the request unless they sell practical classes. */
export const getSalesperson = (call: Call) => callerAs(call, 'sales')
