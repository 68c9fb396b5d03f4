import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import type { Consultee } from './archives'
import { getConsultee, getConsultees, getEntriesAbout, getRequestedPage, requireMobileNumber } from './consultees'
import { getRegionNames, matchesQuery, parseCompletePerson, toPersonRecord } from './person'

/** The people whom a volunteer advises. */

export default defineEndpoints({
  getArchivesList(call) {
    const rows = searchConsultees(call).map((consultee) => toConsulteeRow(call, consultee))
    return {
      archivesNumber: sumBy(rows, ({ archivesNumber }) => archivesNumber),
      consultUserInfoList: getRequestedPage(call, rows),
    }
  },

  getConsultPersonnelList(call) {
    const rows = searchConsultees(call).map((consultee) => toConsulteeRow(call, consultee))
    return { consultNumber: rows.length, consultPersonnelInfoList: getRequestedPage(call, rows) }
  },

  getConsultContent(call) {
    const consultee = getConsultee(call)
    return { id: consultee.id, consultantPhone: consultee.phone, ...toPersonRecord(consultee) }
  },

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
  // In some cities, province and city have the same name.
  const uniqueRegionNames = [...new Set(getRegionNames(consultee))]
  return {
    id,
    name,
    phone,
    consultantPhone: phone,
    archivesNumber: getEntriesAbout(call, consultee).length,
    address: uniqueRegionNames.join('') + detailedAddress,
  }
}
