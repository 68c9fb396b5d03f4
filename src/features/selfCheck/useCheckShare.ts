import { usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { useShare } from '@/services/share'
import { queryParams } from '@/utils/query'

/**
 * Lets the user share a page that shows a result or a comparison. If the user has opened the page by such a link
 * themselves, the person who has shared it becomes their promoter. `shareType` is one of `SHARE_TYPE`.
 */
export function useCheckShare(shareType: number, route: string, query: Record<string, string>) {
  setPromoter(usePage().query.promoteId)
  return useShare({ path: `/${route}${queryParams(query)}` }, { type: shareType })
}
