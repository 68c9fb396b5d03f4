import { computed, shallowRef, watch } from 'vue'
import { loadServiceContact } from '@/apis/help'
import { isRejection, requireData } from '@/apis/http'
import type { ClassIntro } from '@/apis/records/classSignUp'
import { useAction, useHasUserLeft, usePageTimeout, useRequest } from '@/composables'
import { onReturn, push, setTitle, switchTab, usePage, type Params } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { findPaymentAwaitingConfirmation, onPaid } from '@/services/purchase'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { ActionsByStatus } from './introActions'
import { showNotice } from './notice'

export type IntroState = ReturnType<typeof useIntro>

interface IntroOptions {
  load(): Promise<ClassIntro | null>
  /** What a tap on the button does. */
  actions: ActionsByStatus
  /** The query of the sign-up page. `useIntro` adds `payType`, which is the status of the introduction. */
  signUpQuery: Params
}

/** Loads the introduction of a class, and runs the action of its button. `IntroPage` shows the introduction. */
export function useIntro({ load, actions, signUpQuery }: IntroOptions) {
  const page = usePage()
  const hasUserLeft = useHasUserLeft()
  const runLater = usePageTimeout()

  const request = useRequest(load)
  onReturn(request.reload)
  onPaid(request.reload)
  watch(request.data, (intro) => {
    if (intro?.activityTitle) setTitle(intro.activityTitle, page)
  })
  watch(request.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_READING_MS, goHome)
  })

  const isPaymentPending = usePaymentPending(signUpQuery)
  /** While this is set, a dialog offers to call the number. */
  const servicePhone = shallowRef<string>()
  /** Whether a dialog asks the user if they accept the assistant who has invited them. */
  const isAssistantDialogOpen = shallowRef(false)

  const runButtonAction = useAction(async () => {
    // The status may have changed on the page from which the user has just returned.
    const { type: status } = await request.getLatestData()
    if (hasUserLeft()) return
    if (!requireLoginAndPhoneNumber()) return // This has asked the user to log in, or to enter their phone number.
    const action = actions[Number(status)]
    if (!action) return

    switch (action.type) {
      case 'offerPhone': {
        // Without a number, the dialog still tells users that they need an assistant.
        const { telephone = '' } = requireData(await loadServiceContact())
        servicePhone.value = telephone
        return
      }
      case 'showNotice':
        await showNotice(action.text)
        void (action.opensHome ? goHome() : request.reload())
        return
      case 'signUp':
        if (action.asksAboutAssistant) isAssistantDialogOpen.value = true
        else await openSignUp()
    }
  })

  const openSignUp = () =>
    push('pages/profile/offlineSignUp/OfflineSignUp', { payType: request.data.value?.type, ...signUpQuery })

  function acceptAssistant() {
    isAssistantDialogOpen.value = false
    void openSignUp()
  }

  function rejectAssistant() {
    isAssistantDialogOpen.value = false
    toast('请联系服务您的助教进行报名')
    runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index')) // Unlike `goHome`, this doesn't reload the tabs.
  }

  function closePhoneDialog() {
    servicePhone.value = undefined
    void request.reload()
  }

  return {
    request,
    isPaymentPending,
    runButtonAction,
    servicePhone,
    closePhoneDialog,
    isAssistantDialogOpen,
    acceptAssistant,
    rejectAssistant,
  }
}

/** Whether the user has paid for this class, and the server hasn't confirmed the payment yet. */
function usePaymentPending({ strategyId, activityId = 0 }: Params) {
  // The id of the product is `<strategyId>-<activityId>-<kind of payment>`. Here, any kind counts, such as a deposit.
  const productIdPrefix = `${strategyId}-${activityId}-`
  return computed(() => {
    const payment = findPaymentAwaitingConfirmation(
      ({ product }) => product.kind === 'practicalClass' && String(product.id).startsWith(productIdPrefix),
    )
    return payment !== undefined
  })
}
