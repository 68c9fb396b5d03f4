import { computed, ref } from 'vue'
import { loadCoolingOffPeriod, withdrawDeletion } from '@/apis/account'
import { createRejection, requireData, RESPONSE_CODE } from '@/apis/http'
import { DELETION_ERROR } from '@/apis/records/account'
import { secondsFromNow, splitDuration, useCountdown, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { onReturn, relaunch } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { endLogin } from '@/services/userSwitch'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { padToTwoDigits } from '@/utils/dates'

/** For how long the page says that the deletion is canceled, before the login page opens. */
const CANCELED_NOTICE_MS = 500

/** Counts down to the deletion of the user's account. Until then, the user can cancel the deletion. */
export function useCoolingOff() {
  const leavePageIfPeriodEnded = useLeavePageIfPeriodEnded()

  const periodRequest = useRequest(async () => {
    const response = await loadCoolingOffPeriod()
    const { code, msg, data } = response
    leavePageIfPeriodEnded(code, msg)
    if (code !== RESPONSE_CODE.SUCCESS) throw createRejection(response) // The page shows this error until it closes.
    return { endsAt: secondsFromNow(requireData(data?.countDown)), studentId: data?.studentId }
  })

  const { isCanceled, isDialogOpen, cancelDeletion } = useCancellation(leavePageIfPeriodEnded)
  onReturn(() => {
    if (!isCanceled.value) void periodRequest.reload()
  })

  // At the end of the countdown, the server deletes the account.
  const { secondsLeft } = useCountdown(
    () => (isCanceled.value ? undefined : periodRequest.data.value?.endsAt),
    clearDataAndOpenLogin,
  )
  const timeLeft = computed(() => {
    const { minutes, seconds } = splitDuration(secondsLeft.value)
    const hours = padToTwoDigits(Math.floor(secondsLeft.value / 3600)) // Can be more than 24, because the page shows no days.
    return [
      { value: hours, unit: '小时' },
      { value: minutes, unit: '分' },
      { value: seconds, unit: '秒' },
    ]
  })

  return { periodRequest, timeLeft, isDialogOpen, isCanceled, cancelDeletion, clearDataAndOpenLogin }
}

type LeavePageIfPeriodEnded = ReturnType<typeof useLeavePageIfPeriodEnded>

/** Returns a function that leaves the page if the code of a response says that the cooling-off period is over. */
function useLeavePageIfPeriodEnded() {
  const runLater = usePageTimeout()
  return (code: number | undefined, message: string) => {
    if (code === DELETION_ERROR.ACCOUNT_DELETED) {
      toast(message)
      endLogin('deleted')
      runLater(MESSAGE_READING_MS, openLoginPage)
    }
    // The user has canceled the deletion, for example on another phone.
    if (code === DELETION_ERROR.NOT_PENDING) {
      toast(message)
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
    verb: '撤销',
    isSafeToResend: true,
    async send(_: void, signal) {
      const { code, msg } = await withdrawDeletion({}, { signal })
      if (code !== RESPONSE_CODE.SUCCESS) throw createRejection({ code, msg: msg || '撤销失败，请稍后再试' })
    },
    lostResponseCheck: {
      async wasReceived() {
        const { code } = await loadCoolingOffPeriod()
        if (code === DELETION_ERROR.NOT_PENDING) return true
        const isStillPending = code === RESPONSE_CODE.SUCCESS
        if (isStillPending || code === DELETION_ERROR.ACCOUNT_DELETED) return false
        return 'unknown'
      },
    },
    onRejected({ code, msg }) {
      isDialogOpen.value = false
      leavePageIfPeriodEnded(code, msg)
    },
    onSuccess() {
      isDialogOpen.value = false
      isCanceled.value = true
      runLater(CANCELED_NOTICE_MS, openLoginPage) // Unlike after a deletion, the login stays valid.
    },
  })

  return { isCanceled, isDialogOpen, cancelDeletion }
}

const openLoginPage = () => relaunch(LOGIN_PAGE)

/** Runs when the account is deleted, or when the user returns to the login page before that. */
function clearDataAndOpenLogin() {
  endLogin('deleted')
  void openLoginPage()
}
