import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { createPastedHtml } from '../database/lessons/pastedHtml'

/** The legal texts, in the order of their numbers. The first one has number 1. */
const AGREEMENTS = ['service', 'registration', 'privacy', 'disclaimer', 'deregistration', 'quickPay', 'qualifications']

export default defineEndpoints({
  agreementSetting: async ({ fields, origin }) => {
    const type = Number(fields.type)
    const name = AGREEMENTS[type - 1] ?? rejectRequest('没有找到这份协议')
    const content = await readFile(join(import.meta.dirname, `agreements/${name}.html`), 'utf8')
    return { agreementVo: { type, content: name === 'service' ? content + createPastedHtml(origin) : content } }
  },

  withdrawPrivacyConsent: ({ requireUser, log }) => {
    log(`User ${requireUser().userId} has withdrawn the consent to the privacy agreement`)
    return true
  },
})
