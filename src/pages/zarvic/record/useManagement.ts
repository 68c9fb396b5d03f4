import type { ZarvicRecordType } from '@/apis/records/programmeRecords'
import { useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import type { HomeworkCommentRow } from './comments'
import {
  FEATURED,
  hasTakenEffect,
  sendManagementAction,
  type ManagedPost,
  type ManagementAction,
  type ManagementActionType,
} from './management'
import { COMMENT_REMOVED } from './removedContent'
import { useManagementButton } from './useManagementButton'
import { useManagementRights } from './useManagementRights'
import { useManagementSheet } from './useManagementSheet'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

interface ManagementOptions {
  recordType: ZarvicRecordType
  onHomeworkRemoved(): void
  /** On the page of a single comment: this comment was removed, so that there is nothing left to show. */
  onRootCommentRemoved(): void
}

/**
 * Lets authors delete the homework, a comment or a reply. Moderators can also hide them, and feature the homework. The
 * sheet for this opens with `openManagementSheet`, or with a button in the title bar.
 */
export function useManagement(thread: Thread, actions: ThreadActions, options: ManagementOptions) {
  const { postId, post, updatePost, rootComment, access, list } = thread
  const { sheetError, openSheet, closeSheet, assertCanParticipate, handleError } = actions
  const rights = useManagementRights(thread)
  const { canModerate, canManageHomework, isHomeworkFeatured } = rights
  const managementSheet = useManagementSheet(rights, options.recordType)
  const { managedRow, showMenu, showConfirmation, noun } = managementSheet

  /** Opens the sheet for managing a comment or reply or, without a row, the homework itself. */
  function openManagementSheet(row?: HomeworkCommentRow) {
    showMenu(row)
    openSheet('management')
  }
  useManagementButton(canManageHomework, openManagementSheet)

  /** Runs when the user has tapped an action in the menu. */
  function selectAction(type: ManagementActionType) {
    const stopsFeaturing = type === 'feature' && isHomeworkFeatured.value
    // This is easy to undo, so it needs no confirmation.
    if (stopsFeaturing) void submitAction(type)
    else showConfirmation(type)
  }

  const submitAction = (type: ManagementActionType) => sendAction(createAction(type))

  function createAction(type: ManagementActionType): ManagementAction {
    if (type === 'feature') return { type, shouldFeature: !isHomeworkFeatured.value }
    const row = managedRow.value
    // `useSubmission` recognizes a repeated action by its content, so that must not include the likes of the row.
    return { type, row: row && { kind: row.kind, id: row.id } }
  }

  const getManagedPost = (): ManagedPost => ({
    postId: postId!,
    forumId: post.value!.forumId,
    rootCommentId: rootComment.value?.id,
  })
  const sendAction = useSubmission({
    verb: '处理',
    isSafeToResend: true, // An action that arrives twice has the same effect as once.
    async send(action: ManagementAction) {
      sheetError.value = ''
      await assertCanParticipate()
      await sendManagementAction(action, getManagedPost())
    },
    // If the response is lost, this saves the user from having to try again.
    lostResponseCheck: { wasReceived: (action) => hasTakenEffect(action, getManagedPost()) },
    onRejected: handleError,
    onSuccess(action) {
      closeSheet()
      if (action.type === 'feature') {
        showFeatured(action.shouldFeature)
        return
      }
      toast(`已${action.type === 'delete' ? '删除' : '屏蔽'}${noun.value}`, undefined, 'success')
      // The sheet can't be closed while the request is running, so `managedRow` is still the row of this action.
      if (managedRow.value) {
        removeRow(managedRow.value)
      } else {
        notifyPostChange(postId!, { isRemoved: true })
        options.onHomeworkRemoved()
      }
    },
  })

  // The learning circle lists the homework and its comments, too. `notifyPostChange` changes them there.

  function showFeatured(isFeatured: boolean) {
    const picked = isFeatured ? FEATURED : 0
    updatePost({ picked })
    notifyPostChange(postId!, { status: { picked } })
    toast(isFeatured ? '已设为精选' : '已取消精选', undefined, 'success')
  }

  function removeRow({ kind, id, replies }: HomeworkCommentRow) {
    if (kind === 'reply') {
      list.removeRow(id) // The reply has to disappear even if the list can't be reloaded.
      notifyPostChange(postId!, { commentDelta: -1 })
      void list.reload()
      return
    }
    // The replies have disappeared with their comment. Of these, the app only knows those that are loaded.
    const replyCount = kind === 'root' ? list.rows.value.length : replies.length
    // `useThread` then removes the comment from the page of the homework.
    notifyPostChange(postId!, { commentDelta: -1 - replyCount, removedCommentId: id })
    if (kind === 'root') {
      access.showRemoved(COMMENT_REMOVED)
      options.onRootCommentRemoved()
    } else {
      void list.reload()
    }
  }

  return {
    canModerate,
    managementSheet,
    isSending: sendAction.isLocked,
    openManagementSheet,
    selectAction,
    submitAction,
  }
}
export type Management = ReturnType<typeof useManagement>
