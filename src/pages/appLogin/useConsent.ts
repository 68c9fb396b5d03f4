import { ref } from 'vue'
import { onLoad } from '@/navigation'
import { quit } from '@/platform/quit'
import { hasWithdrawnConsent, hasConsent, saveConsent } from '@/services/consent'
import { goHome } from '@/services/leavePage'
import { saveMemberCid } from '@/services/pushId'

/**
 * Asks for the user's consent to the privacy terms, at the first start and again after they have withdrawn it. Without
 * consent, the app closes.
 */
export function useConsent(onAgree: () => void) {
  const isPopupOpen = ref(false)
  onLoad(async () => {
    isPopupOpen.value = !(await hasConsent())
  })

  function agree() {
    const isStillLoggedIn = hasWithdrawnConsent()
    void saveConsent(true)
    isPopupOpen.value = false
    onAgree()
    if (isStillLoggedIn) {
      void saveMemberCid()
      void goHome()
    }
  }

  const refuse = () => saveConsent(false).finally(quit)

  return { isPopupOpen, agree, refuse }
}
