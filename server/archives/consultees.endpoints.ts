/**
 * The endpoints for consultees, the people whom a volunteer advises. In the app's fields, `archivesNumber` counts the
 * entries in a consultee's archive, and `consultantPhone` is the phone number of the consultee.
 */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import type { Consultee } from './archives'
import { getConsultees, getEntriesAbout, getRequestedConsultee } from './consultees'
import { getRegionNames, toPersonRecord } from './person'
import { getRequestedPage, matchesSearch, parseCompletePerson, requireMobileNumber } from './requests'

export default defineEndpoints({
  /** The tab 档案 (archives): the consultees, and the total number of entries about them. */
  getArchivesList(call) {
    const rows = searchConsultees(call)
    return {
      archivesNumber: sumBy(rows, ({ archivesNumber }) => archivesNumber),
      consultUserInfoList: getRequestedPage(call, rows),
    }
  },

  /** The tab 人员 (people): the consultees, and how many they are. */
  getConsultPersonnelList(call) {
    const rows = searchConsultees(call)
    return { consultNumber: rows.length, consultPersonnelInfoList: getRequestedPage(call, rows) }
  },

  /** The personal data of a consultee. */
  getConsultContent(call) {
    const consultee = getRequestedConsultee(call)
    return { id: consultee.id, consultantPhone: consultee.phone, ...toPersonRecord(consultee) }
  },

  /**
   * Changes the personal data of a consultee. The platform's name for this endpoint really repeats "addOrUpdate", but
   * the endpoint doesn't add consultees: the server adds them with the first entry about them.
   */
  addOrUpdateAddOrUpdateConsult(call) {
    const consultee = getRequestedConsultee(call)
    const phone = requireMobileNumber(call.fields.consultantPhone)
    const isPhoneTaken = getConsultees(call).some((other) => other !== consultee && other.phone === phone)
    if (isPhoneTaken) throwRejection('该联系方式已有档案')
    Object.assign(consultee, parseCompletePerson(call), { phone })
  },
})

/** Returns the rows of the consultees whose name or phone number matches the user's search. */
function searchConsultees(call: Call) {
  const matches = getConsultees(call).filter(({ name, phone }) => matchesSearch(call, [name, phone]))
  return matches.map((consultee) => toConsulteeRow(call, consultee))
}

function toConsulteeRow(call: Call, consultee: Consultee) {
  const { id, name, phone, detailedAddress } = consultee
  // Cities such as Beijing are also provinces, and their name would appear twice.
  const uniqueRegionNames = [...new Set(getRegionNames(consultee))]
  return {
    id,
    name,
    // The platform sends the phone number as `phone` in one list, and as `consultantPhone` in the other. These rows are
    // for both.
    phone,
    consultantPhone: phone,
    archivesNumber: getEntriesAbout(call, consultee).length,
    address: uniqueRegionNames.join('') + detailedAddress,
  }
}
