import { promoteIdForOrder, setPromoteId } from '@/services/promotion'
import { isHarmonyShell, promoterFor } from '@/utils/harmony'

/** Who gets the credit: whoever the link names, else who shared the last link. */
export function usePromoter(fromLink: string | undefined) {
  const filtered = <T>(id: T) => promoterFor(id, isHarmonyShell(navigator.userAgent))
  const named = filtered(fromLink ?? '')
  if (named) setPromoteId(named)
  return {
    /** As the page's own address names them. */
    named,
    forOrder: () => (fromLink === undefined ? filtered(promoteIdForOrder()) : named),
  }
}
