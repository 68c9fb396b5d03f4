import { shallowRef } from 'vue'
import { CHECK_SOURCE, type SelfCheckForm } from '@/apis/records/selfCheck'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { PICK_FRIEND, ROUTES } from '../routes'
import { useResumePrompt } from './useResumePrompt'

const STUDENTS_ONLY_MESSAGE = '本功能仅对实战班学员开放'

interface CheckOrigin {
  formId: string
  /** How the user has come to the form: see `CHECK_SOURCE`. */
  source?: string
  /** The user whose link has led to the form. */
  promoteId?: string
}

/**
 * Starts a health self-check after a tap on a button. Before that, the user may have to read a notice, and to decide
 * whether to continue an older draft. `CheckStartDialogs` shows both.
 */
export function useCheckStart() {
  const resumePrompt = useResumePrompt()
  /** The text stays after the notice was closed, so that it is still visible while the dialog fades out. */
  const notice = shallowRef('')
  /** Starts the check after the notice. The dialog with the notice is open while this is set. */
  const onNoticeRead = shallowRef<() => unknown>()

  /** Calls `onRead` at once if the form has no notice. */
  function showNotice(form: SelfCheckForm, onRead: () => unknown) {
    notice.value = form.prompt ?? ''
    if (notice.value) onNoticeRead.value = onRead
    else onRead()
  }
  function closeNotice({ wasRead }: { wasRead: boolean }) {
    const onRead = onNoticeRead.value
    onNoticeRead.value = undefined
    if (wasRead) onRead?.()
  }

  function checkForYou(form: SelfCheckForm, { formId, source, promoteId }: CheckOrigin) {
    // Users who have come by an invitation or from another page don't have to be students.
    const mustBeStudent = source === CHECK_SOURCE.FORM_LIST
    const canUseForm = form.auth
    if (mustBeStudent && !canUseForm) return toast(STUDENTS_ONLY_MESSAGE)
    const query = {
      sex: form.sex,
      source: source || CHECK_SOURCE.FORM_LIST,
      id: formId,
      promoteId: promoteId || undefined,
    }
    showNotice(form, () => resumePrompt.startCheck({ formId }, () => push(ROUTES.sex, query)))
  }

  function checkForFriend(form: SelfCheckForm) {
    const canUseForm = form.auth
    if (!canUseForm) return toast(STUDENTS_ONLY_MESSAGE)
    showNotice(form, () => push(ROUTES.friends, { from: PICK_FRIEND }))
  }

  return { resumePrompt, notice, onNoticeRead, closeNotice, checkForYou, checkForFriend }
}
export type CheckStart = ReturnType<typeof useCheckStart>
