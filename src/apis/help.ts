/**
 * Endpoints for the platform's agreements, guides and phone number. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { BusinessIntroductionRecord, UsageGuideRecord } from './records/account'

/** The text of one of the platform's agreements. */
export const agreementSetting = endpoint<{ agreementVo?: { content?: string } | null } | null>(
  '/vlmr/base/agreementSetting',
)
/** A guide to the app, with its video. */
export const getuseGuideVideo = endpoint<UsageGuideRecord | null>('/getuseGuideVideo')
/** The phone number under which users reach the platform. */
export const introduce = endpoint<{ telephone?: string }>('/introduce')
/** Introductions to the platform's offers, which the sales staff share. */
export const businessIntroductionPage = endpoint<{ records?: BusinessIntroductionRecord[] }>(
  '/vlmr/business/introduction/page',
)
export const businessIntroductionDetail = endpoint<BusinessIntroductionRecord>('/vlmr/business/introduction/detail')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { introduce as loadServiceContact }
