import { usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { useShare } from '@/services/share'
import type { CodeOf } from '@/utils/codes'
import { queryParams } from '@/utils/query'
import type { SHARE_TYPE } from './routes'

/**
 * Lets the user share a page that shows a result or a comparison. If the user has opened the page by such a link
 * themselves, the person who has shared it becomes their promoter.
 */
export function useCheckShare(shareType: CodeOf<typeof SHARE_TYPE>, route: string, query: Record<string, string>) {
  setPromoter(usePage().query.promoteId)
  return useShare({ path: `/${route}${queryParams(query)}` }, { type: shareType })
}
