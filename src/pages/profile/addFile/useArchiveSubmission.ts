import { shallowRef } from 'vue'
import { getArchivesList } from '@/apis/archives'
import { requireData } from '@/apis/http'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import { useAction, useLoadingOverlay, usePageTimeout, useSubmission } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { sendEntry, type ArchiveForm } from './useArchiveForm'
import { useArchiveValidation } from './useArchiveValidation'

const LEAVE_DELAY_MS = 1500

interface SubmittedEntry {
  consulteeId?: number | string
  /**
   * Everything in the form, including the files. It isn't sent, but `useSubmission` compares it to find out whether the
   * user submits the same entry again.
   */
  content: unknown
}

/** Submits an archive entry, and then closes the page. */
export function useArchiveSubmission(form: ArchiveForm) {
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { unansweredIds, validate } = useArchiveValidation(form)
  const isSubmitted = shallowRef(false)
  /** Set if the phone number in the form belongs to a consultee whom the server knows. */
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
        if (countBefore === undefined) return 'unknown'
        return (await countEntries()) > countBefore
      },
    },
    onSuccess({ consulteeId }, response) {
      if (response?.state === SAVE_RESULT.CONSULTEE_EXISTS) {
        // The server hasn't saved the entry. `submit` asks the user what to do.
        existingConsulteeId = response.id
        return
      }
      toast(consulteeId ? '添加成功' : '新建成功')
      isSubmitted.value = true
      runLater(LEAVE_DELAY_MS, goBackOrHome)
    },
  })

  const submit = useAction(async () => {
    if (isSubmitted.value || !validate()) return
    const content = [form.content.value, form.attachments.getPaths()]
    existingConsulteeId = undefined
    await submitEntry({ consulteeId: form.getConsulteeId(), content })
    if (!existingConsulteeId) return
    const isConfirmed = await showModal({
      title: '温馨提示',
      texts: '该咨询者已存在，是否在该咨询者档案中新增数据',
    })
    if (isConfirmed) await submitEntry({ consulteeId: existingConsulteeId, content })
  })

  return { isSubmitted, unansweredIds, submit }
}

/** The number of entries that the user has submitted, about all consultees. */
async function countEntries(): Promise<number> {
  const response = requireData(await getArchivesList({ content: '', currentPage: 1, pageSize: 1 }))
  return response.archivesNumber ?? 0
}
