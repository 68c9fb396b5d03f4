import { selfCheckRecord } from '@/apis/growth'
import { useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { listOf } from '@/utils/lists'

/** The posts about a check; one that was just written is there on the way back. */
export function useCheckPosts(id: number | string) {
  const posts = useRecord(async () => listOf(await selfCheckRecord({ id })))
  onReturn(posts.reload)
  return posts.data
}
