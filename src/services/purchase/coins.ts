import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { push } from '@/navigation'
import { feedback, showModal } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { launchState } from '@/services/launchState'
import { loadPublishedVersion } from '@/services/update/onlineVersion'
import { compareVersions } from '@/utils/versions'
import { purposes } from './purposes'
import type { Purpose } from './types'

/**
 * On iOS, most content is paid for with coins, the app's own currency, which users buy
 * from Apple. On Android it costs money.
 */

/** What the coins are called on screen. */
export const COIN_NAME = 'Lumiq币'

/**
 * Whether content costs coins: on iOS, as long as the version in the app store is the one that this build was made for.
 */
export const isContentPricedInCoins = () =>
  isIos() &&
  Boolean(launchState.onlineVersion) &&
  compareVersions(launchState.onlineVersion!, config.unifiedVersion) === 0

/** Call this before `sellsForCoins`, which needs the version in the app store. Throws if the server can't be asked. */
export async function loadStoreVersionOnce() {
  if (isIos() && launchState.onlineVersion === undefined) await loadPublishedVersion()
}

export const isPricedInCoins = (purpose: Purpose) =>
  purposes[purpose].alwaysCostsCoins ? isIos() : isContentPricedInCoins()

/** Code of the server's rejection if the user has too few coins. */
const INSUFFICIENT_BALANCE = 2

/** Offers to buy coins if the user has too few. Throws all other errors again. */
export async function handleCoinError(error: unknown) {
  const isBalanceTooLow = error instanceof RequestError && error.code === INSUFFICIENT_BALANCE
  if (!isBalanceTooLow) throw error
  feedback.toast = undefined // the server's own message says the same as the dialog
  await askToTopUp()
}

/** Asks whether the user wants to buy coins, and opens the page for it. */
export async function askToTopUp() {
  if (await showModal({ texts: '当前Lumiq币余额不足，是否前去充值？' })) void push('pages/profile/recharge/recharge')
}
