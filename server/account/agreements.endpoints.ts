/** The endpoints for the platform's legal texts, and for the user's consent to them. */

import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { createPastedHtml } from '../database/lessons/pastedHtml'

/** The files in the folder `agreements`, by the numbers with which the app requests them. */
const FILE_NAMES: Record<number, string> = {
  1: 'service',
  2: 'registration',
  3: 'privacy',
  4: 'disclaimer',
  5: 'accountDeletion',
  6: 'quickPay',
  7: 'qualifications',
}

export default defineEndpoints({
  /** The text of an agreement. */
  agreementSetting: async ({ fields, origin }) => {
    const type = Number(fields.type)
    const fileName = FILE_NAMES[type]
    if (!fileName) throwRejection('没有找到这份协议')
    const html = await readFile(join(import.meta.dirname, `agreements/${fileName}.html`), 'utf8')
    // The app has to cope with HTML that an editor has pasted from another website, so this agreement ends with an
    // example.
    const content = fileName === 'service' ? html + createPastedHtml(origin) : html
    return { agreementVo: { type, content } }
  },

  /**
   * Withdraws the user's consent to the privacy agreement. The mock server stores no consents, but has to return
   * `true`, because the app accepts nothing else as a confirmation.
   */
  withdrawPrivacyConsent: ({ requireUser, log }) => {
    log(`User ${requireUser().userId} has withdrawn the consent to the privacy agreement`)
    return true
  },
})
