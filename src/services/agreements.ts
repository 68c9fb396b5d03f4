import { agreementSetting } from '@/apis/help'

/** The server's numbers for the platform's legal texts. */
export const AGREEMENT = {
  service: 1,
  registration: 2,
  privacy: 3,
  disclaimer: 4,
  accountDeletion: 5,
  quickPay: 6,
  qualifications: 7,
} as const

export async function loadAgreementHtml(type: number): Promise<string> {
  const response = await agreementSetting({ type })
  return response?.agreementVo?.content ?? ''
}
