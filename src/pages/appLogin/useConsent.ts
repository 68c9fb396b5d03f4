import { ref } from 'vue'
import { onLoad } from '@/navigation'
import { quit } from '@/platform/quit'
import { hasWithdrawnConsent, hasConsent, saveConsent } from '@/services/consent'
import { goHome } from '@/services/leavePage'
import { saveMemberCid } from '@/services/pushId'

/**
 * Asks for the user's consent to the privacy policy when the app starts for the first time, and after the user has
 * withdrawn the consent. If the user refuses, the app closes.
 */
export function useConsent(onAgree: () => void) {
  const isPopupOpen = ref(false)
  onLoad(async () => {
    isPopupOpen.value = !(await hasConsent())
  })

  function agree() {
    // Users who withdraw their consent stay logged in.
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
