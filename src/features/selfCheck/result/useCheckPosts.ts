import { selfCheckRecord } from '@/apis/growth'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toList } from '@/utils/lists'

/** The posts about a check. They reload when the user returns to the page, because there may be a new one. */
export function useCheckPosts(checkId: number | string) {
  const posts = useRequest(async () => toList(await selfCheckRecord({ id: checkId })))
  onReturn(posts.reload)
  return posts.data
}
