import { ref, shallowRef } from 'vue'
import { getMyHomeworkDetail } from '@/apis/programme'
import type { CirclePostDetail } from '@/apis/records/circle'
import { usePagedList } from '@/composables'
import type { ZarvicRecordDetail } from '@/features/programme/recordServices'
import { onReturn } from '@/navigation'
import { onPostChange } from '@/services/posts/changes'
import { loadAllComments, loadAllReplies } from '@/services/posts/publishedTexts'
import { toCommentRow, toReplyRow, type HomeworkCommentRow } from './comments'
import type { RecordKeys } from './recordRoute'
import { toCount } from './serverValues'
import { loadCommentPage, loadReplyPage } from './threadPages'
import { useAccessCheck } from './useAccessCheck'

export interface ThreadProps {
  /** The homework. */
  model: ZarvicRecordDetail
  keys: RecordKeys
  /** Only on the page of a single comment: the id of this comment. */
  commentId?: number
  /** Loads the homework again. Rejects if the user may no longer see it. */
  authorize(): Promise<ZarvicRecordDetail>
}

/**
 * The data behind the page of homework: the homework with its comments or, on the page of a single comment, this
 * comment with its replies. The server stores homework as a post of the learning circle, the app's community.
 */
export function useThread({ model: homework, keys, commentId: rootCommentId, authorize: reloadHomework }: ThreadProps) {
  /** Missing if the server hasn't created the post yet. Then there are no comments. */
  const postId = homework.circlePostId
  const post = shallowRef<CirclePostDetail>()
  /** Only on the page of a single comment: this comment. */
  const rootComment = shallowRef<HomeworkCommentRow>()
  /** Whether a moderator has muted the user. */
  const isMuted = ref(false)
  /** How many fish, which are virtual gifts, the author has received for the homework. */
  const fishCount = ref(0)
  const access = useAccessCheck(homework, reloadHomework)

  /**
   * Whether the next request first checks if the user may see the homework. The first one needn't, because the page has
   * loaded the homework just before.
   */
  let needsAccessCheck = false
  const list = usePagedList<HomeworkCommentRow>({
    async load({ page, size, isLatest }) {
      try {
        if (needsAccessCheck) await access.assertAccess()
        needsAccessCheck = true
        const threadPage = await loadThreadPage(page, size)
        // Each page contains the post and the comment, but the first one is enough to keep them up to date.
        if (page === 1 && isLatest()) {
          post.value = threadPage.post
          rootComment.value = threadPage.rootComment
          isMuted.value = threadPage.isMuted
          if (!rootCommentId) void loadFishCount(isLatest)
        }
        return threadPage.rows
      } catch (error) {
        if (isLatest()) access.showIfRemoved(error)
        throw error
      }
    },
    getKey: ({ id }) => id,
    size: 20,
    immediate: Boolean(postId),
  })

  function loadThreadPage(page: number, size: number) {
    const pageParams = { currentPage: page, pageSize: size }
    const postParams = { postId: postId!, practiceHomeId: keys.recordId }
    if (!rootCommentId) return loadCommentPage(postParams, pageParams)
    // The first page loads the post again. For the others, the one on screen is good enough.
    const loadedPost = page > 1 ? post.value : undefined
    return loadReplyPage(rootCommentId, postParams, pageParams, loadedPost)
  }

  /**
   * Loads how many fish the author has received. Despite its name, `getMyHomeworkDetail` also works for classmates'
   * homework.
   */
  async function loadFishCount(isLatest: () => boolean) {
    try {
      const response = await getMyHomeworkDetail({ homeworkId: keys.recordId }, { ignoreToast: true })
      if (response && isLatest()) fishCount.value = toCount(response.collectFishCount)
    } catch {
      // The page goes on showing the previous count.
    }
  }

  /**
   * Loads all comments or replies, to find a new one that isn't on the first page. Only call this once `post` is
   * loaded.
   */
  async function loadAllRows(): Promise<HomeworkCommentRow[]> {
    if (!rootCommentId) {
      const comments = await loadAllComments(postId!)
      return comments.map(toCommentRow)
    }
    const { forumId } = post.value!
    const replies = await loadAllReplies({ postId: postId!, forumId, commentId: rootCommentId })
    return replies.map(toReplyRow)
  }

  /** Shows what the user has changed about the homework, such as a like. */
  function updatePost(changes: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...changes }
    reloadIfFetching()
  }
  function updateRootComment(changes: Partial<HomeworkCommentRow>) {
    rootComment.value = { ...rootComment.value!, ...changes }
    reloadIfFetching()
  }
  /** Replaces a running request, whose response may be from before the change and would undo it on screen. */
  function reloadIfFetching() {
    if (list.isFetching.value) void list.reload()
  }

  onReturn(() => {
    if (postId && !list.isFetching.value) void list.reload()
  })
  onPostChange((changedPostId, { removedCommentId }) => {
    const showsComments = !rootCommentId
    if (showsComments && changedPostId === postId && removedCommentId) list.removeRow(removedCommentId)
  })

  return {
    postId,
    post,
    updatePost,
    rootComment,
    updateRootComment,
    list,
    loadAllRows,
    isMuted,
    fishCount,
    access,
  }
}
export type Thread = ReturnType<typeof useThread>
