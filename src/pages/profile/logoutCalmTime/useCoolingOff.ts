import { computed, ref } from 'vue'
import { cancelCalmPage, withdrawTheApplication } from '@/apis/account'
import { createRejection, requireData, RESPONSE_CODE } from '@/apis/http'
import { secondsFromNow, splitDuration, useCountdown, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { isAccountDeleted, isCoolingOff, isCoolingOffOver } from '@/features/account/coolingOff'
import { onReturn, relaunch } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { endLogin } from '@/services/userSwitch'
import { LOGIN_PAGE } from '@/store/loginPage'
import { add0 } from '@/utils/dates'

const LEAVE_DELAY_MS = 500

/** The time until the user's account is deleted. Until then, the user can cancel the deletion. */
export function useCoolingOff() {
  const leavePageIfOver = useLeavePageIfOver()

  const periodRequest = useRequest(async () => {
    const response = await cancelCalmPage()
    const { code, msg, data } = response
    leavePageIfOver(code, msg)
    if (code !== RESPONSE_CODE.SUCCESS) throw createRejection(response)
    return { endsAt: secondsFromNow(requireData(data?.countDown)), studentId: data?.studentId }
  })

  const { isCanceled, isDialogOpen, cancelDeletion } = useCancellation(leavePageIfOver)
  onReturn(() => {
    if (!isCanceled.value) void periodRequest.reload()
  })

  const { secondsLeft } = useCountdown(
    () => (isCanceled.value ? undefined : periodRequest.data.value?.endsAt),
    leaveAccount,
  )
  /** The values by their units. */
  const timeLeft = computed(() => {
    const { minutes, seconds } = splitDuration(secondsLeft.value)
    return { 小时: add0(Math.floor(secondsLeft.value / 3600)), 分: minutes, 秒: seconds }
  })

  return { periodRequest, timeLeft, isDialogOpen, isCanceled, cancelDeletion, leaveAccount }
}

type LeavePageIfOver = ReturnType<typeof useLeavePageIfOver>

/** Returns a function that leaves the page if the code of a response says that the cooling-off period is over. */
function useLeavePageIfOver() {
  const runLater = usePageTimeout()
  return (code: number | undefined, message: string) => {
    if (!isCoolingOffOver(code)) return
    toast(message)
    if (isAccountDeleted(code)) {
      endLogin('deleted')
      runLater(MESSAGE_READING_MS, openLoginPage)
    } else {
      runLater(MESSAGE_READING_MS, goHome)
    }
  }
}

/** Lets the user cancel the deletion, after they have confirmed it in a dialog. */
function useCancellation(leavePageIfOver: LeavePageIfOver) {
  const runLater = usePageTimeout()
  const isDialogOpen = ref(false)
  const isCanceled = ref(false)

  const cancelDeletion = useSubmission({
    isIdempotent: true,
    async send(_: void, signal) {
      // With `isRes`, the request resolves with the server's code and message even if the server rejects it.
      const { code, msg } = await withdrawTheApplication({}, { signal, isRes: true })
      if (code !== RESPONSE_CODE.SUCCESS) throw createRejection({ code, msg: msg || '撤销失败，请稍后再试' })
    },
    lostResponseCheck: {
      async wasReceived() {
        const isStillCoolingOff = await isCoolingOff()
        return isStillCoolingOff === 'unknown' ? 'unknown' : !isStillCoolingOff
      },
    },
    onRejected({ code, msg }) {
      isDialogOpen.value = false
      leavePageIfOver(code, msg)
    },
    onSuccess() {
      isDialogOpen.value = false
      isCanceled.value = true
      runLater(LEAVE_DELAY_MS, openLoginPage)
    },
    verb: '撤销',
  })

  return { isCanceled, isDialogOpen, cancelDeletion }
}

const openLoginPage = () => relaunch(LOGIN_PAGE)

function leaveAccount() {
  endLogin('deleted')
  void openLoginPage()
}
