import { getPromoteIdForOrder, setPromoter } from '@/services/promotion'
import { isHarmonyShell, toShellPromoterId } from '@/utils/harmony'

/**
 * Determines the promoter, who is the user who has recommended the offer and may earn a commission. This is the user in
 * the page's link. If the link names nobody, it is the user whose link was opened last.
 */
export function usePromoter(idFromLink: string | undefined) {
  const isShell = isHarmonyShell(navigator.userAgent)
  const linkPromoterId = toShellPromoterId(idFromLink ?? '', isShell)
  if (linkPromoterId) setPromoter(linkPromoterId)
  return {
    /** The promoter's id for the route of this page. Empty if the link names nobody. */
    linkPromoterId,
    /** An empty id in the link means that nobody gets a commission, even if another link was opened before. */
    getIdForOrder() {
      if (idFromLink !== undefined) return linkPromoterId
      return toShellPromoterId(getPromoteIdForOrder(), isShell)
    },
  }
}
