import { FORUM_ID, type CirclePostDetail } from '@/apis/records/circle'
import { toPostShareSubject } from '@/services/posts/share'
import type { ShareSubject } from '@/services/share'

/** Returns what `useShare` needs to share the open post. `post` is missing until it has loaded. */
export function getShareSubject(postId: number, post: CirclePostDetail | undefined): ShareSubject {
  const isHomework = post?.forumId === FORUM_ID.HOMEWORK
  const lessonPicture = isHomework ? post.resourcePojo?.columnShareImg : undefined
  const subject = toPostShareSubject({
    postId,
    postContent: post?.describe,
    shareMainImgUrl: lessonPicture || post?.postImage,
  })
  return { ...subject, title: post?.title }
}
