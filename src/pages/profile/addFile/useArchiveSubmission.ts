import { computed, shallowRef } from 'vue'
import { getArchivesList } from '@/apis/activity'
import { requireData } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE } from '@/apis/records/archives'
import { useAction, useLoadingOverlay, useSubmission, usePageTimeout, useLeaveGuard } from '@/composables'
import { onBackPress } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import type { ArchiveForm } from './useArchiveForm'

interface ArchiveEntry {
  consulteeId?: number | string
  /** Everything in the form. With other content, it is another entry. */
  content: unknown
}

/** The ways to leave the form: the user submits the entry, saves it as a draft, or discards it. */
export function useArchiveSubmission(form: ArchiveForm) {
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const isSubmitted = shallowRef(false)
  const isLeaveDialogOpen = shallowRef(false)
  /** The server knows a consultee with the phone number that the user has entered. */
  let existingConsulteeId: number | undefined

  const submitEntry = useSubmission({
    async send({ consulteeId }: ArchiveEntry, signal) {
      const hideOverlay = showOverlay('正在提交...')
      try {
        const answers = await form.uploadFiles(signal)
        return await form.save(answers, { enable: ENTRY_STATE.SUBMITTED, id: consulteeId }, signal)
      } finally {
        hideOverlay()
      }
    },
    receiptCheck: {
      takeSnapshot: countEntries,
      async wasReceived(_, countBefore) {
        if (countBefore === undefined) return 'unknown'
        return (await countEntries()) > countBefore
      },
    },
    onSuccess({ consulteeId }, response) {
      if (response?.state === CONSULTEE_EXISTS) {
        // The server hasn't saved the entry. `submit` asks the user what to do.
        existingConsulteeId = response.id
        return
      }
      toast(consulteeId ? '添加成功' : '新建成功')
      isSubmitted.value = true
      runLater(1500, goBackOrHome)
    },
  })

  const submit = useAction(async () => {
    if (isSubmitted.value || !form.validate()) return
    const content = [form.content.value, form.getFilePaths()]
    existingConsulteeId = undefined
    await submitEntry({ consulteeId: form.getConsulteeId(), content })
    if (!existingConsulteeId) return
    const isConfirmed = await showModal({
      title: '温馨提示',
      texts: '该咨询者已存在，是否在该咨询者档案中新增数据',
    })
    if (isConfirmed) await submitEntry({ consulteeId: existingConsulteeId, content })
  })

  const saveDraftAndLeave = useAction(async () => {
    try {
      await form.saveDraft()
      // If the dialog is closed, the user didn't wait and has already left.
      if (isLeaveDialogOpen.value) void goBackOrHome()
    } finally {
      isLeaveDialogOpen.value = false
    }
  })

  function leaveWithoutSaving() {
    isLeaveDialogOpen.value = false
    void goBackOrHome()
  }

  const clearDraft = useAction(async () => {
    if (form.hasChanges()) {
      const texts = '刚才填写的内容也会一起清空'
      const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '清空' })
      if (!isConfirmed) return
    }
    await form.clearDraft()
    toast('草稿已清空')
  })

  useLeaveGuard({
    getLossWarning() {
      if (isSubmitted.value) return undefined
      if (form.hasChanges()) return '填写的内容不会保留'
      return form.hasFiles() ? '已选的图片和视频不会保留' : undefined
    },
  })
  // This handler runs before that of `useLeaveGuard`, and offers to save the entry as a draft.
  onBackPress(() => {
    if (isSubmitted.value) return false
    isLeaveDialogOpen.value = form.hasChanges()
    return isLeaveDialogOpen.value
  })

  return {
    isBusy: computed(() => submit.isRunning.value || saveDraftAndLeave.isRunning.value || clearDraft.isRunning.value),
    isLeaveDialogOpen,
    leaveDialogText: computed(() => (form.hasFiles() ? '是否保存当前信息？不含图片和视频' : '是否保存当前信息')),
    submit,
    saveDraftAndLeave,
    leaveWithoutSaving,
    clearDraft,
  }
}

/** The number of entries that the user has submitted, about all consultees. */
async function countEntries(): Promise<number> {
  const response = requireData(await getArchivesList({ content: '', currentPage: 1, pageSize: 1 }))
  return response.archivesNumber ?? 0
}
