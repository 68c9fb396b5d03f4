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
import type { ManagementRights } from './useManagementRights'
import { useManagementSheet } from './useManagementSheet'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

interface ManagementOptions {
  recordType: ZarvicRecordType
  onHomeworkRemoved(): void
  /** On the page of a single comment: this comment was removed, so that there is nothing left to show. */
  onRootCommentRemoved(): void
}

/** Lets authors delete the homework, a comment or a reply. Moderators can also hide them, and feature the homework. */
export function useManagement(
  { postId, post, updatePost, rootComment, removedMessage, list }: Thread,
  { sheet, sheetError, assertCanParticipate, showError }: ThreadActions,
  rights: ManagementRights,
  options: ManagementOptions,
) {
  const managementSheet = useManagementSheet(rights, options.recordType)
  const { managedRow, showMenu, selectedAction, noun, badge, menu, confirmation } = managementSheet

  function openManagementSheet(row?: HomeworkCommentRow) {
    showMenu(row)
    sheetError.value = ''
    sheet.value = 'management'
  }

  /** Runs when the user has tapped an action in the menu. */
  function selectAction(type: ManagementActionType) {
    const stopsFeaturing = type === 'feature' && rights.isFeatured.value
    // This is easy to undo, so it needs no confirmation.
    if (stopsFeaturing) void submitAction(type)
    else selectedAction.value = type
  }

  function submitAction(type: ManagementActionType) {
    if (type === 'feature') return sendAction({ type, shouldFeature: !rights.isFeatured.value })
    const row = managedRow.value
    // `useSubmission` recognizes a repeated action by its content, so that must not include the likes of the row.
    return sendAction({ type, row: row && { kind: row.kind, id: row.id } })
  }

  const getManagedPost = (): ManagedPost => ({
    postId: postId!,
    forumId: post.value!.forumId,
    rootCommentId: rootComment.value?.id,
  })
  const sendAction = useSubmission({
    verb: '处理',
    isIdempotent: true, // An action that arrives twice has the same effect as once.
    async send(action: ManagementAction) {
      sheetError.value = ''
      await assertCanParticipate()
      await sendManagementAction(action, getManagedPost())
    },
    // If the response is lost, this saves the user from having to try again.
    lostResponseCheck: { wasReceived: (action) => hasTakenEffect(action, getManagedPost()) },
    onRejected: showError,
    onSuccess(action) {
      sheet.value = undefined
      if (action.type === 'feature') {
        updatePost({ picked: action.shouldFeature ? FEATURED : 0 })
        toast(action.shouldFeature ? '已设为精选' : '已取消精选', undefined, 'success')
        return
      }
      toast(`已${action.type === 'delete' ? '删除' : '屏蔽'}${noun.value}`, undefined, 'success')
      if (action.row) {
        removeFromPage(action.row)
      } else {
        notifyPostChange(postId!, { isRemoved: true }) // The learning circle lists the homework, too.
        options.onHomeworkRemoved()
      }
    },
  })

  function removeFromPage({ kind, id }: Pick<HomeworkCommentRow, 'kind' | 'id'>) {
    if (kind === 'reply') list.removeRow(id)
    // Removes the comment from all open pages that list it. `useThread` listens for this, too.
    else notifyPostChange(postId!, { removedCommentId: id })

    const isPageEmpty = kind === 'root'
    if (isPageEmpty) {
      removedMessage.value = COMMENT_REMOVED
      options.onRootCommentRemoved()
    } else {
      void list.reload()
    }
  }

  const sheetContent = { selectedAction, badge, menu, confirmation, isSending: sendAction.isRunning }
  return { sheetContent, openManagementSheet, selectAction, submitAction }
}
export type Management = ReturnType<typeof useManagement>
