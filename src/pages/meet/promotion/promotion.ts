import type { AccompanyPromotion } from '@/apis/records/campaigns'
import type { HostEnvironment } from '@/platform/host'
import { baseOf } from '@/utils/origins'

const PROMOTION_PAGE_PATH = '/pages/meet/promotion/PromotionDetail'

const buildPromotionPagePath = (id: number | string) => `${PROMOTION_PAGE_PATH}?id=${encodeURIComponent(id)}`

export const buildPromotionPageUrl = (id: number | string, base = '') => baseOf(base) + buildPromotionPagePath(id)

const isPromotionShareEnabled = (flag: unknown) => Number(flag) === 1

/** A mini program's share button can't be switched off, so it always needs the words. */
const shouldPostHostShareData = ({ miniprogram, plus }: HostEnvironment, enabled: boolean) =>
  Boolean(miniprogram || (plus && enabled))

/** What the host is told to share, if anything. */
export function shareDataFor(host: HostEnvironment, id: number, promotion: AccompanyPromotion, site: string) {
  if (!shouldPostHostShareData(host, isPromotionShareEnabled(promotion.shareEnabled))) return undefined
  const { shareTitle, shareContent, shareImageUrl } = promotion
  const sharePath = buildPromotionPageUrl(id, host.miniprogram ? site : '')
  return { shareTitle, shareContent, shareLogo: shareImageUrl, sharePath }
}
