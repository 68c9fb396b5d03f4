import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import {
  commentDetail,
  deleteCirclePost,
  deleteCircleReply,
  deleteSecondComment,
  operationPost,
  postChoicenessOperate,
  postDetails,
} from '@/apis/circle'
import type { RecordType } from '@/apis/records/programme'
import { useSubmission } from '@/composables'
import { onTitleButton, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import { loadAllReplies } from '@/services/posts/writtenTexts'
import type { HomeworkCommentRow } from './comments'
import { COMMENT_REMOVED, isRemovedError, type Discussion } from './useDiscussion'

/** `feature` marks a homework as featured, or removes the mark. */
type ActionType = 'feature' | 'hide' | 'delete'

interface ManagementAction {
  type: ActionType
  /** The comment or reply. Missing for the homework itself. */
  row?: Pick<HomeworkCommentRow, 'kind' | 'id'>
  /** Only for `feature`: whether the homework gets the mark. */
  isFeatured: boolean
}

/** The server's numbers. */
const REMOVAL_TYPE = { delete: 0, hide: 1 }
const FEATURE_TYPE = { ADD: 1, REMOVE: 2 }
const VIEWER_IS_AUTHOR = 0

const HIDE_EXPLANATIONS = {
  作业: '屏蔽后，普通学员将无法查看该作业及互动。',
  评论: '屏蔽后，该评论及其回复将不再对普通学员显示。',
  回复: '屏蔽后，该回复将不再对普通学员显示。',
}
const DELETE_EXPLANATION = '删除后无法恢复，请谨慎操作。'
const DELETE_COSTS_POINTS =
  '删除后，本课没有其他已交作业时会扣回提交积分，并可重新填写提交；其他独立奖励保留。请谨慎操作。'

/**
 * What authors and moderators can do with the homework, a comment or a reply. `onRemoved` runs after the homework or
 * the comment with its whole thread was removed, so that there is nothing left to show.
 */
export function useManagement(
  discussion: Discussion,
  recordType: RecordType,
  onRemoved: (removed: 'homework' | 'thread') => void,
) {
  const { postId, post, root, removedMessage, sheet, sheetError, canModerate, guardAction } = discussion
  /** The comment or reply for which the sheet is open. `undefined` for the homework itself. */
  const managedRow = shallowRef<HomeworkCommentRow>()
  /** The action that the user has to confirm. */
  const selectedType = ref<ActionType>()

  const isHomeworkAuthor = computed(() => post.value?.attentionType === VIEWER_IS_AUTHOR)
  const isAuthor = computed(() => managedRow.value?.own ?? isHomeworkAuthor.value)
  const isFeatured = computed(() => post.value?.picked === 1)
  const noun = computed(() => {
    if (!managedRow.value) return '作业'
    return managedRow.value.kind === 'reply' ? '回复' : '评论'
  })

  const badge = computed(() => {
    const roles = [isAuthor.value && '作者本人', canModerate.value && '管理权限']
    return roles.filter(Boolean).join(' · ')
  })
  const menu = computed(() => {
    const items: Array<{ type: ActionType; isAllowed: boolean; text: string; hint: string }> = [
      {
        type: 'feature',
        isAllowed: canModerate.value && !managedRow.value,
        text: isFeatured.value ? '取消精选' : '精选作业',
        hint: '管理权限',
      },
      { type: 'hide', isAllowed: canModerate.value, text: `屏蔽${noun.value}`, hint: '仅管理可见' },
      { type: 'delete', isAllowed: isAuthor.value, text: `删除${noun.value}`, hint: '仅本人' },
    ]
    return items.filter(({ isAllowed }) => isAllowed)
  })
  const confirmation = computed(() => {
    const costsPoints = !managedRow.value && recordType !== 'REFRAME_TRAINING'
    const texts = {
      feature: { title: '设为精选作业？', description: '精选后，该作业将显示精选标识。', button: '确认精选' },
      hide: {
        title: `确认屏蔽该${noun.value}？`,
        description: HIDE_EXPLANATIONS[noun.value],
        button: '确认屏蔽',
      },
      delete: {
        title: `确认删除该${noun.value}？`,
        description: costsPoints ? DELETE_COSTS_POINTS : DELETE_EXPLANATION,
        button: '确认删除',
      },
    }
    return selectedType.value && texts[selectedType.value]
  })

  function openSheet(row?: HomeworkCommentRow) {
    managedRow.value = row
    selectedType.value = undefined
    sheetError.value = ''
    sheet.value = 'management'
  }

  const submission = useSubmission({
    verb: '处理',
    isUnique: true, // Repeating an action changes nothing.
    async send(action: ManagementAction) {
      sheetError.value = ''
      await guardAction()
      await sendAction(action)
    },
    receiptCheck: { wasReceived: hasTakenEffect },
    onRejected: discussion.showError,
    onSuccess: showResult,
  })

  function sendAction({ type, row, isFeatured }: ManagementAction): Promise<unknown> {
    if (type === 'feature') {
      return postChoicenessOperate({ postId, type: isFeatured ? FEATURE_TYPE.ADD : FEATURE_TYPE.REMOVE })
    }
    const removalType = REMOVAL_TYPE[type]
    if (row?.kind === 'reply') return deleteSecondComment({ replyId: row.id, postId, type: removalType })
    if (row) return deleteCircleReply({ commentId: row.id, type: removalType })
    if (type === 'delete') return deleteCirclePost({ postId, forumId: post.value!.forumId })
    return operationPost({ postId })
  }

  /** Whether the server already has the result of the action, so that the lost request must have arrived. */
  async function hasTakenEffect({ type, row, isFeatured }: ManagementAction): Promise<boolean> {
    const postIds = { postId: postId!, forumId: post.value!.forumId }
    if (row?.kind === 'reply') {
      const replies = await loadAllReplies({ ...postIds, commentId: root.value!.id })
      return !replies.some(({ replyId }) => replyId === row.id)
    }
    const fields = { ...postIds, currentPage: 1, pageSize: 1 }
    const silent = { ignoreToast: true }
    try {
      if (row) {
        await commentDetail({ ...fields, commentId: row.id }, silent)
        return false // The comment is still there.
      }
      const { picked } = await postDetails(fields, silent)
      return type === 'feature' && picked === Number(isFeatured)
    } catch (error) {
      if (isRemovedError(error)) return type !== 'feature'
      throw error
    }
  }

  function showResult({ type, row, isFeatured }: ManagementAction) {
    sheet.value = undefined
    if (type === 'feature') {
      post.value = { ...post.value!, picked: Number(isFeatured) }
      return toast(isFeatured ? '已设为精选' : '已取消精选', undefined, 'success')
    }
    toast(`已${type === 'delete' ? '删除' : '屏蔽'}${noun.value}`, undefined, 'success')
    if (!row) return onRemoved('homework')
    if (row.kind === 'reply') discussion.list.removeRow(row.id)
    else notifyPostChange(postId!, { removedCommentId: row.id })
    if (row.kind === 'root') {
      removedMessage.value = COMMENT_REMOVED
      onRemoved('thread')
    } else {
      void discussion.list.reload()
    }
  }

  function runAction(type: ActionType) {
    const row = managedRow.value && { kind: managedRow.value.kind, id: managedRow.value.id }
    return submission({ type, row, isFeatured: !isFeatured.value })
  }

  const { options } = usePage()
  /** Whether the title bar has a button for managing the homework. */
  const hasTitleButton = computed(() => {
    const canManage = isHomeworkAuthor.value || canModerate.value
    return canManage && !removedMessage.value && !root.value
  })
  watch(hasTitleButton, (isShown) => {
    options.buttons = isShown ? [{ text: '⋯', fontSize: 22, width: 52 }] : []
  })
  onScopeDispose(() => {
    options.buttons = []
  })
  onTitleButton(() => {
    if (hasTitleButton.value) openSheet()
  })

  return {
    selectedType,
    badge,
    menu,
    confirmation,
    openSheet,
    isSending: submission.isRunning,
    select(type: ActionType) {
      const needsNoConfirmation = type === 'feature' && isFeatured.value
      if (needsNoConfirmation) void runAction(type)
      else selectedType.value = type
    },
    confirm: runAction,
  }
}
export type Management = ReturnType<typeof useManagement>
