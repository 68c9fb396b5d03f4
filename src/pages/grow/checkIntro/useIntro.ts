import { shallowRef, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { selfCheckIntroduce } from '@/apis/growth'
import { keepSteps } from '@/features/selfCheck/fill/steps'
import { useResume } from '@/features/selfCheck/fill/useResume'
import { HELPING, MAIN_FORM, ROUTES, SOURCE } from '@/features/selfCheck/routes'
import { useBoundRecord } from '@/features/selfCheck/useBoundRecord'
import { useAction, useRecord } from '@/habits'
import { push, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { touristLogin } from '@/services/bindPhone'
import { isLoggedIn } from '@/store/session'

const FOR_STUDENTS = '本功能仅对实战班学员开放'

/** A form's introduction, and what stands between its buttons and the fill. */
export function useIntro() {
  const page = usePage()
  const { source, promoteId, from, friend } = page.query
  const id = page.query.id || MAIN_FORM
  const resume = useResume()

  // A guest is sent to log in once, by the form's refusal.
  const member = useRecord(() => memberIndex(), { now: isLoggedIn() })
  const form = useBoundRecord(() => selfCheckIntroduce({ id }), {
    askToBind: () => touristLogin({ isAuth: 1 }),
    leavesWhenRefused: true,
  })
  watch(form.data, (loaded = {}) => {
    keepSteps(id, loaded)
    if (loaded.name) setTitle(loaded.name, page)
  })

  /** What happens once the prompt has been read; the prompt shows while there is something. */
  const pending = shallowRef<() => unknown>()
  function afterPrompt(run: () => unknown) {
    if (form.data.value?.prompt) pending.value = run
    else run()
  }
  function closePrompt(read: boolean) {
    const run = pending.value
    pending.value = undefined
    if (read) run?.()
  }

  function checkForYou() {
    const { auth, sex } = form.data.value ?? {}
    if (source === SOURCE.FORM_LIST && !auth) return toast(FOR_STUDENTS)
    const query = { sex, source: source || SOURCE.FORM_LIST, id, promoteId: promoteId || undefined }
    afterPrompt(() => resume.begin({ formId: id }, () => push(ROUTES.sex, query)))
  }

  function checkForFriend() {
    if (!form.data.value?.auth) return toast(FOR_STUDENTS)
    afterPrompt(() => push(ROUTES.friends, { from: HELPING }))
  }

  const toSelfCheck = useAction(async () => {
    if (id !== MAIN_FORM) return push('pages/profile/physicalCheck/PhysicalCheck', { id })
    const { auth, share } = (member.data.value ?? (await member.reload()))?.userinfo ?? {}
    if (page.view.shown) return push('pages/profile/vlCheck/VlCheck', { auth, share, name: form.data.value?.name })
  })

  const offersFriend = id === MAIN_FORM && !friend && !promoteId && from !== 'mutual'
  return { form, resume, pending, offersFriend, closePrompt, checkForYou, checkForFriend, toSelfCheck }
}
