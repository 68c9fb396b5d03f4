import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { commentDetail, commentLike, postDetails, postLike } from '@/apis/circle'
import { isHandledByApp, RequestError } from '@/apis/http'
import { getMyHomeworkDetail } from '@/apis/practice'
import { CIRCLE_ERROR, type CirclePostDetail } from '@/apis/records/circle'
import type { ZarvicRecordDetail } from '@/features/programme/recordServices'
import { getUserMessage, ZarvicError } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { parseId } from '@/features/programme/values'
import { useAction, usePagedList } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { onPostChange } from '@/services/posts/changes'
import { requirePhone } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { toList } from '@/utils/lists'
import {
  isFlagSet,
  toCommentRow,
  toCount,
  toggleLikeState,
  toReplyRow,
  toRootRow,
  type HomeworkCommentRow,
} from './comments'
import type { RecordKeys } from './scope'

export interface DiscussionProps {
  model: ZarvicRecordDetail
  keys: RecordKeys
  /** Set if the page shows this comment with its replies, and not the homework with its comments. */
  commentId?: number
  /** Checks that the user may still see the record, and returns its latest version. */
  authorize(): Promise<ZarvicRecordDetail>
  /**
   * Remembers which sheet is open. After a return to the page or a new login the discussion is created again, and opens
   * the same sheet.
   */
  openSheet: OpenSheet
}
export interface OpenSheet {
  kind?: 'comment' | 'fish' | 'management'
  /** What the user was replying to. */
  row?: HomeworkCommentRow
}

export const NOT_READY = '作业互动数据暂未就绪'
export const COMMENT_REMOVED = '原评论已删除或不可查看'
const HOMEWORK_REMOVED = '作业已删除或不可查看'
/**
 * The server's codes for something that was deleted or hidden. After the first three, there is nothing left to show.
 */
const REMOVED_MESSAGES: Record<number, string> = {
  30002: HOMEWORK_REMOVED,
  30003: HOMEWORK_REMOVED,
  30004: COMMENT_REMOVED,
}
const REPLY_REMOVED = 30005
export const isRemovedError = (error: unknown) =>
  getServerCode(error) === REPLY_REMOVED || getServerCode(error) in REMOVED_MESSAGES

const getServerCode = (error: unknown) => (error instanceof RequestError && error.code) || 0

const LIKE_ACTION = { LIKE: 1, UNLIKE: 2 }
const SILENT = { ignoreToast: true }

/**
 * The discussion of a homework, which the server stores as a post of the learning circle: the post with its comments,
 * or one comment with its replies.
 */
