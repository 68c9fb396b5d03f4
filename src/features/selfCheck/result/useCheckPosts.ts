import { selfCheckRecord } from '@/apis/growth'
import { listOf } from '@/features/circle/rows'
import { useRecord } from '@/habits'
import { onReturn } from '@/navigation'

/** The posts about a check; one that was just written is there on the way back. */
export function useCheckPosts(id: number | string) {
  const posts = useRecord(async () => listOf(await selfCheckRecord({ id })))
  onReturn(posts.reload)
  return posts.data
}
