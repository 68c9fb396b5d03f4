import { computed, shallowRef, watch } from 'vue'
import { introduce } from '@/apis/account'
import { isRejection, requireData } from '@/apis/http'
import type { ClassIntro } from '@/apis/records/tickets'
import { useAction, usePageTimeout, useRequest } from '@/composables'
import { onReturn, push, setTitle, switchTab, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { findPaymentAwaitingConfirmation, onPaid } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import type { ActionsByStatus } from './introActions'
import { showNotice } from './notice'

export type Intro = ReturnType<typeof useIntro>

interface IntroOptions {
  load(): Promise<ClassIntro | null>
  actions: ActionsByStatus
  /** The query of the sign-up page, without `payType`. That parameter is the status of the introduction. */
  signUpQuery: Params
}

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

/** Loads the introduction of a class, and runs the action of its button. `IntroPage` shows the introduction. */
export function useIntro({ load, actions, signUpQuery }: IntroOptions) {
  const page = usePage()
  const runLater = usePageTimeout()

  const request = useRequest(load)
  onReturn(request.reload)
  onPaid(request.reload)
  watch(request.data, (intro) => {
    if (intro?.activityTitle) setTitle(intro.activityTitle, page)
  })
  watch(request.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_MS, goHome)
  })

  /** The user has paid for this class, and the server hasn't confirmed the payment yet. */
  const isConfirming = computed(() => {
    const { strategyId, activityId = 0 } = signUpQuery
    // The id of the product ends with the kind of payment, such as a deposit. Here, any kind counts.
    const productIdPrefix = `${strategyId}-${activityId}-`
    const payment = findPaymentAwaitingConfirmation(
      ({ product }) => product.kind === 'practicalClass' && String(product.id).startsWith(productIdPrefix),
    )
    return payment !== undefined
  })

  /** While this is set, a dialog offers to call the number. */
  const servicePhone = shallowRef<string>()
  /** A dialog asks the user whether they accept the assistant who has invited them. */
  const isAssistantDialogOpen = shallowRef(false)

  const runButtonAction = useAction(async () => {
    const intro = await getCurrentIntro()
    const introStatus = Number(intro?.type)
    const action = actions[introStatus]
    if (!requireLoginAndPhone() || !action) return

    if (action.type === 'offerPhone') {
      servicePhone.value = requireData(await introduce()).telephone ?? ''
    } else if (action.type === 'showNotice') {
      await showNotice(action.text)
      if (action.isClassClosed) void goHome()
      else void request.reload()
    } else if (action.asksAboutAssistant) {
      isAssistantDialogOpen.value = true
    } else {
      await openSignUp()
    }
  })

  /** Right after the user has come back from the sign-up page, the data on screen is outdated. */
  async function getCurrentIntro() {
    const intro = request.isFetching.value ? await request.reload() : request.data.value
    if (!intro && request.error.value) throw request.error.value
    return intro
  }

  const openSignUp = () =>
    push('pages/profile/offlineSignUp/OfflineSignUp', { payType: request.data.value?.type, ...signUpQuery })

  function acceptAssistant() {
    isAssistantDialogOpen.value = false
    void openSignUp()
  }

  function rejectAssistant() {
    isAssistantDialogOpen.value = false
    toast('请联系服务您的助教进行报名')
    runLater(MESSAGE_MS, () => switchTab('pages/index/Index'))
  }

  function closePhoneDialog() {
    servicePhone.value = undefined
    void request.reload()
  }

  return {
    request,
    isConfirming,
    runButtonAction,
    servicePhone,
    closePhoneDialog,
    isAssistantDialogOpen,
    acceptAssistant,
    rejectAssistant,
  }
}
