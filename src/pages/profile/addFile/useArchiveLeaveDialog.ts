import { computed, shallowRef, type Ref } from 'vue'
import { useAction, useLeaveGuard } from '@/composables'
import { onBackPress } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import type { ArchiveDraft } from './useArchiveDraft'
import type { ArchiveForm } from './useArchiveForm'

/** The dialog that opens when the user leaves an unsubmitted entry. It offers to save the entry as a draft. */
export function useArchiveLeaveDialog(
  { attachments }: ArchiveForm,
  { hasChanges, saveDraft }: ArchiveDraft,
  isSubmitted: Readonly<Ref<boolean>>,
) {
  const isOpen = shallowRef(false)
  const question = computed(() => (attachments.hasFiles() ? '是否保存当前信息？不含图片和视频' : '是否保存当前信息'))

  const saveDraftAndLeave = useAction(async () => {
    try {
      await saveDraft()
      // While the draft was being saved, the user may have closed the dialog, to leave at once or to stay.
      if (isOpen.value) void goBackOrHome()
    } finally {
      isOpen.value = false
    }
  })

  function leaveWithoutSaving() {
    isOpen.value = false
    void goBackOrHome()
  }

  // Both handlers below run when the user leaves the page. The dialog only opens for the back key, and only if there is
  // something that can be saved as a draft. In all other cases, `useLeaveGuard` warns the user. Keep this order: the
  // handler that was registered last runs first.
  useLeaveGuard({
    getLossWarning() {
      if (isSubmitted.value) return undefined
      if (hasChanges()) return '填写的内容不会保留'
      return attachments.hasFiles() ? '已选的图片和视频不会保留' : undefined
    },
  })
  onBackPress(() => {
    if (isSubmitted.value) return false
    const canSaveDraft = hasChanges()
    isOpen.value = canSaveDraft
    return canSaveDraft // With `true`, the page stays open.
  })

  return { isOpen, question, saveDraftAndLeave, leaveWithoutSaving }
}
