import { computed, shallowRef, watch } from 'vue'
import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { RESPONSE_CODE } from '@/apis/http'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { ZarvicError } from '@/features/programme/errors'
import { notifyPostChange } from '@/services/posts/changes'
import type { HomeworkCommentRow } from './comments'
import { createHomeworkCommentTarget, type CommentContext } from './commentTarget'
import { getLegacyDraftKey } from './legacyDraftKey'
import { useRejectedWords } from './useRejectedWords'
import { useRestoredDraft } from './useRestoredDraft'
import type { Thread, ThreadProps } from './useThread'
import type { ThreadActions } from './useThreadActions'

export const MAX_COMMENT_LENGTH = 300
const REJECTED_MESSAGE = '内容未发送，请检查并修改后重新发送'

/**
 * The sheet in which the user writes comments and replies. There is a separate draft for the homework, and for each
 * comment or reply to which the user replies.
 */
export function useCommentSheet(
  { model: homework, keys, commentId: rootCommentId }: ThreadProps,
  thread: Thread,
  actions: ThreadActions,
  scrollToRow: (rowId: number) => unknown,
) {
  const { postId, post, rootComment, list, isMuted } = thread
  const { sheet, sheetError } = actions
  /** The row whose reply button the user has tapped last. `undefined` after a tap on the button below the list. */
  const selectedRow = shallowRef<HomeworkCommentRow>()
  /**
   * The comment or reply that the user is replying to. `undefined` for a comment on the homework. While the sheet is
   * closed, this is what the button below the list refers to, because the button shows the draft.
   */
  const parentRow = computed(() => {
    const isSheetOpen = sheet.value === 'comment'
    return isSheetOpen && selectedRow.value ? selectedRow.value : rootComment.value
  })
  const getReplyContext = (): CommentContext => ({ parentRow: parentRow.value, rootCommentId })

  const commentTarget = computed(() => {
    if (!post.value) return undefined
    return createHomeworkCommentTarget({
      ...getReplyContext(),
      postId: postId!,
      forumId: post.value.forumId,
      beforeSending() {
        sheetError.value = ''
        return actions.assertCanParticipate()
      },
    })
  })

  const { submission, prefetchComments } = useCommentSubmission(() => commentTarget.value, {
    verb: '发送',
    onRejected(rejection) {
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) {
        actions.handleError(rejection)
        return
      }
      rejection.needsNoMessage = true // The sheet shows the error, so `useCommentSubmission` must not show a toast as well.
      sheetError.value = REJECTED_MESSAGE
    },
    onSuccess() {
      restoredDraft.hideNotice()
      actions.closeSheet()
      notifyPostChange(postId!, { commentDelta: 1 })
      // On the page of the homework, replies have no rows of their own. They are part of the row of their comment.
      const isPartOfOtherRow = rootCommentId === undefined && selectedRow.value !== undefined
      if (isPartOfOtherRow) void list.reload()
      else void showNewRow()
    },
  })
  const rejectedParts = useRejectedWords(submission, sheetError)

  const homeworkIds = { activityId: keys.activityId, myStudentId: homework.myStudentId, recordId: keys.recordId }
  const restoredDraft = useRestoredDraft(submission, () => getLegacyDraftKey(homeworkIds, getReplyContext()))
  const isPostLoaded = computed(() => post.value !== undefined)
  // The button below the list shows the draft even before the sheet opens for the first time.
  watch(isPostLoaded, restoredDraft.restore)

  async function showNewRow() {
    const newRow = await reloadAndFindNewRow(list, thread.loadAllRows)
    if (newRow) await scrollToRow(newRow.id)
  }

  async function checkAndOpenSheet(row?: HomeworkCommentRow) {
    if (isMuted.value) throw new ZarvicError('您已被禁言')
    const isBlacklisted = await writeHomeworkBlacklistCheck()
    if (isBlacklisted) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    selectedRow.value = row
    actions.openSheet('comment')
    restoredDraft.restore() // Now `submission` contains the draft for this row.
    // Loads the existing comments while the user is typing. If the response to the new comment is lost, the app
    // compares the comments before and after, to find out whether the server has stored it.
    void prefetchComments()
  }
  /**
   * Opens the sheet for a reply to a row. Without a row, the user comments on the homework or, on the page of a single
   * comment, replies to this comment.
   */
  function openCommentSheet(row?: HomeworkCommentRow) {
    if (isPostLoaded.value) void actions.openSheetIfAllowed(() => checkAndOpenSheet(row))
  }

  return {
    submission,
    parentRow,
    rejectedParts,
    isDraftNoticeVisible: restoredDraft.isNoticeVisible,
    openCommentSheet,
  }
}
export type CommentSheetState = ReturnType<typeof useCommentSheet>
