/** Access to a volunteer's consultees and their entries, for the endpoints of both. */

import { throwRejection, type Call } from '../core/endpoints'
import { getArchives, type Consultee } from './archives'
import { requireVolunteer } from './requests'

/** Returns the current user's consultees, and rejects the request if the user isn't a volunteer. */
export function getConsultees(call: Call): Consultee[] {
  const { userId } = requireVolunteer(call)
  return getArchives(call.db).consultees.filter(({ volunteerId }) => volunteerId === userId)
}

/** Returns one of the current user's consultees. Rejects the request if the consultee belongs to another volunteer. */
export const getConsulteeById = (call: Call, id: number): Consultee =>
  getConsultees(call).find((consultee) => consultee.id === id) ?? throwRejection('咨询者不存在')

/** Returns the consultee whose `id` the app has sent. Like `getConsulteeById`, rejects those of other volunteers. */
export const getRequestedConsultee = (call: Call): Consultee => getConsulteeById(call, Number(call.fields.id))

export const getEntriesAbout = ({ db }: Call, { id }: Consultee) =>
  getArchives(db).entries.filter((entry) => entry.consulteeId === id)
