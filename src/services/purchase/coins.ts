import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { push } from '@/navigation'
import { feedback, showModal } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { launch } from '@/services/launch'
import { compareVersions } from '@/utils/versions'

/** While the store's version is this one, iOS members pay for content from their coin balance. */
export const sellsForCoins = () =>
  isIos() && launch.onlineVersion !== '' && compareVersions(launch.onlineVersion, config.unifiedVersion) === 0

const TOO_FEW = 2

/** Answers whether it was bought; too small a balance leads to the top-up. */
export async function buyWithCoins(buy: () => Promise<unknown>): Promise<boolean> {
  try {
    await buy()
    return true
  } catch (error) {
    if (!(error instanceof RequestError) || error.code !== TOO_FEW) throw error
    feedback.toast = undefined // the server's words would lie over the same in ours
    void offerTopUp()
    return false
  }
}

async function offerTopUp() {
  if (await showModal({ texts: '当前Lumiq币余额不足，是否前去充值？' })) void push('pages/profile/recharge/recharge')
}
