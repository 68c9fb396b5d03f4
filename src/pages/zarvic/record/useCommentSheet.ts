import { computed, shallowRef, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { createPostCommentTarget, useCommentWriter, type CommentTarget } from '@/components/writing/useCommentWriter'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { ZarvicError } from '@/features/programme/errors'
import { loadAllComments, loadAllReplies } from '@/services/posts/writtenTexts'
import { REPLY_TO, toCommentRow, toReplyRow, type HomeworkCommentRow } from './comments'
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

  const commentTarget = computed((): CommentTarget | undefined => {
    if (!post.value) return undefined
    const { forumId } = post.value
    const reply = answeredRow.value && toReplyParams(answeredRow.value, commentId)
    const postTarget = createPostCommentTarget({ postId: postId!, forumId, reply }, { ignoreToast: true })
    return {
      ...postTarget,
      loadServerDraft() {
        restoredDraft.onServerDraftRequested()
        return postTarget.loadServerDraft()
      },
      async send(...args) {
        sheetError.value = ''
        await actions.assertCanParticipate()
        const response = await postTarget.send(...args)
        // The response to a reply is a boolean. Any other response doesn't say whether the server has stored the reply.
        if (reply && typeof response !== 'boolean') throw new RequestError('', 'responseLost')
        return response
      },
    }
  })

  const { writer, prefetchWrittenTexts } = useCommentWriter(() => commentTarget.value, {
    verb: '发送',
    onRejected(rejection) {
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) {
        actions.showError(rejection)
        return
      }
      rejection.isSilent = true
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
  const { text, rejectedText } = writer
  const restoredDraft = useRestoredDraft(writer, () => {
    const scope = { activityId: keys.activityId, studentId: record.myStudentId, recordId: keys.recordId }
    return getLegacyDraftKey(scope, answeredRow.value, commentId)
  })
  watch(() => commentTarget.value !== undefined, restoredDraft.restore)

  async function showNewRow() {
    const newRow = await reloadAndFindNewRow(list, loadAllRows)
    if (newRow) await scrollToRow(newRow.id)
  }

  async function loadAllRows(): Promise<HomeworkCommentRow[]> {
    if (!commentId) {
      const comments = await loadAllComments(postId!)
      return comments.map(toCommentRow)
    }
    const replies = await loadAllReplies({ postId: postId!, forumId: post.value!.forumId, commentId })
    return replies.map(toReplyRow)
  }

  /** The parts of the text, if it contains words for which the server has rejected it. Otherwise an empty list. */
  const rejectedParts = computed(() => splitAtRejectedWords(text.value, rejectedText.value?.words ?? []))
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
    void prefetchWrittenTexts()
  }
  /** Without a row, the user comments on the homework or, on the page of a single comment, replies to this comment. */
  function openCommentSheet(row?: HomeworkCommentRow) {
    if (post.value) void actions.runSheetAction(() => openSheet(row))
  }

  return { writer, answeredRow, rejectedParts, hasRestoredDraft: restoredDraft.isNoticeVisible, openCommentSheet }
}
export type CommentSheetState = ReturnType<typeof useCommentSheet>

/** On the page of the homework, `rootId` is missing: the answered row is then always a comment. */
const toReplyParams = ({ kind, id, userId }: HomeworkCommentRow, rootId?: number) => ({
  type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
  commentId: rootId ?? id,
  replyId: id,
  toUserId: userId,
})

/** Returns the key under which earlier versions of the app have stored the draft. */
function getLegacyDraftKey(
  { activityId, studentId, recordId }: { activityId: number; studentId?: number | null; recordId: number },
  answeredRow?: HomeworkCommentRow,
  rootId?: number,
): string {
  const prefix = `zv-homework-draft:${activityId}:${studentId}:${recordId}`
  if (rootId) {
    const replyId = answeredRow?.kind === 'reply' ? answeredRow.id : 0
    return `${prefix}:reply:${rootId}:${replyId}`
  }
  return answeredRow ? `${prefix}:comment:${answeredRow.id}` : `${prefix}:post`
}
