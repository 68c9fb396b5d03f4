import type { ZarvicRecordType } from '@/apis/records/programme'
import { useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import type { HomeworkCommentRow } from './comments'
import { hasTakenEffect, sendManagementAction, type ManagedPost, type ManagementAction } from './management'
import { COMMENT_REMOVED } from './removedContent'
import type { ManagementRights } from './useManagementRights'
import { useManagementSheet } from './useManagementSheet'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

interface ManagementOptions {
  recordType: ZarvicRecordType
  onHomeworkRemoved(): void
  /** On the page of a single comment: the comment was removed, so that there is nothing left to show. */
  onRootRemoved(): void
}

/** Lets authors delete the homework, a comment or a reply. Moderators can also hide them, and feature the homework. */
export function useManagement(
  { postId, post, root, removedMessage, list }: Thread,
  { sheet, sheetError, assertCanParticipate, showError }: ThreadActions,
  rights: ManagementRights,
  options: ManagementOptions,
) {
  const managementSheet = useManagementSheet(rights, options.recordType)
  const { managedRow, selectedType, noun, badge, menu, confirmation } = managementSheet

  function openManagementSheet(row?: HomeworkCommentRow) {
    managedRow.value = row
    selectedType.value = undefined
    sheetError.value = ''
    sheet.value = 'management'
  }

  const getManagedPost = (): ManagedPost => ({
    postId: postId!,
    forumId: post.value!.forumId,
    rootId: root.value?.id,
  })
  const submission = useSubmission({
    verb: '处理',
    isIdempotent: true, // An action that arrives twice has the same effect as once.
    async send(action: ManagementAction) {
      sheetError.value = ''
      await assertCanParticipate()
      await sendManagementAction(action, getManagedPost())
    },
    lostResponseCheck: { wasReceived: (action) => hasTakenEffect(action, getManagedPost()) },
    onRejected: showError,
    onSuccess({ type, row, isFeatured }) {
      sheet.value = undefined
      if (type === 'feature') {
        post.value = { ...post.value!, picked: Number(isFeatured) }
        toast(isFeatured ? '已设为精选' : '已取消精选', undefined, 'success')
        return
      }
      toast(`已${type === 'delete' ? '删除' : '屏蔽'}${noun.value}`, undefined, 'success')
      if (row) showRowRemoved(row)
      else options.onHomeworkRemoved()
    },
  })

  function showRowRemoved({ kind, id }: Pick<HomeworkCommentRow, 'kind' | 'id'>) {
    if (kind === 'reply') list.removeRow(id)
    else notifyPostChange(postId!, { removedCommentId: id })
    if (kind === 'root') {
      removedMessage.value = COMMENT_REMOVED
      options.onRootRemoved()
    } else {
      void list.reload()
    }
  }

  function runAction(type: ManagementAction['type']) {
    const row = managedRow.value && { kind: managedRow.value.kind, id: managedRow.value.id }
    return submission({ type, row, isFeatured: !rights.isFeatured.value })
  }

  function selectAction(type: ManagementAction['type']) {
    const needsNoConfirmation = type === 'feature' && rights.isFeatured.value
    if (needsNoConfirmation) void runAction(type)
    else selectedType.value = type
  }

  const sheetContent = { selectedType, badge, menu, confirmation, isSending: submission.isRunning }
  return { sheetContent, openManagementSheet, selectAction, runAction }
}
export type Management = ReturnType<typeof useManagement>
