import type { Call } from '../core/endpoints'
import { getPerson } from '../database/circle/people'

/** Returns the id of the user whose profile is open: the one in `searchUserId`, or else the current user. */
export const getProfileUserId = ({ db, fields, requireUser }: Call) =>
  getPerson(db, Number(fields.searchUserId) || requireUser().userId).userId
