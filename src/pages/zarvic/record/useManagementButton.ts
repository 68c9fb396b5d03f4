import { computed, onScopeDispose, watch } from 'vue'
import { onTitleButton, usePage } from '@/navigation'
import type { Management } from './useManagement'
import type { Thread } from './useThread'

/** Adds a button to the title bar, with which authors and moderators manage the homework. */
export function useManagementButton(
  { root, removedMessage }: Thread,
  { canModerate, isHomeworkAuthor, openManagementSheet }: Management,
) {
  const { options: pageOptions } = usePage()
  const hasButton = computed(() => {
    const canManage = isHomeworkAuthor.value || canModerate.value
    const showsHomework = !removedMessage.value && !root.value
    return canManage && showsHomework
  })
  watch(hasButton, (isVisible) => {
    pageOptions.buttons = isVisible ? [{ text: '⋯', fontSize: 22, width: 52 }] : []
  })
  onScopeDispose(() => {
    pageOptions.buttons = []
  })
  onTitleButton(() => {
    if (hasButton.value) openManagementSheet()
  })
}
