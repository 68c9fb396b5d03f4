import { FORUM_ID } from '@/apis/records/circle'
import type { PostInputs } from '@/components/writing/usePostEditor'

/**
 * Returns a message that says what the user still has to add to a post, or `undefined` if the post is complete. Some
 * forums need a picture, and one needs a text. In all others, either is enough.
 */
export function getMissingInputMessage(
  forumId: number | undefined,
  { hasText, hasPictures }: PostInputs,
): string | undefined {
  if (!forumId) return '请选择要发布的版块'
  const needsPicture = forumId === FORUM_ID.DIET || forumId === FORUM_ID.GOAL
  if (needsPicture) return hasPictures ? undefined : '请添加图片'
  const needsText = forumId === FORUM_ID.SELF_CHECK
  if (needsText) return hasText ? undefined : '请输入内容'
  return hasText || hasPictures ? undefined : '请输入内容或添加图片'
}
