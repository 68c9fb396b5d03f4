import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { family, refuse } from '../core/family'
import { pasted } from '../world/lessons/content'

/** By their numbers, from 1. */
const TEXTS = ['service', 'registration', 'privacy', 'disclaimer', 'deregistration', 'quickPay', 'qualifications']

export default family({
  agreementSetting: async ({ fields, origin }) => {
    const type = Number(fields.type)
    const name = TEXTS[type - 1] ?? refuse(1, '没有找到这份协议')
    const content = await readFile(join(import.meta.dirname, `agreements/${name}.html`), 'utf8')
    return { agreementVo: { type, content: name === 'service' ? content + pasted(origin) : content } }
  },

  withdrawPrivacyConsent: ({ me, log }) => {
    log(`Member ${me().userId} took back the consent to the privacy agreement`)
    return true
  },
})
