import { computed, ref } from 'vue'
import { RequestError, required, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { cancelCalmPage, withdrawTheApplication } from '@/apis/member'
import { inSeconds, timeParts, useAction, useCountdown, useLater, useRecord } from '@/habits'
import { onReturn, relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goHome } from '@/services/wayOut'
import { LOGIN_PAGE } from '@/store/gate'
import { endSession } from '@/store/session'
import { add0 } from '@/utils/dates'

const NOTHING_PENDING = 20003
const ACCOUNT_GONE = 20004
const TOAST_MS = 1500
const WITHDRAWN_MS = 500

const toLogin = () => relaunch(LOGIN_PAGE)
function leave() {
  endSession('deleted')
  void toLogin()
}

/** The time until the account is deleted, and the way to keep it. */
export function useCoolingOff() {
  const later = useLater()

  /** Leads on where there is no cooling-off any more, and answers whether that is so. */
  function ended({ code, msg }: Envelope): boolean {
    if (code !== NOTHING_PENDING && code !== ACCOUNT_GONE) return false
    toast(msg)
    if (code === ACCOUNT_GONE) endSession('deleted')
    later(TOAST_MS, code === ACCOUNT_GONE ? toLogin : goHome)
    return true
  }

  const period = useRecord(async () => {
    const answer = await cancelCalmPage()
    const { code, msg, data } = answer
    if (ended(answer) || code !== RESPONSE_CODE.SUCCESS) throw new RequestError(msg, { code })
    return { endsAt: inSeconds(required(data?.countDown)), studentId: data?.studentId }
  })

  const withdrawn = ref(false)
  onReturn(() => withdrawn.value || period.reload())
  const { left } = useCountdown(() => (withdrawn.value ? undefined : period.data.value?.endsAt), leave)

  const asking = ref(false)
  const withdraw = useAction(async () => {
    const answer = await withdrawTheApplication()
    asking.value = false
    if (ended(answer)) return
    if (answer.code !== RESPONSE_CODE.SUCCESS) return toast(answer.msg || '撤销失败，请稍后再试')
    withdrawn.value = true
    later(WITHDRAWN_MS, toLogin)
  })

  const figures = computed(() => {
    const { minutes, seconds } = timeParts(left.value)
    return { 小时: add0(Math.floor(left.value / 3600)), 分: minutes, 秒: seconds }
  })
  return { period, figures, asking, withdrawn, withdraw, leave }
}
