import { computed, shallowRef, watch } from 'vue'
import { introduce } from '@/apis/account'
import { isRejection, requireData } from '@/apis/http'
import type { ClassIntro } from '@/apis/records/tickets'
import { useAction, usePageTimeout, useRequest } from '@/composables'
import { onReturn, push, setTitle, switchTab, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { findUnconfirmedPayment, onPaid } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import type { ActionsByStatus } from './introActions'
import { showNotice } from './notice'

export type Intro = ReturnType<typeof useIntro>

interface IntroOptions {
  load(): Promise<ClassIntro | null>
  actions: ActionsByStatus
  /** The query of the sign-up page, without `payType`: that is the status of the introduction. */
  signUpQuery: Params
}

const MESSAGE_MS = 1500

/** Loads the introduction of a class, and does what its button offers. `IntroPage` shows it. */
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

  /** The user has paid for this class, and the server hasn't confirmed it yet. */
  const isConfirming = computed(() => {
    const productIdPrefix = `${signUpQuery.strategyId}-${signUpQuery.activityId ?? 0}-`
    const payment = findUnconfirmedPayment(
      ({ product }) => product.kind === 'practicalClass' && String(product.id).startsWith(productIdPrefix),
    )
    return payment !== undefined
  })

  /** While this is set, a dialog offers to call the number. */
  const servicePhone = shallowRef<string>()
  const isAssistantDialogOpen = shallowRef(false)

  const runButtonAction = useAction(async () => {
    const intro = await getCurrentIntro()
    const action = actions[Number(intro?.type)]
    if (!requireLoginAndPhone() || !action) return

    if (action.type === 'offerPhone') {
      servicePhone.value = requireData(await introduce()).telephone ?? ''
    } else if (action.type === 'showNotice') {
      await showNotice(action.text)
      if (action.isClassClosed) void goHome()
      else void request.reload()
    } else if (action.needsAssistant) {
      isAssistantDialogOpen.value = true
    } else {
      await openSignUp()
    }
  })

  /** Right after the user has come back from the sign-up, the data on screen is outdated. */
  async function getCurrentIntro() {
    const intro = request.isFetching.value ? await request.reload() : request.data.value
    if (!intro && request.error.value) throw request.error.value
    return intro
  }

  const openSignUp = () =>
    push('pages/profile/offlineSignUp/OfflineSignUp', { payType: request.data.value?.type, ...signUpQuery })

  return {
    request,
    isConfirming,
    runButtonAction,
    servicePhone,
    closePhoneDialog() {
      servicePhone.value = undefined
      void request.reload()
    },
    isAssistantDialogOpen,
    closeAssistantDialog(isAccepted: boolean) {
      isAssistantDialogOpen.value = false
      if (isAccepted) {
        void openSignUp()
        return
      }
      toast('请联系服务您的助教进行报名')
      runLater(MESSAGE_MS, () => switchTab('pages/index/Index'))
    },
  }
}
