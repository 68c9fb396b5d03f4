import { computed, ref } from 'vue'
import { cancelCalmPage as loadCoolingOffPeriod, withdrawTheApplication as withdrawDeletion } from '@/apis/account'
import { createRejection, requireData, RESPONSE_CODE } from '@/apis/http'
import { secondsFromNow, splitDuration, useCountdown, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { isAccountDeleted, isCoolingOffOver } from '@/features/account/coolingOff'
import { onReturn, relaunch } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { endLogin } from '@/services/userSwitch'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { add0 } from '@/utils/dates'

/** The user sees for this long that the deletion is canceled, before the login page opens. */
const CANCELED_NOTICE_MS = 500

/** Counts down to the deletion of the user's account. Until then, the user can cancel the deletion. */
export function useCoolingOff() {
  const leavePageIfPeriodEnded = useLeavePageIfPeriodEnded()

  const periodRequest = useRequest(async () => {
    const response = await loadCoolingOffPeriod()
    const { code, msg, data } = response
    leavePageIfPeriodEnded(code, msg)
    if (code !== RESPONSE_CODE.SUCCESS) throw createRejection(response)
    return { endsAt: secondsFromNow(requireData(data?.countDown)), studentId: data?.studentId }
  })

  const { isCanceled, isDialogOpen, cancelDeletion } = useCancellation(leavePageIfPeriodEnded)
  onReturn(() => {
    if (!isCanceled.value) void periodRequest.reload()
  })

  const { secondsLeft } = useCountdown(
    () => (isCanceled.value ? undefined : periodRequest.data.value?.endsAt),
    clearDataAndOpenLogin,
  )
  /** The values by their units, in the order in which the page shows them. */
  const timeLeft = computed(() => {
    const { minutes, seconds } = splitDuration(secondsLeft.value)
    // The period is longer than a day, but the page shows no days.
    const hours = add0(Math.floor(secondsLeft.value / 3600))
    return { 小时: hours, 分: minutes, 秒: seconds }
  })

  return { periodRequest, timeLeft, isDialogOpen, isCanceled, cancelDeletion, clearDataAndOpenLogin }
}

type LeavePageIfPeriodEnded = ReturnType<typeof useLeavePageIfPeriodEnded>

/** Returns a function that leaves the page if the code of a response says that the cooling-off period is over. */
function useLeavePageIfPeriodEnded() {
  const runLater = usePageTimeout()
  return (code: number | undefined, message: string) => {
    if (!isCoolingOffOver(code)) return
    toast(message)
    if (isAccountDeleted(code)) {
      endLogin('deleted')
      runLater(MESSAGE_READING_MS, openLoginPage)
    } else {
      // The deletion was canceled, for example on another phone.
      runLater(MESSAGE_READING_MS, goHome)
    }
  }
}

/** Lets the user cancel the deletion, after they have confirmed it in a dialog. */
function useCancellation(leavePageIfPeriodEnded: LeavePageIfPeriodEnded) {
  const runLater = usePageTimeout()
  const isDialogOpen = ref(false)
  const isCanceled = ref(false)

  const cancelDeletion = useSubmission({
    isIdempotent: true,
    async send(_: void, signal) {
      // With `isRes`, the request resolves with the server's code and message even if the server rejects it.
      const { code, msg } = await withdrawDeletion({}, { signal, isRes: true })
      if (code !== RESPONSE_CODE.SUCCESS) throw createRejection({ code, msg: msg || '撤销失败，请稍后再试' })
    },
    lostResponseCheck: {
      async wasReceived() {
        const { code } = await loadCoolingOffPeriod()
        const isStillPending = code === RESPONSE_CODE.SUCCESS
        if (isStillPending || isAccountDeleted(code)) return false
        return isCoolingOffOver(code) ? true : 'unknown'
      },
    },
    onRejected({ code, msg }) {
      isDialogOpen.value = false
      leavePageIfPeriodEnded(code, msg)
    },
    onSuccess() {
      isDialogOpen.value = false
      isCanceled.value = true
      runLater(CANCELED_NOTICE_MS, openLoginPage)
    },
    verb: '撤销',
  })

  return { isCanceled, isDialogOpen, cancelDeletion }
}

const openLoginPage = () => relaunch(LOGIN_PAGE)

/** Also used if the user leaves during the cooling-off period: the app then keeps nothing of the account either. */
function clearDataAndOpenLogin() {
  endLogin('deleted')
  void openLoginPage()
}
