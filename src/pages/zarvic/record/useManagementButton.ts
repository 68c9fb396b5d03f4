import { onScopeDispose, watch, type Ref } from 'vue'
import { onTitleButton, usePage } from '@/navigation'

/** While the user can manage the homework, the title bar has a button that opens the sheet for this. */
export function useManagementButton(canManageHomework: Readonly<Ref<boolean>>, openManagementSheet: () => void) {
  const { options: pageOptions } = usePage()
  watch(canManageHomework, (hasButton) => {
    pageOptions.buttons = hasButton ? [{ text: '⋯', fontSize: 22, width: 52 }] : []
  })
  onScopeDispose(() => {
    pageOptions.buttons = []
  })
  onTitleButton(() => {
    if (canManageHomework.value) openManagementSheet()
  })
}
