import type { Written } from '@/components/writing/usePostEditor'
import { FORUM } from '@/services/posts/post'

/** What a post still lacks. Meals and check-ins are shown, a self-check is told; elsewhere either will do. */
export function lackOf(forumId: number | undefined, { text, pictures }: Written): string | undefined {
  if (!forumId) return '请选择要发布的版块'
  if (forumId === FORUM.DIET || forumId === FORUM.SMALL_TARGET) return pictures ? undefined : '请添加图片'
  if (forumId === FORUM.SELF_CHECK) return text ? undefined : '请输入内容'
  return text || pictures ? undefined : '请输入内容或添加图片'
}
