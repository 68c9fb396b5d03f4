/** The endpoints for consultees, the people whom a volunteer advises. */

import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import type { Consultee } from './archives'
import { getConsultee, getConsultees, getEntriesAbout, getRequestedPage, requireMobileNumber } from './consultees'
import { getRegionNames, matchesQuery, parseCompletePerson, toPersonRecord } from './person'

export default defineEndpoints({
  /** The tab 档案: the consultees, and the total number of entries about them. */
  getArchivesList(call) {
    const rows = searchConsultees(call).map((consultee) => toConsulteeRow(call, consultee))
    return {
      archivesNumber: sumBy(rows, ({ archivesNumber }) => archivesNumber),
      consultUserInfoList: getRequestedPage(call, rows),
    }
  },

  /** The tab 人员: the consultees, and how many they are. */
  getConsultPersonnelList(call) {
    const rows = searchConsultees(call).map((consultee) => toConsulteeRow(call, consultee))
    return { consultNumber: rows.length, consultPersonnelInfoList: getRequestedPage(call, rows) }
  },

  getConsultContent(call) {
    const consultee = getConsultee(call)
    return { id: consultee.id, consultantPhone: consultee.phone, ...toPersonRecord(consultee) }
  },

  /**
   * Changes the personal data of a consultee. In spite of the name, this doesn't add consultees: the server adds them
   * with the first entry about them.
   */
  addOrUpdateAddOrUpdateConsult(call) {
    const consultee = getConsultee(call)
    const phone = requireMobileNumber(call.fields.consultantPhone)
    const isPhoneTaken = getConsultees(call).some((other) => other !== consultee && other.phone === phone)
    if (isPhoneTaken) rejectRequest('该联系方式已有档案')
    Object.assign(consultee, parseCompletePerson(call.fields), { phone })
  },
})

const searchConsultees = (call: Call) =>
  getConsultees(call).filter(({ name, phone }) => matchesQuery(call.fields.content, name, phone))

function toConsulteeRow(call: Call, consultee: Consultee) {
  const { id, name, phone, detailedAddress } = consultee
  // Cities such as Beijing are also provinces, and their name would appear twice.
  const uniqueRegionNames = [...new Set(getRegionNames(consultee))]
  return {
    id,
    name,
    // The platform's endpoints send the phone number in one of these fields. The app accepts both.
    phone,
    consultantPhone: phone,
    archivesNumber: getEntriesAbout(call, consultee).length,
    address: uniqueRegionNames.join('') + detailedAddress,
  }
}
