import { loadServiceContact } from '@/apis/help'
import { serviceInfo } from '@/config'
import { onShow } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { makeCall } from '@/services/phone'
import { isLoggedIn } from '@/store/session'
import { useRequest } from './useRequest'

/** Offers a call to customer service. Each function opens a dialog with the phone number. */
export function useServiceCall() {
  const contact = useRequest(() => loadServiceContact(), { immediate: false }) // The response has the phone number.
  onShow(() => {
    // For a guest, the request would open the login page.
    if (isLoggedIn()) void contact.reload()
  })
  const { serviceTime } = serviceInfo

  async function offerToCall(title: string, getText: (telephone: string) => string) {
    const telephone = contact.data.value?.telephone ?? ''
    const isConfirmed = await showModal({ title, texts: getText(telephone), confirmText: '呼叫' })
    if (isConfirmed) await makeCall(telephone).catch(() => toast('拨打失败'))
  }

  return {
    /** Asks whether to call customer service. For a button such as "客服". */
    offerCall: () => offerToCall('联系客服', (telephone) => `${telephone}\n(${serviceTime})`),
    /** Asks whether to call customer service in order to sign up. For users who can't sign up in the app. */
    offerSignUpByPhone: () =>
      offerToCall('温馨提示', (telephone) => `请联系客服，咨询报名！\n客服电话：${telephone}\n${serviceTime}`),
  }
}
