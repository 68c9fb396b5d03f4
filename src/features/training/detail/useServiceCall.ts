import { introduce } from '@/apis/account'
import { serviceInfo } from '@/config'
import { useRecord } from '@/habits'
import { onShow } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { makeCall } from '@/services/phone'
import { isLoggedIn } from '@/store/session'

/** The two dialogs that offer to call customer service. */
export function useServiceCall() {
  const contact = useRecord(() => introduce(), { now: false })
  onShow(() => isLoggedIn() && contact.reload())
  const { serviceTime } = serviceInfo

  async function offer(title: string, words: (telephone: string) => string) {
    const telephone = contact.data.value?.telephone ?? ''
    if (await showModal({ title, texts: words(telephone), confirmText: '呼叫' }))
      await makeCall(telephone).catch(() => toast('拨打失败'))
  }

  return {
    offerCall: () => offer('联系客服', (telephone) => `${telephone}\n(${serviceTime})`),
    offerSignUpByPhone: () =>
      offer('温馨提示', (telephone) => `请联系客服，咨询报名！\n客服电话：${telephone}\n${serviceTime}`),
  }
}
