import { onScopeDispose, watch, type Ref } from 'vue'
import { onTitleButton, usePage } from '@/navigation'

/** Adds a button to the title bar while the user can manage the homework. It opens the sheet for this. */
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