export function useDiscussion({ model, keys, commentId, authorize }: DiscussionProps) {
  const postId = model.circlePostId
  const post = shallowRef<CirclePostDetail>()
  /** The comment whose replies are shown. */
  const root = shallowRef<HomeworkCommentRow>()
  const isMuted = ref(false)
  const fishCount = ref(0)
  /** Why there is nothing to show any more. Empty while there is something. */
  const removedMessage = ref('')
  const sheet = ref<OpenSheet['kind']>()
  const sheetError = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /** Throws unless the user may still take part in this discussion. */
  async function guard() {
    if (removedMessage.value) throw new ZarvicError(removedMessage.value)
    if (!isLoggedIn()) throw new ZarvicError('请先登录')
    const record = await authorize()
    if (record.circlePostId !== postId) throw new ZarvicError('作业关联已更新，请重新进入')
    if (isDisposed) throw new ZarvicError('页面已离开')
  }

  /** Like `guard`, for actions that change something: these also need a phone number. */
  async function guardAction() {
    await guard()
    if (!requirePhone()) throw new ZarvicError('请先绑定手机号')
  }

  /** The page has just loaded the record, so the first comments are loaded without `guard`. */
  let isFirstLoad = true
  const list = usePagedList<HomeworkCommentRow>({
    async load({ page, size, isLatest }) {
      const paging = { currentPage: page, pageSize: size }
      try {
        if (!isFirstLoad) await guard()
        isFirstLoad = false
        const canReusePost = commentId && page > 1 && post.value
        const newPost = canReusePost ? post.value! : await loadPost(paging)
        const thread = commentId ? await loadThread(newPost.forumId, paging) : undefined
        if (!isLatest()) return []
        post.value = newPost
        root.value = thread && toRootRow(commentId!, thread)
        isMuted.value = isFlagSet(newPost.isKeepSilence) || isFlagSet(thread?.isMute)
        if (thread) return toList(thread.list).map(toReplyRow)
        if (page === 1) void loadFishCount(isLatest)
        return toList(newPost.circleCommentList).map(toCommentRow)
      } catch (error) {
        if (isLatest()) checkRemoved(error)
        throw error
      }
    },
    key: ({ id }) => id,
    size: 20,
    needsPreviousPage: true,
    immediate: Boolean(postId),
  })

  async function loadPost(paging: object) {
    const newPost = await postDetails({ postId, practiceHomeId: keys.recordId, ...paging })
    if (!newPost?.forumId) throw new ZarvicError(NOT_READY)
    return newPost
  }

  async function loadThread(forumId: number, paging: object) {
    const thread = await commentDetail({ commentId, postId, forumId, ...paging })
    if (!Array.isArray(thread?.list)) throw new ZarvicError('评论暂时无法加载')
    return thread
  }

  /** If this fails, the discussion is shown with the previous count. */
  async function loadFishCount(isLatest: () => boolean) {
    const homework = await getMyHomeworkDetail({ homeworkId: keys.recordId }, SILENT).catch(() => undefined)
    if (homework && isLatest()) fishCount.value = toCount(homework.collectFishCount)
  }

  /** If the error says that the homework or the comment was removed, a message replaces the discussion. */
  function checkRemoved(error: unknown) {
    const message = REMOVED_MESSAGES[getServerCode(error)]
    if (!message) return
    removedMessage.value = message
    sheet.value = undefined
  }

  onReturn(() => {
    if (postId && !list.isFetching.value) void list.reload()
  })
  onPostChange((changedPostId, { removedCommentId }) => {
    if (changedPostId === postId && removedCommentId && !commentId) list.removeRow(removedCommentId)
  })

  /** Shows the error in the open sheet, or else in a toast. */
  function showError(error: unknown) {
    if (error instanceof RequestError && openLoginIfRequired(error)) return
    const isReplyRemoved = getServerCode(error) === REPLY_REMOVED
    if (sheet.value && !isReplyRemoved) sheetError.value = getUserMessage(error)
    else toast(getUserMessage(error))
    checkRemoved(error)
    if (isReplyRemoved) {
      sheet.value = undefined
      void list.reload()
    }
  }

  async function runGuarded(action: () => unknown) {
    sheetError.value = ''
    try {
      await guardAction()
      await action()
    } catch (error) {
      if (!isDisposed && !isHandledByApp(error)) showError(error)
    }
  }
  /** For actions that open a sheet. Only one of them runs at a time. */
  const runSheetAction = useAction(runGuarded)
  /** For all other actions. */
  const runAction = useAction(runGuarded)

  const postLikes = computed(() => ({
    liked: isFlagSet(post.value?.isLike),
    likes: toCount(post.value?.praiseCount),
  }))

  /** Likes a comment or a reply, or takes the like back. Without a row, this is about the homework itself. */
  async function toggleLike(row?: HomeworkCommentRow) {
    const newState = toggleLikeState(row ?? postLikes.value)
    const response = await sendLike(newState.liked, row).catch((error) => {
      // An earlier request has arrived, although its response was lost.
      const expectedCode = newState.liked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED
      if (getServerCode(error) !== expectedCode) throw error
    })
    if (response === false) throw new ZarvicError('点赞状态未能更新，请刷新后重试')

    if (row && row.kind !== 'root') return list.updateRow(row.id, newState)
    if (row) root.value = { ...row, ...newState }
    else post.value = { ...post.value!, isLike: newState.liked, praiseCount: newState.likes }
    // The running request may have read the likes before this change.
    if (list.isFetching.value) void list.reload()
  }

  function sendLike(isLiked: boolean, row?: HomeworkCommentRow) {
    const { forumId, postUserId } = post.value!
    if (!row) {
      const isPraise = isLiked ? LIKE_ACTION.LIKE : LIKE_ACTION.UNLIKE
      return postLike({ postId, isPraise, byPraiseId: postUserId, forumId }, SILENT)
    }
    const replyId = row.kind === 'reply' ? row.id : undefined
    return commentLike(
      { state: isLiked, commentId: commentId ?? row.id, replyId, byPraiseId: row.userId, forumId, postId },
      SILENT,
    )
  }

  const like = useAction((row?: HomeworkCommentRow) => runGuarded(() => toggleLike(row)), {
    lockKey: (row) => row && `${row.kind}${row.id}`,
  })

  return {
    postId,
    post,
    root,
    list,
    isMuted,
    fishCount,
    removedMessage,
    /** The sheet that is open. */
    sheet,
    sheetError,
    postLikes,
    canModerate: computed(() => isFlagSet(post.value?.isCaretaker)),
    guardAction,
    showError,
    runSheetAction,
    runAction,
    like(row?: HomeworkCommentRow) {
      if (post.value) void like(row)
    },
    openMember(userId: unknown) {
      const id = parseId(userId)
      if (id) void runAction(() => push('pages/cycle/personalInfo/PersonalInfo', { id }))
    },
  }
}
export type Discussion = ReturnType<typeof useDiscussion>
