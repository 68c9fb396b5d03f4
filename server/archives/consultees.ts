/** Access to a volunteer's consultees and their entries, for the endpoints of both. */

import { rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getArchives, type Consultee } from './archives'
import { requireVolunteer } from './person'

/** Returns the current user's consultees, and rejects the request if the user isn't a volunteer. */
export function getConsultees(call: Call): Consultee[] {
  const { userId } = requireVolunteer(call)
  return getArchives(call.db).consultees.filter(({ volunteerId }) => volunteerId === userId)
}

/**
 * Returns one of the current user's consultees, by default the one whose `id` the app has sent. Rejects the request if
 * the consultee belongs to another volunteer.
 */
export const getConsultee = (call: Call, id: unknown = call.fields.id): Consultee =>
  getConsultees(call).find((consultee) => consultee.id === Number(id)) ?? rejectRequest('咨询者不存在')

export const getEntriesAbout = ({ db }: Call, { id }: Consultee) =>
  getArchives(db).entries.filter((entry) => entry.consulteeId === id)

export const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.currentPage, fields.pageSize)

/** Returns the phone number, and rejects the request if it isn't a Chinese mobile number. */
export function requireMobileNumber(phone = ''): string {
  const isMobileNumber = /^1\d{10}$/.test(phone)
  return isMobileNumber ? phone : rejectRequest('联系方式有误')
}
