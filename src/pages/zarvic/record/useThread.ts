/**
 * The data behind the page of homework: the homework with its comments or, on the page of a single comment, this
 * comment with its replies. The server stores homework as a post of the learning circle, the app's community.
 */

import { ref, shallowRef } from 'vue'
import { commentDetail, postDetails } from '@/apis/circle'
import { getMyHomeworkDetail } from '@/apis/programme'
import type { CirclePostDetail } from '@/apis/records/circle'
import { usePagedList, type PageRequest } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRecordDetail } from '@/features/programme/recordServices'
import { onReturn } from '@/navigation'
import { onPostChange } from '@/services/posts/changes'
import { loadAllComments, loadAllReplies } from '@/services/posts/publishedTexts'
import { toList } from '@/utils/lists'
import { isFlagSet, toCommentRow, toCount, toReplyRow, toRootRow, type HomeworkCommentRow } from './comments'
import type { RecordKeys } from './recordRoute'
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

export const HOMEWORK_NOT_READY_MESSAGE = '作业互动数据暂未就绪'

type ListRequest = PageRequest<HomeworkCommentRow, undefined>
const toPageParams = ({ page, size }: ListRequest) => ({ currentPage: page, pageSize: size })

export function useThread({ model: homework, keys, commentId: rootCommentId, authorize }: ThreadProps) {
  /**
   * Missing if the server hasn't created the post yet. Then there are no comments. If the homework gets another post
   * later, `assertAccess` asks the user to open the page again.
   */
  const postId = homework.circlePostId
  const post = shallowRef<CirclePostDetail>()
  /** Only on the page of a single comment: this comment. */
  const rootComment = shallowRef<HomeworkCommentRow>()
  /** A moderator has muted the user. */
  const isMuted = ref(false)
  /** How many fish, which are virtual gifts, the author has received for the homework. */
  const fishCount = ref(0)
  const { removedMessage, assertAccess, showIfRemoved } = useAccessCheck(homework, authorize)

  let isFirstRequest = true
  const list = usePagedList<HomeworkCommentRow>({
    async load(request) {
      try {
        // The page has loaded the homework just before the first request, which therefore needs no check.
        if (!isFirstRequest) await assertAccess()
        isFirstRequest = false
        return rootCommentId ? await loadReplies(rootCommentId, request) : await loadComments(request)
      } catch (error) {
        if (request.isLatest()) showIfRemoved(error)
        throw error
      }
    },
    getKey: ({ id }) => id,
    size: 20,
    needsLastRow: true, // Loads one page after the other, because `loadReplies` needs the post from the first request.
    immediate: Boolean(postId),
  })

  async function loadComments(request: ListRequest): Promise<HomeworkCommentRow[]> {
    const newPost = await loadPost(request)
    if (!request.isLatest()) return []
    post.value = newPost
    isMuted.value = isFlagSet(newPost.isKeepSilence)
    if (request.page === 1) void loadFishCount(request)
    return toList(newPost.circleCommentList).map(toCommentRow)
  }

  async function loadReplies(commentId: number, request: ListRequest): Promise<HomeworkCommentRow[]> {
    const loadedPost = request.page > 1 ? post.value : undefined
    const newPost = loadedPost ?? (await loadPost(request))
    const { forumId } = newPost
    const comment = await commentDetail({ commentId, postId, forumId, ...toPageParams(request) })
    if (!Array.isArray(comment?.list)) throw new ZarvicError('评论暂时无法加载')
    if (!request.isLatest()) return []
    post.value = newPost
    rootComment.value = toRootRow(commentId, comment)
    isMuted.value = isFlagSet(newPost.isKeepSilence) || isFlagSet(comment.isMute)
    return toList(comment.list).map(toReplyRow)
  }

  /** Loads the post together with one page of its comments. */
  async function loadPost(request: ListRequest): Promise<CirclePostDetail> {
    const newPost = await postDetails({ postId, practiceHomeId: keys.recordId, ...toPageParams(request) })
    if (!newPost?.forumId) throw new ZarvicError(HOMEWORK_NOT_READY_MESSAGE)
    return newPost
  }

  /** Despite its name, `getMyHomeworkDetail` also works for the homework of classmates. */
  async function loadFishCount({ isLatest }: ListRequest) {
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
    repeatRunningRequest()
  }
  function updateRootComment(changes: Partial<HomeworkCommentRow>) {
    rootComment.value = { ...rootComment.value!, ...changes }
    repeatRunningRequest()
  }
  /** The response to a running request may be from before the change, and would undo it on screen. */
  function repeatRunningRequest() {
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
    removedMessage,
    showIfRemoved,
    assertAccess,
  }
}
export type Thread = ReturnType<typeof useThread>
