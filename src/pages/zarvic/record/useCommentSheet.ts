import { computed, shallowRef, watch } from 'vue'
import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { RESPONSE_CODE } from '@/apis/http'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { ZarvicError } from '@/features/programme/errors'
import type { HomeworkCommentRow } from './comments'
import { createHomeworkCommentTarget, getLegacyDraftKey } from './commentTarget'
import { splitAtRejectedWords } from './rejectedWords'
import { useRestoredDraft } from './useRestoredDraft'
import type { Thread, ThreadProps } from './useThread'
import type { ThreadActions } from './useThreadActions'

export const MAX_COMMENT_LENGTH = 300

/** The sheet in which the user writes comments and replies. Each comment and reply has its own draft. */
export function useCommentSheet(
  { model: record, keys, commentId }: ThreadProps,
  thread: Thread,
  actions: ThreadActions,
  scrollToRow: (rowId: number) => unknown,
) {
  const { postId, post, root, list, isMuted } = thread
  const { sheet, sheetError } = actions
  /** The row whose reply button the user has tapped. */
  const selectedRow = shallowRef<HomeworkCommentRow>()
  /**
   * The comment or reply that the user answers. `undefined` for a comment on the homework. While the sheet is closed,
   * the text field at the bottom of the page shows the draft for this row.
   */
  const answeredRow = computed(() => {
    const tappedRow = sheet.value === 'comment' ? selectedRow.value : undefined
    return tappedRow ?? root.value
  })

  const commentTarget = computed(() => {
    if (!post.value) return undefined
    return createHomeworkCommentTarget({
      postId: postId!,
      forumId: post.value.forumId,
      answeredRow: answeredRow.value,
      rootId: commentId,
      beforeSending() {
        sheetError.value = ''
        return actions.assertCanParticipate()
      },
      // `restoredDraft` is created below, because it needs `submission`, which only calls this later.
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
      sheetError.value = '内容未发送，请检查并修改后重新发送'
    },
    onSuccess() {
      restoredDraft.hideNotice()
      // On the page of the homework, replies have no rows of their own. They are part of the row of their comment.
      const hasOwnRow = commentId !== undefined || !answeredRow.value
      sheet.value = undefined
      if (hasOwnRow) void showNewRow()
      else void list.reload()
    },
  })
  const { text, rejectedText } = submission
  const homeworkIds = { activityId: keys.activityId, studentId: record.myStudentId, recordId: keys.recordId }
  const restoredDraft = useRestoredDraft(submission, () =>
    getLegacyDraftKey(homeworkIds, { answeredRow: answeredRow.value, rootId: commentId }),
  )
  watch(() => commentTarget.value !== undefined, restoredDraft.restore)

  async function showNewRow() {
    const newRow = await reloadAndFindNewRow(list, thread.loadAllRows)
    if (newRow) await scrollToRow(newRow.id)
  }

  /** The parts of the text, if it contains words for which the server has rejected it. Otherwise an empty list. */
  const rejectedParts = computed(() => splitAtRejectedWords(text.value, rejectedText.value?.sensitiveWords ?? []))
  watch(rejectedParts, (parts) => {
    if (parts.length) sheetError.value = '内容未发送，请修改标红内容后重新发送'
  })
  watch(text, () => {
    sheetError.value = ''
  })

  async function openSheet(row?: HomeworkCommentRow) {
    if (isMuted.value) throw new ZarvicError('您已被禁言')
    const isBlacklisted = await writeHomeworkBlacklistCheck()
    if (isBlacklisted) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    selectedRow.value = row
    sheet.value = 'comment'
    restoredDraft.restore()
    // If the response to the new comment is lost, the app compares the user's comments before and after. So this loads
    // the earlier ones, while the user already writes.
    void prefetchComments()
  }
  /** Without a row, the user comments on the homework or, on the page of a single comment, replies to this comment. */
  function openCommentSheet(row?: HomeworkCommentRow) {
    if (post.value) void actions.runSheetAction(() => openSheet(row))
  }

  return { submission, answeredRow, rejectedParts, hasRestoredDraft: restoredDraft.isNoticeVisible, openCommentSheet }
}
export type CommentSheetState = ReturnType<typeof useCommentSheet>
