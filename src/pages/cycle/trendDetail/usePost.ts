import { shallowRef, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { required } from '@/apis/http'
import type { CircleComment, CirclePostDetail } from '@/apis/records/circle'
import { READING_MS, useRefusals } from '@/features/circle/comments/refusals'
import { confirmRemoval } from '@/features/circle/comments/rules'
import { followMember } from '@/features/circle/people'
import { useAction, useLater, usePaged } from '@/habits'
import { onReturn, setTitle, usePage } from '@/navigation'
import { deletePost, likePost, moderatePost, type Moderation } from '@/services/posts/operations'
import { onPostNews, tellOfPost } from '@/services/posts/news'
import { CIRCLE_CODE, countAfterLike, FORUM } from '@/services/posts/post'
import { setPromoteId } from '@/services/promotion'
import { goOn } from '@/services/wayOut'
import { passGate } from '@/store/gate'

/** How the viewer stands to the author. */
export const AUTHOR = { SELF: 0, FOLLOWED: 1, STRANGER: 2 } as const
export const NO_WAY_BACK = '帖子/评论删除后将无法恢复'

/** The post, which comes again with every page of its comments, and what can be done to it. */
export function usePost() {
  const page = usePage()
  const later = useLater()
  const postId = Number(page.query.postId) || 0
  const practiceHomeId = Number(page.query.practiceHomeId) > 0 ? page.query.practiceHomeId : undefined

  const post = shallowRef<CirclePostDetail>()
  const comments = usePaged<CircleComment>({
    size: 20,
    key: ({ commentId }) => commentId,
    async load({ page: currentPage, size: pageSize, isLatest }) {
      const found = required(await postDetails({ postId, currentPage, pageSize, practiceHomeId }))
      if (isLatest()) post.value = found
      return { rows: found.circleCommentList }
    },
  })
  const refusals = useRefusals('post', comments)
  watch(comments.failure, (error) => error?.code === CIRCLE_CODE.POST_GONE && tellOfPost(postId, { gone: true }))
  // Replies, payments and lessons change it from other pages.
  onReturn(() => comments.reload())
  onPostNews((id, { without }) => id === postId && without && comments.remove(without))

  watch(post, (now) => setTitle(now?.theForum ?? '', page))
  watch(post, (first) => first?.forumId === FORUM.HOMEWORK && setPromoteId(page.query.promoteId), { once: true })

  function change(fields: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...fields }
    if (comments.busy.value) void comments.reload() // what is on its way was asked for earlier
  }

  const like = useAction(async ({ isLike, postUserId, forumId }: CirclePostDetail) => {
    if (!passGate()) return
    await refusals.ofPage(likePost({ postId, forumId, userId: postUserId }, !isLike))
    change({ isLike: !isLike, praiseCount: countAfterLike(post.value?.praiseCount, post.value?.isLike, !isLike) })
  })

  const follow = useAction(async ({ attentionType, postUserId }: CirclePostDetail) => {
    if (!passGate()) return
    const following = attentionType !== AUTHOR.FOLLOWED
    await refusals.orReload(followMember(postUserId, following))
    change({ attentionType: following ? AUTHOR.FOLLOWED : AUTHOR.STRANGER })
  })

  let deleted = false
  const remove = useAction(async ({ forumId }: CirclePostDetail) => {
    if (deleted || !passGate() || !(await confirmRemoval('delete', NO_WAY_BACK))) return
    deleted = await deletePost({ postId, forumId })
    if (deleted) later(READING_MS, goOn)
  })

  const moderate = useAction(async (what: Moderation, { forumId }: CirclePostDetail) => {
    const { now } = await moderatePost(what, { postId, forumId }, 'forum')
    if (now && what === 'shield') later(0, goOn)
    else if (now) await comments.reload()
  })

  return { postId, post, comments, refusals, change, like, follow, remove, moderate }
}
export type OpenPost = ReturnType<typeof usePost>
