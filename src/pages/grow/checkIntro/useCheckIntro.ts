import { watch } from 'vue'
import { loadOwnMember } from '@/apis/account'
import { selfCheckIntroduce } from '@/apis/selfCheck'
import { storeStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { useCheckStart } from '@/features/selfCheck/questionnaire/useCheckStart'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useRequestWithPhone } from '@/features/selfCheck/useRequestWithPhone'
import { useAction, useRequest } from '@/composables'
import { push, setTitle, usePage } from '@/navigation'
import { touristLogin as openPhoneBindingPage } from '@/services/bindPhone'
import { isLoggedIn } from '@/store/session'

/** The introduction of a form. From here, the user starts a health self-check or opens the results of past checks. */
export function useCheckIntro() {
  const page = usePage()
  // `CHECK_SOURCE` explains `source`. `from` is set if another feature of the app has opened this page.
  const { source, promoteId: promoterId, from: openedFrom, friend: friendId } = page.query
  const formId = page.query.id || MAIN_FORM_ID
  const isMainForm = formId === MAIN_FORM_ID
  const checkStart = useCheckStart()

  const formRequest = useRequestWithPhone(() => selfCheckIntroduce({ id: formId }), {
    // `isAuth` is part of the format of these links. The page that opens ignores it.
    askForPhone: () => openPhoneBindingPage({ isAuth: 1 }),
    leavePageWhenRejected: true,
  })
  watch(formRequest.data, (loadedForm) => {
    if (!loadedForm) return
    storeStepPaths(formId, loadedForm)
    if (loadedForm.name) setTitle(loadedForm.name, page)
  })

  // Users who have come by the link of a friend or a promoter, or from another feature of the app (`mutual`), can't
  // check their friends here.
  const canOnlyCheckThemselves = Boolean(friendId || promoterId) || openedFrom === 'mutual'
  const openPastChecks = useOpenPastChecks(formId, () => formRequest.data.value?.name)

  function startOwnCheck() {
    return checkStart.startOwnCheck(formRequest.data.value ?? {}, { formId, source, promoteId: promoterId })
  }
  function startFriendCheck() {
    return checkStart.startFriendCheck(formRequest.data.value ?? {})
  }

  return {
    formRequest,
    checkStart,
    canCheckFriend: isMainForm && !canOnlyCheckThemselves,
    // The platform's names for these functions.
    checkForYou: startOwnCheck,
    checkForFriend: startFriendCheck,
    toSelfCheck: openPastChecks,
  }
}

/**
 * Returns a function that opens the user's past results. For the main form, it opens an overview that also links to the
 * results of friends and fans.
 */
function useOpenPastChecks(formId: string, getFormName: () => string | undefined) {
  const page = usePage()
  // A guest's request would be rejected, and the app would open the login page a second time.
  const accountRequest = useRequest(() => loadOwnMember(), { immediate: isLoggedIn() })

  return useAction(async () => {
    if (formId !== MAIN_FORM_ID) return push('pages/profile/physicalCheck/PhysicalCheck', { id: formId })
    const loadedAccount = accountRequest.data.value ?? (await accountRequest.reload())
    const { auth, share } = loadedAccount?.userinfo ?? {}
    // The user may have left the page while the account was loading.
    if (page.view.isVisible) return push('pages/profile/vlCheck/VlCheck', { auth, share, name: getFormName() })
  })
}
