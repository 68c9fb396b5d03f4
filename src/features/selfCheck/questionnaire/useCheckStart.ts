import { shallowRef } from 'vue'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { PICK_FRIEND, ROUTES, SOURCE } from '../routes'
import { useResumePrompt } from './useResumePrompt'

const STUDENTS_ONLY = '本功能仅对实战班学员开放'

interface CheckOrigin {
  /** The form. */
  id: string
  source?: string
  promoteId?: string
}

/**
 * Starts a check from a button. First the user may have to read a notice of the form, and to decide about an older draft:
 * `CheckStartDialogs` shows both.
 */
export function useCheckStart() {
  const resumePrompt = useResumePrompt()
  const notice = shallowRef('')
  /** Runs once the user has read the notice, which is open as long as this is set. */
  const onNoticeRead = shallowRef<() => unknown>()

  function showNotice(form: SelfCheckForm, onRead: () => unknown) {
    notice.value = form.prompt ?? ''
    if (notice.value) onNoticeRead.value = onRead
    else onRead()
  }
  function closeNotice(wasRead: boolean) {
    const onRead = onNoticeRead.value
    onNoticeRead.value = undefined
    if (wasRead) onRead?.()
  }

  function checkForYou(form: SelfCheckForm, { id, source, promoteId }: CheckOrigin) {
    if (source === SOURCE.FORM_LIST && !form.auth) return toast(STUDENTS_ONLY)
    const query = { sex: form.sex, source: source || SOURCE.FORM_LIST, id, promoteId: promoteId || undefined }
    showNotice(form, () => resumePrompt.startCheck({ formId: id }, () => push(ROUTES.sex, query)))
  }

  function checkForFriend(form: SelfCheckForm) {
    if (!form.auth) return toast(STUDENTS_ONLY)
    showNotice(form, () => push(ROUTES.friends, { from: PICK_FRIEND }))
  }

  return { resumePrompt, notice, onNoticeRead, closeNotice, checkForYou, checkForFriend }
}
export type CheckStart = ReturnType<typeof useCheckStart>
