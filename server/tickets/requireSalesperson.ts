import type { Call } from '../core/endpoints'
import { requireRole } from '../database/account/roles'

/** Returns the current user, and rejects the request unless they are an assistant who sells classes. */
export const requireSalesperson = (call: Call) => requireRole(call, 'sales')
