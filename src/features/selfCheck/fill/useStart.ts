import { shallowRef } from 'vue'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { HELPING, ROUTES, SOURCE } from '../routes'
import { useResume } from './useResume'

const FOR_STUDENTS = '本功能仅对实战班学员开放'

interface Way {
  id: string
  source?: string
  promoteId?: string
}

/** What stands between a button and a fill: who may, what has to be read, and an old draft. `StartNotes` draws it. */
export function useStart() {
  const resume = useResume()
  const prompt = shallowRef('')
  /** What happens once the prompt has been read; it shows while there is something. */
  const pending = shallowRef<() => unknown>()

  function afterPrompt(form: SelfCheckForm, run: () => unknown) {
    prompt.value = form.prompt ?? ''
    if (prompt.value) pending.value = run
    else run()
  }
  function closePrompt(read: boolean) {
    const run = pending.value
    pending.value = undefined
    if (read) run?.()
  }

  function checkForYou(form: SelfCheckForm, { id, source, promoteId }: Way) {
    if (source === SOURCE.FORM_LIST && !form.auth) return toast(FOR_STUDENTS)
    const query = { sex: form.sex, source: source || SOURCE.FORM_LIST, id, promoteId: promoteId || undefined }
    afterPrompt(form, () => resume.begin({ formId: id }, () => push(ROUTES.sex, query)))
  }

  function checkForFriend(form: SelfCheckForm) {
    if (!form.auth) return toast(FOR_STUDENTS)
    afterPrompt(form, () => push(ROUTES.friends, { from: HELPING }))
  }

  return { resume, prompt, pending, closePrompt, checkForYou, checkForFriend }
}
export type Start = ReturnType<typeof useStart>
