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
   * Everything in the form, including the files. It isn't sent. If the user submits again, `useSubmission` uses it to
   * find out whether the entry has changed.
   */
  formContent: unknown
}

/** Submits an archive entry, and then closes the page. */
export function useArchiveSubmission(form: ArchiveForm) {
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { unansweredIds, validate } = useArchiveValidation(form)
  const isSubmitted = shallowRef(false)
  /** `onSuccess` sets this for `submitEntry`, because `sendOnce` doesn't return the server's response. */
  let existingConsulteeId: number | undefined

  const sendOnce = useSubmission({
    async send({ consulteeId }: SubmittedEntry, signal) {
      const closeOverlay = showOverlay('正在提交...')
      try {
        const answers = await form.attachments.uploadFiles(form.answers.value, signal)
        return await sendEntry(form, { answers, state: ENTRY_STATE.SUBMITTED, consulteeId }, signal)
      } finally {
        closeOverlay()
      }
    },
    // If there are more entries than before, the server has received this one.
    lostResponseCheck: {
      takeSnapshot: countEntries,
      async wasReceived(_, countBefore) {
        if (countBefore === undefined) return 'unknown' // The entries couldn't be counted.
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

  /**
   * Submits the entry. If the phone number in the form belongs to a consultee whom the server knows, and the request
   * doesn't contain their id, the server saves nothing, and this returns the id.
   */
  async function submitEntry(entry: SubmittedEntry): Promise<number | undefined> {
    existingConsulteeId = undefined
    await sendOnce(entry)
    return existingConsulteeId
  }

  const submit = useAction(async () => {
    if (isSubmitted.value || !validate()) return
    const formContent = [form.serializedInput.value, form.attachments.getPaths()]
    const knownConsulteeId = await submitEntry({ consulteeId: form.getConsulteeId(), formContent })
    if (!knownConsulteeId) return
    const isConfirmed = await showModal({
      title: '温馨提示',
      texts: '该咨询者已存在，是否在该咨询者档案中新增数据',
    })
    if (isConfirmed) await submitEntry({ consulteeId: knownConsulteeId, formContent })
  })

  return { isSubmitted, unansweredIds, submit }
}

/** Returns how many entries the user has submitted, about all consultees. */
async function countEntries(): Promise<number> {
  const response = requireData(await getArchivesList({ content: '', currentPage: 1, pageSize: 1 }))
  return response.archivesNumber ?? 0
}
