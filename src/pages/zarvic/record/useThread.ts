import { ref, shallowRef } from 'vue'
import { commentDetail, postDetails } from '@/apis/circle'
import { getMyHomeworkDetail } from '@/apis/programme'
import type { CirclePostDetail } from '@/apis/records/circle'
import { usePagedList, type PageRequest } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRecordDetail } from '@/features/programme/recordServices'
import { onReturn } from '@/navigation'
import { onPostChange } from '@/services/posts/changes'
import { loadAllComments, loadAllReplies } from '@/services/posts/submittedTexts'
import { toList } from '@/utils/lists'
import { isFlagSet, toCommentRow, toCount, toReplyRow, toRootRow, type HomeworkCommentRow } from './comments'
import type { RecordKeys } from './recordRoute'
import { useAccessCheck } from './useAccessCheck'

export interface ThreadProps {
  /** The homework. */
  model: ZarvicRecordDetail
  keys: RecordKeys
  /** Set if the page shows this comment with its replies, and not the homework with its comments. */
  commentId?: number
  /** Checks that the user may still see the homework, and returns its latest version. */
  authorize(): Promise<ZarvicRecordDetail>
}

export const NOT_READY = '作业互动数据暂未就绪'
/** For requests whose failure the user needn't know about. */
const SILENT = { ignoreToast: true }

type ListRequest = PageRequest<HomeworkCommentRow, undefined>
const toPaging = ({ page, size }: ListRequest) => ({ currentPage: page, pageSize: size })

/**
 * Loads the comments on homework or, with `commentId`, the replies to one comment. The server stores homework as a post
 * of the learning circle.
 */
export function useThread({ model: record, keys, commentId, authorize }: ThreadProps) {
  /**
   * Missing if the server hasn't created the post yet. Then there are no comments. If the homework gets another post
   * later, `assertAccess` asks the user to open the page again.
   */
  const postId = record.circlePostId
  /** `useLikes` and `useManagement` update this after the user has liked or featured the homework. */
  const post = shallowRef<CirclePostDetail>()
  /** The comment whose replies are shown. `useLikes` updates its likes. */
  const root = shallowRef<HomeworkCommentRow>()
  /** A moderator has muted the user. */
  const isMuted = ref(false)
  /** How many fish the author has received for the homework. `useFishGift` adds those of the user. */
  const fishCount = ref(0)
  const { removedMessage, assertAccess, showIfRemoved } = useAccessCheck({ model: record, authorize })

  let isFirstLoad = true
  const list = usePagedList<HomeworkCommentRow>({
    async load(request) {
      try {
        // The page has just loaded the homework, so the first request needs no check.
        if (!isFirstLoad) await assertAccess()
        isFirstLoad = false
        return commentId ? await loadReplies(commentId, request) : await loadComments(request)
      } catch (error) {
        if (request.isLatest()) showIfRemoved(error)
        throw error
      }
    },
    getKey: ({ id }) => id,
    size: 20,
    needsLastRow: true, // The first request also loads the post, which the requests for further pages need.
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

  async function loadReplies(rootId: number, request: ListRequest): Promise<HomeworkCommentRow[]> {
    const loadedPost = request.page > 1 ? post.value : undefined
    const newPost = loadedPost ?? (await loadPost(request))
    const { forumId } = newPost
    const comment = await commentDetail({ commentId: rootId, postId, forumId, ...toPaging(request) })
    if (!Array.isArray(comment?.list)) throw new ZarvicError('评论暂时无法加载')
    if (!request.isLatest()) return []
    post.value = newPost
    root.value = toRootRow(rootId, comment)
    isMuted.value = isFlagSet(newPost.isKeepSilence) || isFlagSet(comment.isMute)
    return toList(comment.list).map(toReplyRow)
  }

  async function loadPost(request: ListRequest): Promise<CirclePostDetail> {
    const newPost = await postDetails({ postId, practiceHomeId: keys.recordId, ...toPaging(request) })
    if (!newPost?.forumId) throw new ZarvicError(NOT_READY)
    return newPost
  }

  /** If this fails, the page goes on showing the previous count. */
  async function loadFishCount({ isLatest }: ListRequest) {
    const homework = await getMyHomeworkDetail({ homeworkId: keys.recordId }, SILENT).catch(() => undefined)
    if (homework && isLatest()) fishCount.value = toCount(homework.collectFishCount)
  }

  /** Loads the rows of all pages, without showing them. */
  async function loadAllRows(): Promise<HomeworkCommentRow[]> {
    if (!commentId) {
      const comments = await loadAllComments(postId!)
      return comments.map(toCommentRow)
    }
    const replies = await loadAllReplies({ postId: postId!, forumId: post.value!.forumId, commentId })
    return replies.map(toReplyRow)
  }

  onReturn(() => {
    if (postId && !list.isFetching.value) void list.reload()
  })
  onPostChange((changedPostId, { removedCommentId }) => {
    if (changedPostId === postId && removedCommentId && !commentId) list.removeRow(removedCommentId)
  })

  return { postId, post, root, list, loadAllRows, isMuted, fishCount, removedMessage, showIfRemoved, assertAccess }
}
export type Thread = ReturnType<typeof useThread>
