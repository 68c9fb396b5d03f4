import { usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'
import { queryParams } from '@/utils/query'

/**
 * Sharing for a page that shows a result or a comparison. If the user has opened the page from a shared link, the person who
 * shared it becomes their promoter.
 */
export function useCheckShare(shareType: number, route: string, query: Record<string, string>) {
  setPromoteId(usePage().query.promoteId)
  return useShare({ path: `/${route}${queryParams(query)}` }, { type: shareType })
}
