/**
 * Values that one page stores on the phone for another. "A → B" means that page A stores the value and page B reads it.
 */

import type { MemberRecord } from '@/apis/records/account'
import { defineStoredValue } from '@/platform/storedValue'

/** The "mine" tab → the pages that it opens. */
export const ownMemberRecord = defineStoredValue<MemberRecord>('userInfos')

/** The "mine" tab → all pages: 1 for the accounts with which the app stores review the app. */
export const isReviewerFlag = defineStoredValue<MemberRecord['isReviewer']>('isReviewer')

/** The "mine" tab → the page that invites the user to share videos: a QR code, as the Base64 text of a PNG. */
export const videoSharerQrCode = defineStoredValue<string>('videoShareQrcode')

interface Country {
  countryName: string
  /** The calling code without "+", such as "86". */
  countryCode: string
}
/** The page with all countries → the form for a phone number, which shows the calling code. */
export const chosenCountry = defineStoredValue<Country>('countryCode')
