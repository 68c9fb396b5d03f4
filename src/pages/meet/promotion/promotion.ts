import type { AccompanyPromotion } from '@/apis/records/campaigns'
import type { HostEnvironment } from '@/platform/host'
import { trimTrailingSlashes } from '@/utils/origins'

/** If this page runs inside another app, the host, it tells the host how to share the promotion. */

const PROMOTION_PAGE_PATH = '/pages/meet/promotion/PromotionDetail'

/** Returns nothing if the promotion must not be shared. */
export function getShareData(host: HostEnvironment, id: number, promotion: AccompanyPromotion, site: string) {
  if (!shouldPostHostShareData(host, isPromotionShareEnabled(promotion.shareEnabled))) return undefined
  const { shareTitle, shareContent, shareImageUrl } = promotion
  const sharePath = buildPromotionPageUrl(id, host.miniprogram ? site : '')
  return { shareTitle, shareContent, shareLogo: shareImageUrl, sharePath }
}

/** A mini program always has a share button, so it always needs the data. */
const shouldPostHostShareData = ({ miniprogram, plus }: HostEnvironment, enabled: boolean) =>
  Boolean(miniprogram || (plus && enabled))

const isPromotionShareEnabled = (flag: unknown) => Number(flag) === 1

export const buildPromotionPageUrl = (id: number | string, base = '') =>
  trimTrailingSlashes(base) + buildPromotionPagePath(id)

const buildPromotionPagePath = (id: number | string) => `${PROMOTION_PAGE_PATH}?id=${encodeURIComponent(id)}`
