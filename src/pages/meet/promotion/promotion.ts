/**
 * The page of a promotion can run inside another app, the host: a mini program (`miniprogram`), or this app's own web
 * view (`plus`). Then the page tells the host how to share the promotion.
 */

import type { AccompanyPromotion } from '@/apis/records/promotions'
import type { HostEnvironment } from '@/platform/host'
import { normalizeBaseUrl } from '@/utils/origins'

const PROMOTION_PAGE_PATH = '/pages/meet/promotion/PromotionDetail'

interface ShareContext {
  host: HostEnvironment
  id: number
  promotion: AccompanyPromotion
  /** The origin of the page. */
  site: string
}

/** Returns what the page sends to the host, or `undefined` if the host needs nothing. */
export function getShareData({ host, id, promotion, site }: ShareContext) {
  const isShareEnabled = isPromotionShareEnabled(promotion.shareEnabled)
  if (!shouldPostHostShareData(host, isShareEnabled)) return undefined

  const { shareTitle, shareContent, shareImageUrl } = promotion
  // The app opens its own pages by route. A mini program needs the whole address.
  const sharePath = buildPromotionPageUrl(id, host.miniprogram ? site : '')
  return { shareTitle, shareContent, shareLogo: shareImageUrl, sharePath }
}

/** Whether the host needs data for sharing. A mini program always does, because its share button can't be hidden. */
const shouldPostHostShareData = ({ miniprogram, plus }: HostEnvironment, isShareEnabled: boolean) =>
  Boolean(miniprogram || (plus && isShareEnabled))

const isPromotionShareEnabled = (flag: unknown) => Number(flag) === 1

export const buildPromotionPageUrl = (id: number | string, base = '') =>
  normalizeBaseUrl(base) + buildPromotionPagePath(id)

const buildPromotionPagePath = (id: number | string) => `${PROMOTION_PAGE_PATH}?id=${encodeURIComponent(id)}`
