/** Requests at the start of the app, and the data of the home tab. */

import { endpoint } from './endpoint'
import type { Flag } from './records/common'
import type { HomeFeed, Menu } from './records/home'

export const getNavigationBar = endpoint<{ learningCircle?: Flag } | null>('/vlmr/web/getNavigationBar', {
  ignoreToast: true,
})
/** Tells the server the id by which push messages reach the phone. */
export const saveMemberCid = endpoint('/vlmr/member/saveMemberCid', { ignoreToast: true })
/** Reports that the app has started. */
export const userFiring = endpoint('/vlmr/web/study/4.1.470/userFiring')
export const getUpgradeInfo = endpoint<{ iosUpgradeInfo?: string }>('/vlmr/base/4.1.431/getUpgradeInfo')
export const getStudentMainList = endpoint<HomeFeed>('/vlmr/web/study/4.0.800/getStudentMainList')
export const getQuickLinkList = endpoint<Menu>('/vlmr/web/study/4.0.500/getQuickLinkList')
export const reportPopupEvent = endpoint('/vlmr/web/study/4.4.397/reportPopupEvent')
/** Makes the user a follower of the person whose link they have opened. */
export const lockFans = endpoint('/vlmr/web/study/v1.0/lockFans')
