import { rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getArchives, type Consultee } from './archives'
import { requireVolunteer } from './person'

/** What the endpoints for consultees and for archive entries have in common. */

/** Returns the consultees of the current user, and rejects the request if the user isn't a volunteer. */
export function getConsultees(call: Call): Consultee[] {
  const { userId } = requireVolunteer(call)
  return getArchives(call.db).consultees.filter(({ volunteerId }) => volunteerId === userId)
}

/** Returns one of the current user's consultees. By default, this is the one whose `id` the app has sent. */
export const getConsultee = (call: Call, id: unknown = call.fields.id): Consultee =>
  getConsultees(call).find((consultee) => consultee.id === Number(id)) ?? rejectRequest('咨询者不存在')

export const getEntriesAbout = ({ db }: Call, { id }: Consultee) =>
  getArchives(db).entries.filter((entry) => entry.consulteeId === id)

export const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.currentPage, fields.pageSize)

export const requireMobileNumber = (phone = '') => (/^1\d{10}$/.test(phone) ? phone : rejectRequest('联系方式有误'))
