import { FORUM } from '@/apis/records/circle'
import type { PostInputs } from '@/components/writing/usePostEditor'

/** Says what the user still has to add to a post. That depends on its forum: some ask for pictures, one asks for a text. */
export function getMissingText(forumId: number | undefined, { hasText, hasPictures }: PostInputs): string | undefined {
  if (!forumId) return '请选择要发布的版块'
  if (forumId === FORUM.DIET || forumId === FORUM.SMALL_TARGET) return hasPictures ? undefined : '请添加图片'
  if (forumId === FORUM.SELF_CHECK) return hasText ? undefined : '请输入内容'
  return hasText || hasPictures ? undefined : '请输入内容或添加图片'
}
