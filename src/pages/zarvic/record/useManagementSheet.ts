import { computed, ref, shallowRef } from 'vue'
import type { ZarvicRecordType } from '@/apis/records/programme'
import type { HomeworkCommentRow } from './comments'
import type { ManagementAction } from './management'
import { getConfirmations, getMenuTexts, type ContentNoun } from './managementTexts'
import type { ManagementRights } from './useManagementRights'

type ActionType = ManagementAction['type']

/**
 * What the sheet for managing the homework, a comment or a reply shows: first a menu, and then a question whether to go
 * on with the selected action.
 */
export function useManagementSheet(
  { canModerate, isHomeworkAuthor, isFeatured }: ManagementRights,
  recordType: ZarvicRecordType,
) {
  /** The comment or reply for which the sheet is open. `undefined` for the homework itself. */
  const managedRow = shallowRef<HomeworkCommentRow>()
  /** The action that the user has to confirm. `undefined` while the sheet shows the menu. */
  const selectedType = ref<ActionType>()

  const isAuthor = computed(() => managedRow.value?.own ?? isHomeworkAuthor.value)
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
    const costsPoints = !managedRow.value && recordType !== 'REFRAME_TRAINING'
    return selectedType.value && getConfirmations(noun.value, costsPoints)[selectedType.value]
  })

  return { managedRow, selectedType, noun, badge, menu, confirmation }
}
