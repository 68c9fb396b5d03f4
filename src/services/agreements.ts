import { agreementSetting } from '@/apis/common'

/** The platform's legal texts, by the numbers that the server knows them by. */
export const AGREEMENT = {
  service: 1,
  registration: 2,
  privacy: 3,
  disclaimer: 4,
  deregistration: 5,
  quickPay: 6,
  qualifications: 7,
} as const

/** The text as HTML. */
export async function agreementText(type: number): Promise<string> {
  const answer = await agreementSetting({ type })
  return answer?.agreementVo?.content ?? ''
}
