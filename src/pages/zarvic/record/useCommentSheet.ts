import { computed, shallowRef, watch } from 'vue'
import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { RESPONSE_CODE } from '@/apis/http'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { ZarvicError } from '@/features/programme/errors'
import type { HomeworkCommentRow } from './comments'
import { createHomeworkCommentTarget, type CommentContext } from './commentTarget'
import { getLegacyDraftKey } from './legacyDraftKey'
import { splitAtRejectedWords } from './rejectedWords'
import { useRestoredDraft } from './useRestoredDraft'
import type { Thread, ThreadProps } from './useThread'
import type { ThreadActions } from './useThreadActions'

export const MAX_COMMENT_LENGTH = 300
const REJECTED_MESSAGE = '内容未发送，请检查并修改后重新发送'
const REJECTED_WORDS_MESSAGE = '内容未发送，请修改标红内容后重新发送'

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
  /** The row whose reply button the user has tapped. */
  const selectedRow = shallowRef<HomeworkCommentRow>()
  /** The comment or reply that the user is replying to. `undefined` for a comment on the homework. */
  const parentRow = computed(() => {
    const isSheetOpen = sheet.value === 'comment'
    return isSheetOpen && selectedRow.value ? selectedRow.value : rootComment.value
  })
  const getContext = (): CommentContext => ({ parentRow: parentRow.value, rootCommentId })

  const commentTarget = computed(() => {
    if (!post.value) return undefined
    return createHomeworkCommentTarget({
      ...getContext(),
      postId: postId!,
      forumId: post.value.forumId,
      beforeSending() {
        sheetError.value = ''
        return actions.assertCanParticipate()
      },
      // A function, because `restoredDraft` is only created below. It needs `submission`, which needs this target.
      onServerDraftRequested: () => restoredDraft.onServerDraftRequested(),
    })
  })

  const { submission, prefetchComments } = useCommentSubmission(() => commentTarget.value, {
    verb: '发送',
    onRejected(rejection) {
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) {
        actions.showError(rejection)
        return
      }
      rejection.isSilent = true // The sheet shows the error, so there must be no toast.
      sheetError.value = REJECTED_MESSAGE
    },
    onSuccess() {
      restoredDraft.hideNotice()
      // On the page of the homework, replies have no rows of their own. They are part of the row of their comment.
      const hasOwnRow = rootCommentId !== undefined || !parentRow.value
      sheet.value = undefined // Only now, because this also resets `parentRow`.
      if (hasOwnRow) void showNewRow()
      else void list.reload()
    },
  })
  const { text, rejectedText } = submission

  const homeworkIds = { activityId: keys.activityId, myStudentId: homework.myStudentId, recordId: keys.recordId }
  const restoredDraft = useRestoredDraft(submission, () => getLegacyDraftKey(homeworkIds, getContext()))
  const isPostLoaded = computed(() => post.value !== undefined)
  watch(isPostLoaded, () => restoredDraft.restore())

  async function showNewRow() {
    const newRow = await reloadAndFindNewRow(list, thread.loadAllRows)
    if (newRow) await scrollToRow(newRow.id)
  }

  /**
   * The text, split at the words for which the server has rejected it, so that the sheet can highlight them. Empty if
   * it contains no such words.
   */
  const rejectedParts = computed(() => splitAtRejectedWords(text.value, rejectedText.value?.sensitiveWords ?? []))
  watch([text, rejectedParts], ([newText, newParts], [previousText]) => {
    // Any edit hides the error. The words stay highlighted until the user has removed them.
    const wasEdited = newText !== previousText
    if (wasEdited) sheetError.value = ''
    else if (newParts.length) sheetError.value = REJECTED_WORDS_MESSAGE
  })

  async function checkAndOpenSheet(row?: HomeworkCommentRow) {
    if (isMuted.value) throw new ZarvicError('您已被禁言')
    const isBlacklisted = await writeHomeworkBlacklistCheck()
    if (isBlacklisted) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    selectedRow.value = row
    sheet.value = 'comment'
    restoredDraft.restore()
    // Loads the existing comments while the user is typing. If the response to the new comment is lost, the app
    // compares the comments before and after, to find out whether the server has stored it.
    void prefetchComments()
  }
  /** Without a row, the user comments on the homework or, on the page of a single comment, replies to this comment. */
  function openCommentSheet(row?: HomeworkCommentRow) {
    if (isPostLoaded.value) void actions.runSheetAction(() => checkAndOpenSheet(row))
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
