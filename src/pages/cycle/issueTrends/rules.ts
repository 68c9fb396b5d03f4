import type { Written } from '@/features/circle/editor/usePostEditor'
import { FORUM } from '@/services/posts/post'

/** Meals and check-ins are shown, a self-check is told; elsewhere either will do. */
export function isEnoughFor(forumId: number | undefined, { text, pictures }: Written): boolean {
  if (!forumId) return false
  if (forumId === FORUM.DIET || forumId === FORUM.SMALL_TARGET) return pictures
  return forumId === FORUM.SELF_CHECK ? text : text || pictures
}
