/**
 * Endpoints for the start of the app and for the home tab. The app loads this file at every start, so keep the file
 * small. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Flag } from './records/common'
import type { HomeFeed, Menu } from './records/home'

// Start

/** Reports that the app has started. */
export const userFiring = endpoint('/vlmr/web/study/4.1.470/userFiring')
/** Tells the server the id by which push messages reach the phone. */
export const saveMemberCid = endpoint('/vlmr/member/saveMemberCid', { ignoreToast: true })
export const getUpgradeInfo = endpoint<{ iosUpgradeInfo?: string }>('/vlmr/base/4.1.431/getUpgradeInfo')
/** Whether the app has a tab for the learning circle. */
export const getNavigationBar = endpoint<{ learningCircle?: Flag } | null>('/vlmr/web/getNavigationBar', {
  ignoreToast: true,
})
/** Makes the user a fan of the person whose link they have opened. */
export const lockFans = endpoint('/vlmr/web/study/v1.0/lockFans')

// Home tab

/** The content of the home tab. */
export const getStudentMainList = endpoint<HomeFeed>('/vlmr/web/study/4.0.800/getStudentMainList')
/** The menu. */
export const getQuickLinkList = endpoint<Menu>('/vlmr/web/study/4.0.500/getQuickLinkList')
export const reportPopupEvent = endpoint('/vlmr/web/study/4.4.397/reportPopupEvent')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { saveMemberCid as sendMemberCid, userFiring as reportAppStart }
