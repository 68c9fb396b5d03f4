import { computed, ref } from 'vue'
import { createRejection, requireData, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { cancelCalmPage, withdrawTheApplication } from '@/apis/member'
import { isAccountDeleted, isCoolingOff, isCoolingOffOver } from '@/features/account/coolingOff'
import { secondsFromNow, splitDuration, useCountdown, useSubmission, usePageTimeout, useRequest } from '@/composables'
import { onReturn, relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { endLogin } from '@/services/userSwitch'
import { goHome } from '@/services/leavePage'
import { LOGIN_PAGE } from '@/store/gate'
import { add0 } from '@/utils/dates'

const TOAST_MS = 1500
const LEAVE_DELAY_MS = 500

/** The time until the user's account is deleted. Until then, the user can cancel the deletion. */
export function useCoolingOff() {
  const runLater = usePageTimeout()

  const periodRequest = useRequest(async () => {
    const response = await cancelCalmPage()
    const { code, data } = response
    if (leaveIfOver(response) || code !== RESPONSE_CODE.SUCCESS) throw createRejection(response)
    return { endsAt: secondsFromNow(requireData(data?.countDown)), studentId: data?.studentId }
  })

  /** The user has canceled the deletion. */
  const isCanceled = ref(false)
  onReturn(() => {
    if (!isCanceled.value) void periodRequest.reload()
  })
  const { secondsLeft } = useCountdown(
    () => (isCanceled.value ? undefined : periodRequest.data.value?.endsAt),
    leaveAccount,
  )
  const timeLeft = computed(() => {
    const { minutes, seconds } = splitDuration(secondsLeft.value)
    return { 小时: add0(Math.floor(secondsLeft.value / 3600)), 分: minutes, 秒: seconds }
  })

  const isDialogOpen = ref(false)
  const cancelDeletion = useSubmission({
    isUnique: true,
    async send(_: void, signal) {
      const { code, msg } = await withdrawTheApplication({}, { signal, isRes: true })
      if (code !== RESPONSE_CODE.SUCCESS) throw createRejection({ code, msg: msg || '撤销失败，请稍后再试' })
    },
    receiptCheck: {
      async wasReceived() {
        const isStillCoolingOff = await isCoolingOff()
        return isStillCoolingOff === 'unknown' ? 'unknown' : !isStillCoolingOff
      },
    },
    onRejected({ code = NaN, msg }) {
      isDialogOpen.value = false
      leaveIfOver({ code, msg })
    },
    onSuccess() {
      isDialogOpen.value = false
      isCanceled.value = true
      runLater(LEAVE_DELAY_MS, openLogin)
    },
    verb: '撤销',
  })

  /** Leaves the page if the response says that the cooling-off period is over. Returns whether it says so. */
  function leaveIfOver(response: Pick<Envelope, 'code' | 'msg'>): boolean {
    if (!isCoolingOffOver(response)) return false
    toast(response.msg)
    const isDeleted = isAccountDeleted(response)
    if (isDeleted) endLogin('deleted')
    runLater(TOAST_MS, isDeleted ? openLogin : goHome)
    return true
  }

  return { periodRequest, timeLeft, isDialogOpen, isCanceled, cancelDeletion, leaveAccount }
}

const openLogin = () => relaunch(LOGIN_PAGE)

function leaveAccount() {
  endLogin('deleted')
  void openLogin()
}
