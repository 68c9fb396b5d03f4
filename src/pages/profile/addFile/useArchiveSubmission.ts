import { shallowRef } from 'vue'
import { getArchivesList } from '@/apis/archives'
import { requireData } from '@/apis/http'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import { useAction, useLoadingOverlay, usePageTimeout, useSubmission } from '@/composables'
import { MESSAGE_READING_MS, showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { sendEntry, type ArchiveForm } from './useArchiveForm'
import { useArchiveValidation } from './useArchiveValidation'

interface SubmittedEntry {
  consulteeId?: number | string
  /**
   * Everything in the form, including the files. It isn't sent, but `useSubmission` compares it to find out whether the
   * user submits the same entry again.
   */
  formSnapshot: unknown
}

/** Submits an archive entry, and then closes the page. */
export function useArchiveSubmission(form: ArchiveForm) {
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { unansweredIds, validate } = useArchiveValidation(form)
  const isSubmitted = shallowRef(false)
  /**
   * `onSuccess` sets this if the server hasn't saved the entry, because the phone number in the form belongs to a
   * consultee whom the server knows. `submit` then asks the user what to do.
   */
  let existingConsulteeId: number | undefined

  const submitEntry = useSubmission({
    async send({ consulteeId }: SubmittedEntry, signal) {
      const closeOverlay = showOverlay('正在提交...')
      try {
        const answers = await form.attachments.uploadFiles(form.answers.value, signal)
        return await sendEntry(form, { answers, state: ENTRY_STATE.SUBMITTED, consulteeId }, signal)
      } finally {
        closeOverlay()
      }
    },
    lostResponseCheck: {
      takeSnapshot: countEntries,
      async wasReceived(_, countBefore) {
        const isCountMissing = countBefore === undefined // The request for it has failed.
        if (isCountMissing) return 'unknown'
        return (await countEntries()) > countBefore
      },
    },
    onSuccess({ consulteeId }, response) {
      if (response?.state === SAVE_RESULT.CONSULTEE_EXISTS) {
        existingConsulteeId = response.id
        return
      }
      toast(consulteeId ? '添加成功' : '新建成功')
      isSubmitted.value = true
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
  })

  const submit = useAction(async () => {
    if (isSubmitted.value || !validate()) return
    const formSnapshot = [form.serializedInput.value, form.attachments.getPaths()]
    existingConsulteeId = undefined
    await submitEntry({ consulteeId: form.getConsulteeId(), formSnapshot })
    if (!existingConsulteeId) return
    const isConfirmed = await showModal({
      title: '温馨提示',
      texts: '该咨询者已存在，是否在该咨询者档案中新增数据',
    })
    if (isConfirmed) await submitEntry({ consulteeId: existingConsulteeId, formSnapshot })
  })

  return { isSubmitted, unansweredIds, submit }
}

/** Returns how many entries the user has submitted, about all consultees. */
async function countEntries(): Promise<number> {
  const response = requireData(await getArchivesList({ content: '', currentPage: 1, pageSize: 1 }))
  return response.archivesNumber ?? 0
}
