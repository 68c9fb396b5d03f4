import { computed, ref, shallowRef } from 'vue'
import type { ZarvicRecordType } from '@/apis/records/programmeRecords'
import type { HomeworkCommentRow } from './comments'
import type { ManagementActionType } from './management'
import { getConfirmations, getMenuItems, type ContentNoun } from './managementTexts'
import type { ManagementRights } from './useManagementRights'

/**
 * The content of the sheet for managing the homework, a comment or a reply: first a menu of actions, and then a
 * dialog in which the user confirms the selected one.
 */
export function useManagementSheet(
  { canModerate, isHomeworkAuthor, isHomeworkFeatured }: ManagementRights,
  recordType: ZarvicRecordType,
) {
  /** The comment or reply for which the sheet is open. `undefined` for the homework itself. */
  const managedRow = shallowRef<HomeworkCommentRow>()
  const isAboutHomework = computed(() => !managedRow.value)
  /** The action that the user has to confirm. `undefined` while the sheet shows the menu. */
  const selectedAction = ref<ManagementActionType>()

  /** Shows the menu for a comment or reply or, without a row, for the homework itself. */
  function showMenu(row?: HomeworkCommentRow) {
    managedRow.value = row
    selectedAction.value = undefined
  }
  function showConfirmation(type: ManagementActionType) {
    selectedAction.value = type
  }

  const isAuthor = computed(() => (managedRow.value ? managedRow.value.own : isHomeworkAuthor.value))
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
    const items = getMenuItems(noun.value, isHomeworkFeatured.value)
    const allowedActions: ManagementActionType[] = []
    if (canModerate.value && isAboutHomework.value) allowedActions.push('feature')
    if (canModerate.value) allowedActions.push('hide')
    if (isAuthor.value) allowedActions.push('delete')
    return allowedActions.map((type) => ({ type, ...items[type] }))
  })
  const confirmation = computed(() => {
    if (!selectedAction.value) return undefined
    // The server takes points back only for the homework of a lesson or a meeting, not for the older
    // reframe form.
    const costsPoints = isAboutHomework.value && recordType !== 'REFRAME_TRAINING'
    return getConfirmations(noun.value, costsPoints)[selectedAction.value]
  })

  return { managedRow, showMenu, showConfirmation, selectedAction, noun, badge, menu, confirmation }
}
