import { computed, ref } from 'vue'
import { RequestError, required, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { cancelCalmPage, withdrawTheApplication } from '@/apis/member'
import { isAccountGone, isCoolingOff, isOver } from '@/features/account/coolingOff'
import { inSeconds, timeParts, useCountdown, useHandIn, useLater, useRecord } from '@/habits'
import { onReturn, relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { leaveAccount } from '@/services/nextMember'
import { goHome } from '@/services/wayOut'
import { LOGIN_PAGE } from '@/store/gate'
import { add0 } from '@/utils/dates'

const TOAST_MS = 1500
const WITHDRAWN_MS = 500

const toLogin = () => relaunch(LOGIN_PAGE)
function leave() {
  leaveAccount('deleted')
  void toLogin()
}

/** The time until the account is deleted, and the way to keep it. */
export function useCoolingOff() {
  const later = useLater()

  /** Leads on where there is no cooling-off any more, and answers whether that is so. */
  function ended(answer: Pick<Envelope, 'code' | 'msg'>): boolean {
    if (!isOver(answer)) return false
    toast(answer.msg)
    if (isAccountGone(answer)) leaveAccount('deleted')
    later(TOAST_MS, isAccountGone(answer) ? toLogin : goHome)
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
  const withdraw = useHandIn({
    single: true,
    async send(_: void, signal) {
      const { code, msg } = await withdrawTheApplication({}, { signal, isRes: true })
      if (code !== RESPONSE_CODE.SUCCESS) throw new RequestError(msg || '撤销失败，请稍后再试', { code })
    },
    async arrived() {
      const still = await isCoolingOff()
      return still === undefined ? undefined : !still
    },
    refused({ code = NaN, msg }) {
      asking.value = false
      ended({ code, msg })
    },
    done() {
      asking.value = false
      withdrawn.value = true
      later(WITHDRAWN_MS, toLogin)
    },
    verb: '撤销',
  })

  const figures = computed(() => {
    const { minutes, seconds } = timeParts(left.value)
    return { 小时: add0(Math.floor(left.value / 3600)), 分: minutes, 秒: seconds }
  })
  return { period, figures, asking, withdrawn, withdraw, leave }
}
