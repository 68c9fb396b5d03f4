import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { push } from '@/navigation'
import { feedback, showModal } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { launch } from '@/services/launch'
import { askOnlineVersion } from '@/services/update/onlineVersion'
import { compareVersions } from '@/utils/versions'
import { trades } from './trades'
import type { Purpose } from './types'

/** What members call them. */
export const COIN = 'Lumiq币'

/** While the store's version is this one, iOS members pay for content from their coin balance. */
export const sellsForCoins = () =>
  isIos() && Boolean(launch.onlineVersion) && compareVersions(launch.onlineVersion!, config.unifiedVersion) === 0

/** An iPhone sells nothing before it knows for what. Fails while the server can't be asked. */
export async function knowCurrency() {
  if (isIos() && launch.onlineVersion === undefined) await askOnlineVersion()
}

export const takesCoins = (purpose: Purpose) => (trades[purpose].alwaysCoins ? isIos() : sellsForCoins())

const TOO_FEW = 2

/** Too small a balance leads to the top-up; any other refusal fails as it was. */
export async function offerTopUp(refusal: unknown) {
  if (!(refusal instanceof RequestError) || refusal.code !== TOO_FEW) throw refusal
  feedback.toast = undefined // the server's words would lie over the same in ours
  await proposeTopUp()
}

export async function proposeTopUp() {
  if (await showModal({ texts: '当前Lumiq币余额不足，是否前去充值？' })) void push('pages/profile/recharge/recharge')
}
