import { readFile } from 'node:fs/promises'
import { family, refuse } from '../core/family'

/** By their numbers, from 1. */
const TEXTS = ['service', 'registration', 'privacy', 'disclaimer', 'deregistration', 'quickPay', 'qualifications']

export default family({
  agreementSetting: async ({ fields }) => {
    const type = Number(fields.type)
    const name = TEXTS[type - 1] ?? refuse(1, '没有找到这份协议')
    return {
      agreementVo: {
        type,
        content: await readFile(new URL(`./agreements/${name}.html`, import.meta.url), 'utf8'),
      },
    }
  },

  withdrawPrivacyConsent: ({ me, log }) => {
    log(`Member ${me().userId} took back the consent to the privacy agreement`)
    return true
  },
})
