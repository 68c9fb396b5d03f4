import { computed, ref, shallowRef, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { createPostCommentTarget, useCommentWriter, type CommentTarget } from '@/components/writing/useCommentWriter'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { ZarvicError } from '@/features/programme/errors'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { loadAllComments, loadAllReplies } from '@/services/posts/writtenTexts'
import { REPLY_TO, splitAtRejectedWords, toCommentRow, toReplyRow, type HomeworkCommentRow } from './comments'
import type { Discussion, DiscussionProps } from './useDiscussion'

export const MAX_COMMENT_LENGTH = 300

/** The sheet in which the user writes comments and replies. Each has its own draft. */
export function useCommentSheet(
  { model, keys, commentId }: DiscussionProps,
  discussion: Discussion,
  scrollToRow: (rowId: number) => unknown,
) {
  const { postId, post, root, list, isMuted, sheet, sheetError, runSheetAction, guardAction } = discussion
  /** The row whose reply button the user has tapped. */
  const selectedRow = shallowRef<HomeworkCommentRow>()
  /**
   * The comment or reply that the text answers. `undefined` for a comment on the homework. While the sheet is closed,
   * this is what the text field at the bottom of the page is for.
   */
  const target = computed(() => (sheet.value === 'comment' && selectedRow.value) || root.value)
  const hasRestoredDraft = ref(false)
  /** There was no text when the server's draft was requested, so a text that appears then comes from there. */
  let wasTextEmpty = false

  const toReplyParams = ({ kind, id, userId }: HomeworkCommentRow) => ({
    type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
    commentId: commentId ?? id,
    replyId: id,
    toUserId: userId,
  })

  const commentTarget = computed((): CommentTarget | undefined => {
    if (!post.value) return undefined
    const { forumId } = post.value
    const reply = target.value && toReplyParams(target.value)
    const postTarget = createPostCommentTarget({ postId: postId!, forumId, reply }, { ignoreToast: true })
    return {
      ...postTarget,
      loadServerDraft() {
        wasTextEmpty = !text.value
        return postTarget.loadServerDraft()
      },
      async send(...args) {
        sheetError.value = ''
        await guardAction()
        const response = await postTarget.send(...args)
        // For replies the server answers with a boolean. Anything else doesn't tell whether it has stored the reply.
        if (reply && typeof response !== 'boolean') throw new RequestError('', 'responseLost')
        return response
      },
    }
  })

  const { writer, prefetchWrittenTexts } = useCommentWriter(() => commentTarget.value, {
    verb: '发送',
    onRejected(rejection) {
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) return discussion.showError(rejection)
      rejection.isSilent = true
      sheetError.value = '内容未发送，请检查并修改后重新发送'
    },
    onSuccess() {
      hasRestoredDraft.value = false
      // On the page of the homework, replies have no rows of their own: they are part of their comment's row.
      const hasOwnRow = commentId || !target.value
      sheet.value = undefined
      if (hasOwnRow) void showNewRow()
      else void list.reload()
    },
  })
  const { text, rejectedText, serverDraft } = writer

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

  /** The text in parts, if it contains rejected words. Otherwise an empty list. */
  const markedText = computed(() => splitAtRejectedWords(text.value, rejectedText.value?.words ?? []))
  watch(markedText, (parts) => {
    if (parts.length) sheetError.value = '内容未发送，请修改标红内容后重新发送'
  })
  watch(text, (newText) => {
    sheetError.value = ''
    if (!newText) hasRestoredDraft.value = false
  })

  const takeLegacyDraft = useLegacyDrafts()
  function restoreDraft() {
    if (!text.value) text.value = takeLegacyDraft<{ content?: string }>(getLegacyDraftKey())?.content ?? ''
    hasRestoredDraft.value = text.value !== ''
  }
  function getLegacyDraftKey(): string {
    const prefix = `zv-homework-draft:${keys.activityId}:${model.myStudentId}:${keys.recordId}`
    const { kind, id } = target.value ?? {}
    if (commentId) return `${prefix}:reply:${commentId}:${kind === 'reply' ? id : 0}`
    return id ? `${prefix}:comment:${id}` : `${prefix}:post`
  }
  watch(() => commentTarget.value !== undefined, restoreDraft)
  watch(serverDraft.data, (newDraft) => {
    if (wasTextEmpty && newDraft?.text === text.value) restoreDraft()
  })

  async function openSheet(row?: HomeworkCommentRow) {
    if (isMuted.value) throw new ZarvicError('您已被禁言')
    const isBlacklisted = await writeHomeworkBlacklistCheck()
    if (isBlacklisted) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    selectedRow.value = row
    sheet.value = 'comment'
    restoreDraft()
    void prefetchWrittenTexts()
  }

  return {
    writer,
    target,
    markedText,
    hasRestoredDraft,
    /** What the text field at the bottom of the page shows. */
    bottomDraft: computed(() => (sheet.value === 'comment' ? '' : text.value)),
    /** Opens the sheet for a reply to `row`, or without it for what `target` says. */
    openCommentSheet(row?: HomeworkCommentRow) {
      if (post.value) void runSheetAction(() => openSheet(row))
    },
    appendPhrase(phrase: string) {
      const newText = text.value ? `${text.value}，${phrase}` : phrase
      text.value = newText.slice(0, MAX_COMMENT_LENGTH)
    },
  }
}
export type CommentSheetState = ReturnType<typeof useCommentSheet>
