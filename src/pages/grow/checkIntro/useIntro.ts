import { watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { selfCheckIntroduce } from '@/apis/growth'
import { storeStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { useCheckStart } from '@/features/selfCheck/questionnaire/useCheckStart'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useRequestWithPhone } from '@/features/selfCheck/useRequestWithPhone'
import { useAction, useRequest } from '@/composables'
import { push, setTitle, usePage } from '@/navigation'
import { touristLogin } from '@/services/bindPhone'
import { isLoggedIn } from '@/store/session'

/** The introduction of a form. From here the user starts a check, or opens the results of past ones. */
export function useIntro() {
  const page = usePage()
  const { source, promoteId, from, friend } = page.query
  const formId = page.query.id || MAIN_FORM_ID
  const isMainForm = formId === MAIN_FORM_ID
  const checkStart = useCheckStart()

  // Guests don't load this: the server would send them to the login a second time.
  const account = useRequest(() => memberIndex(), { immediate: isLoggedIn() })
  const form = useRequestWithPhone(() => selfCheckIntroduce({ id: formId }), {
    askForPhone: () => touristLogin({ isAuth: 1 }),
    leavePageWhenRejected: true,
  })
  watch(form.data, (loadedForm = {}) => {
    storeStepPaths(formId, loadedForm)
    if (loadedForm.name) setTitle(loadedForm.name, page)
  })

  const toSelfCheck = useAction(async () => {
    if (!isMainForm) return push('pages/profile/physicalCheck/PhysicalCheck', { id: formId })
    const loadedAccount = account.data.value ?? (await account.reload())
    const { auth, share } = loadedAccount?.userinfo ?? {}
    if (page.view.isVisible) return push('pages/profile/vlCheck/VlCheck', { auth, share, name: form.data.value?.name })
  })

  return {
    form,
    checkStart,
    canCheckFriend: isMainForm && !friend && !promoteId && from !== 'mutual',
    checkForYou: () => checkStart.checkForYou(form.data.value ?? {}, { id: formId, source, promoteId }),
    checkForFriend: () => checkStart.checkForFriend(form.data.value ?? {}),
    toSelfCheck,
  }
}
