/** Values that one page stores on the phone for another. */

import type { MemberRecord } from '@/apis/records/mineTab'
import { defineStoredValue } from '@/platform/storedValue'

/** The server's record of the user. The "mine" tab stores it for the pages that it opens. */
export const ownMemberRecord = defineStoredValue<MemberRecord>('userInfos')

/** 1 for the accounts with which the app stores review the app. The "mine" tab stores it for all pages. */
export const isReviewerFlag = defineStoredValue<MemberRecord['isReviewer']>('isReviewer')

/**
 * A QR code, as the Base64 text of a PNG. The "mine" tab stores it for the page that invites the user to share videos.
 */
export const videoSharerQrCode = defineStoredValue<string>('videoShareQrcode')

interface Country {
  countryName: string
  /** The calling code without "+", such as "86". */
  countryCode: string
}

/** What the user has chosen on the page with all countries. The form for a phone number shows the calling code. */
export const chosenCountry = defineStoredValue<Country>('countryCode')
