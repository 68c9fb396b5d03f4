import { watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { selfCheckIntroduce } from '@/apis/selfCheck'
import { storeStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { useCheckStart } from '@/features/selfCheck/questionnaire/useCheckStart'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useRequestWithPhone } from '@/features/selfCheck/useRequestWithPhone'
import { useAction, useRequest } from '@/composables'
import { push, setTitle, usePage } from '@/navigation'
import { touristLogin } from '@/services/bindPhone'
import { isLoggedIn } from '@/store/session'

/** The introduction of a form. From here, the user starts a health self-check or opens the results of past checks. */
export function useIntro() {
  const page = usePage()
  const { source, promoteId, from, friend } = page.query
  const formId = page.query.id || MAIN_FORM_ID
  const isMainForm = formId === MAIN_FORM_ID
  const checkStart = useCheckStart()

  const form = useRequestWithPhone(() => selfCheckIntroduce({ id: formId }), {
    // `isAuth` belongs to the format of links to the phone page, which doesn't use it.
    askForPhone: () => touristLogin({ isAuth: 1 }),
    leavePageWhenRejected: true,
  })
  watch(form.data, (loadedForm = {}) => {
    storeStepPaths(formId, loadedForm)
    if (loadedForm.name) setTitle(loadedForm.name, page)
  })

  // Users who have come by a link, from a promoter or from a card on another page (`mutual`), can only check
  // themselves.
  const hasComeByLink = Boolean(friend || promoteId) || from === 'mutual'

  return {
    form,
    checkStart,
    canCheckFriend: isMainForm && !hasComeByLink,
    checkForYou: () => checkStart.startOwnCheck(form.data.value ?? {}, { formId, source, promoteId }),
    checkForFriend: () => checkStart.startFriendCheck(form.data.value ?? {}),
    toSelfCheck: useOpenPastChecks(formId, () => form.data.value?.name),
  }
}

/**
 * Opens the results of past checks. For the main form, this is a page with links to those of friends and fans as well.
 */
function useOpenPastChecks(formId: string, getFormName: () => string | undefined) {
  const page = usePage()
  // For guests, the server would open the login page a second time.
  const account = useRequest(() => memberIndex(), { immediate: isLoggedIn() })

  return useAction(async () => {
    if (formId !== MAIN_FORM_ID) return push('pages/profile/physicalCheck/PhysicalCheck', { id: formId })
    const loadedAccount = account.data.value ?? (await account.reload())
    const { auth, share } = loadedAccount?.userinfo ?? {}
    // The user may have left the page while the account was loading.
    if (page.view.isVisible) return push('pages/profile/vlCheck/VlCheck', { auth, share, name: getFormName() })
  })
}
