import { computed, ref, shallowRef } from 'vue'
import { AUTHOR_RELATION } from '@/apis/records/circle'
import type { RecordType } from '@/apis/records/programme'
import { useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import { isFlagSet, type HomeworkCommentRow } from './comments'
import { hasTakenEffect, sendManagementAction, type ManagedPost, type ManagementAction } from './management'
import { getConfirmations, getMenuTexts, type ContentNoun } from './managementTexts'
import { COMMENT_REMOVED } from './removedContent'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

type ActionType = ManagementAction['type']

interface ManagementOptions {
  recordType: RecordType
  onHomeworkRemoved(): void
  /** On the page of a single comment: the comment was removed, so that there is nothing left to show. */
  onRootRemoved(): void
}

/**
 * What authors and moderators can do with the homework, a comment or a reply. The sheet first shows a menu, and then
 * asks the user to confirm the selected action.
 */
export function useManagement(thread: Thread, actions: ThreadActions, options: ManagementOptions) {
  const { postId, post, root, removedMessage, list } = thread
  const { sheet, sheetError } = actions
  /** The comment or reply for which the sheet is open. `undefined` for the homework itself. */
  const managedRow = shallowRef<HomeworkCommentRow>()
  /** The action that the user has to confirm. `undefined` while the sheet shows the menu. */
  const selectedType = ref<ActionType>()

  const canModerate = computed(() => isFlagSet(post.value?.isCaretaker))
  const isHomeworkAuthor = computed(() => post.value?.attentionType === AUTHOR_RELATION.SELF)
  const isAuthor = computed(() => managedRow.value?.own ?? isHomeworkAuthor.value)
  const isFeatured = computed(() => post.value?.picked === 1)
  const noun = computed((): ContentNoun => {
    if (!managedRow.value) return '作业'
    return managedRow.value.kind === 'reply' ? '回复' : '评论'
  })

  /** Says why the user may manage the content. */
  const badge = computed(() => {
    const reasons = [isAuthor.value && '作者本人', canModerate.value && '管理权限']
    return reasons.filter(Boolean).join(' · ')
  })
  const menu = computed(() => {
    const texts = getMenuTexts(noun.value, isFeatured.value)
    const allowedTypes: ActionType[] = []
    if (canModerate.value && !managedRow.value) allowedTypes.push('feature')
    if (canModerate.value) allowedTypes.push('hide')
    if (isAuthor.value) allowedTypes.push('delete')
    return allowedTypes.map((type) => ({ type, ...texts[type] }))
  })
  const confirmation = computed(() => {
    const costsPoints = !managedRow.value && options.recordType !== 'REFRAME_TRAINING'
    return selectedType.value && getConfirmations(noun.value, costsPoints)[selectedType.value]
  })

  const getManagedPost = (): ManagedPost => ({
    postId: postId!,
    forumId: post.value!.forumId,
    rootId: root.value?.id,
  })
  const submission = useSubmission({
    verb: '处理',
    isUnique: true, // An action that arrives twice has the same effect as once.
    async send(action: ManagementAction) {
      sheetError.value = ''
      await actions.assertCanParticipate()
      await sendManagementAction(action, getManagedPost())
    },
    receiptCheck: { wasReceived: (action) => hasTakenEffect(action, getManagedPost()) },
    onRejected: actions.showError,
    onSuccess({ type, row, isFeatured: isFeaturedNow }) {
      sheet.value = undefined
      if (type === 'feature') {
        post.value = { ...post.value!, picked: Number(isFeaturedNow) }
        toast(isFeaturedNow ? '已设为精选' : '已取消精选', undefined, 'success')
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

  function runAction(type: ActionType) {
    const row = managedRow.value && { kind: managedRow.value.kind, id: managedRow.value.id }
    return submission({ type, row, isFeatured: !isFeatured.value })
  }

  function selectAction(type: ActionType) {
    const needsNoConfirmation = type === 'feature' && isFeatured.value
    if (needsNoConfirmation) void runAction(type)
    else selectedType.value = type
  }

  function openManagementSheet(row?: HomeworkCommentRow) {
    managedRow.value = row
    selectedType.value = undefined
    sheetError.value = ''
    sheet.value = 'management'
  }

  return {
    canModerate,
    isHomeworkAuthor,
    openManagementSheet,
    /** What the sheet shows. */
    sheetContent: { selectedType, badge, menu, confirmation, isSending: submission.isRunning, selectAction, runAction },
  }
}
export type Management = ReturnType<typeof useManagement>
