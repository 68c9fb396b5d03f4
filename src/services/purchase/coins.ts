/**
 * On iOS, most content is paid for with coins, the app's own currency, which users buy from Apple. On Android it costs
 * money.
 */

import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { push } from '@/navigation'
import { feedback, showModal } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { launchState } from '@/services/launchState'
import { loadPublishedIosVersion } from '@/services/update/onlineVersion'
import { compareVersions } from '@/utils/versions'
import { purposeSettings } from './purposes'
import type { Purpose } from './types'

/** What the coins are called on screen. */
export const COIN_NAME = 'Lumiq币'

/**
 * Whether courses, columns and the membership cost coins. On iOS they do only in the version of the app that the server
 * names as the one in the App Store. The server sets these prices: in older and newer versions it expects money, as on
 * Android.
 */
export function isContentPricedInCoins(): boolean {
  const storeVersion = launchState.onlineVersion
  if (!isIos() || !storeVersion) return false
  return compareVersions(storeVersion, config.unifiedVersion) === 0
}

/**
 * Call this before `isContentPricedInCoins`, which needs the version in the store. Throws if the server can't be asked.
 */
export async function ensureStoreVersionIsKnown() {
  const isKnown = launchState.onlineVersion !== undefined
  if (isIos() && !isKnown) await loadPublishedIosVersion()
}

/** Whether this kind of purchase costs coins on this phone. */
export const isPricedInCoins = (purpose: Purpose) =>
  purposeSettings[purpose].alwaysCostsCoinsOnIos ? isIos() : isContentPricedInCoins()

/** Code of the server's rejection if the user has too few coins. */
const INSUFFICIENT_BALANCE = 2

/** Offers to buy coins if a payment failed because the user has too few. Rethrows any other error. */
export async function offerTopUpOrRethrow(error: unknown) {
  const isBalanceTooLow = error instanceof RequestError && error.code === INSUFFICIENT_BALANCE
  if (!isBalanceTooLow) throw error
  feedback.toast = undefined // Hides the server's message, which says the same as the dialog.
  await askToTopUp()
}

/** Asks whether the user wants to buy coins, and opens the page for it. */
export async function askToTopUp() {
  const wantsToTopUp = await showModal({ texts: `当前${COIN_NAME}余额不足，是否前去充值？` })
  if (wantsToTopUp) void push('pages/profile/recharge/recharge')
}
