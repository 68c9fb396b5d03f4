import { getPromoteIdForOrder, setPromoteId } from '@/services/promotion'
import { isHarmonyShell, toShellPromoterId } from '@/utils/harmony'

/**
 * Determines which user has recommended the offer: the one in the page's link or, without one, the one whose link was
 * opened last.
 */
export function usePromoter(idFromLink: string | undefined) {
  const isShell = isHarmonyShell(navigator.userAgent)
  const linkPromoterId = toShellPromoterId(idFromLink ?? '', isShell)
  if (linkPromoterId) setPromoteId(linkPromoterId)
  return {
    /** For the route of this page. Empty if the link names nobody. */
    linkPromoterId,
    getIdForOrder() {
      if (idFromLink !== undefined) return linkPromoterId
      return toShellPromoterId(getPromoteIdForOrder(), isShell)
    },
  }
}
