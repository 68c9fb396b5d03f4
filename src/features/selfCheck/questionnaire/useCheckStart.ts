import { shallowRef } from 'vue'
import { CHECK_SOURCE, type SelfCheckForm } from '@/apis/records/selfCheck'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { PICK_FRIEND, ROUTES } from '../routes'
import { useResumePrompt } from './useResumePrompt'

interface CheckOrigin {
  formId: string
  /** How the user has come to the form: see `CHECK_SOURCE`. */
  source?: string
  /** The user whose link has led to the form. */
  promoteId?: string
}

/**
 * Starts a health self-check after a tap on a button. Before that, the user may have to read the form's notice, and
 * then choose whether to continue a draft. `CheckStartDialogs` shows both dialogs.
 */
export function useCheckStart() {
  const resumePrompt = useResumePrompt()
  const isNoticeOpen = shallowRef(false)
  /** The text stays after the notice was closed, so that it is still visible while the dialog fades out. */
  const notice = shallowRef('')
  let startAfterNotice: (() => unknown) | undefined

  /**
   * Shows the form's notice, and calls `start` once the user has read it. Without a notice, calls `start` immediately.
   */
  function startWithNotice(form: SelfCheckForm, start: () => unknown) {
    if (!form.prompt) {
      start()
      return
    }
    notice.value = form.prompt
    startAfterNotice = start
    isNoticeOpen.value = true
  }

  /** Closes the notice without starting the check. */
  function closeNotice() {
    startAfterNotice = undefined
    isNoticeOpen.value = false
  }

  /** Starts the check, because the user has read the notice. */
  function confirmNotice() {
    const start = startAfterNotice
    closeNotice() // First, so that a second tap, while the dialog fades out, doesn't start another check.
    start?.()
  }

  /** Starts a check about the user. */
  function startOwnCheck(form: SelfCheckForm, { formId, source, promoteId }: CheckOrigin) {
    // Only the list of forms is restricted to students. Users who have come by an invitation or from another page,
    // which may send no `source`, can use every form.
    const mustBeStudent = source === CHECK_SOURCE.FORM_LIST
    if (mustBeStudent && !canUseForm(form)) return showStudentsOnly()
    const query = {
      sex: form.sex,
      // Without a source, the check counts as one from the list of forms.
      source: source || CHECK_SOURCE.FORM_LIST,
      id: formId,
      promoteId: promoteId || undefined,
    }
    const openFirstPage = () => push(ROUTES.sex, query)
    startWithNotice(form, () => resumePrompt.startCheck({ formId }, openFirstPage))
  }

  /**
   * Opens the list of friends, where the user picks one. Only the main form has a button for this, and its notice and
   * restriction to students apply to friends, too.
   */
  function startFriendCheck(mainForm: SelfCheckForm) {
    if (!canUseForm(mainForm)) return showStudentsOnly()
    startWithNotice(mainForm, () => push(ROUTES.friends, { from: PICK_FRIEND }))
  }

  return { resumePrompt, notice, isNoticeOpen, closeNotice, confirmNotice, startOwnCheck, startFriendCheck }
}
export type CheckStart = ReturnType<typeof useCheckStart>

const canUseForm = (form: SelfCheckForm) => form.auth
const showStudentsOnly = () => toast('本功能仅对实战班学员开放')
