import { getPostsAboutResult } from '@/apis/selfCheck'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toList } from '@/utils/lists'

/**
 * The posts that the user has written about a health self-check. They reload when the user returns to the page, because
 * the user may have written a new post.
 */
export function useCheckPosts(checkId: number | string) {
  const posts = useRequest(async () => toList(await getPostsAboutResult({ id: checkId })))
  onReturn(posts.reload)
  return posts.data
}
