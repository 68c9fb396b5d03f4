import { usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'
import { queryParams } from '@/utils/query'

/** A result or a comparison goes out as a link, and binds whoever comes by it to the sharer. */
export function useSharedCheck(type: number, route: string, query: Record<string, string>) {
  setPromoteId(usePage().query.promoteId)
  return useShare({ path: `/${route}${queryParams(query)}` }, { type })
}
