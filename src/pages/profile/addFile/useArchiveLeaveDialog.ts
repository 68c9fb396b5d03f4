import { computed, shallowRef, type Ref } from 'vue'
import { useAction, useHasUserLeft, useLeaveGuard } from '@/composables'
import { onBackPress } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import type { ArchiveDraft } from './useArchiveDraft'
import type { ArchiveForm } from './useArchiveForm'

/**
 * The dialog that opens when the user presses back on an unsubmitted entry. It offers to save the entry as a draft. Its
 * buttons leave the page with `goBackOrHome`, which asks no further questions.
 */
export function useArchiveLeaveDialog(
  { attachments }: ArchiveForm,
  { hasChanges, saveDraft }: ArchiveDraft,
  isSubmitted: Readonly<Ref<boolean>>,
) {
  const hasUserLeft = useHasUserLeft()
  const isOpen = shallowRef(false)
  const question = computed(() => (attachments.hasFiles() ? '是否保存当前信息？不含图片和视频' : '是否保存当前信息'))

  const saveDraftAndLeave = useAction(async () => {
    try {
      await saveDraft()
      // While the draft was being saved, the user may have closed the dialog, to leave immediately or to stay. Or a push
      // message may have opened another page, which must not close.
      if (isOpen.value && !hasUserLeft()) void goBackOrHome()
    } finally {
      isOpen.value = false
    }
  })

  function leaveWithoutSaving() {
    isOpen.value = false
    void goBackOrHome()
  }

  // Warns the user in the cases without the dialog: when the app wants to reload itself, and when the form contains
  // only files, which can't be saved as a draft.
  useLeaveGuard({
    getLossWarning() {
      if (isSubmitted.value) return undefined
      if (hasChanges()) return '填写的内容不会保留'
      return attachments.hasFiles() ? '已选的图片和视频不会保留' : undefined
    },
  })
  // This must come after `useLeaveGuard`: the newest handler runs first, and by returning true it keeps the guard from
  // asking as well.
  onBackPress(() => {
    if (isSubmitted.value || !hasChanges()) return false
    isOpen.value = true
    return true
  })

  return { isOpen, question, saveDraftAndLeave, leaveWithoutSaving }
}
