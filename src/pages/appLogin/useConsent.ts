import { ref } from 'vue'
import { onLoad } from '@/navigation'
import { quit } from '@/platform/runtime'
import { awaitsConsent, hasConsent, setConsent } from '@/services/consent'
import { saveMemberCid } from '@/services/launch'
import { goHome } from '@/services/wayOut'

/** The first start asks for consent, and so does the one after a withdrawal; without it the app ends. */
export function useConsent(given: () => void) {
  const asked = ref(false)
  onLoad(async () => {
    asked.value = !(await hasConsent())
  })
  return {
    asked,
    agree() {
      const stillLoggedIn = awaitsConsent()
      void setConsent(true)
      asked.value = false
      given()
      if (!stillLoggedIn) return
      void saveMemberCid()
      void goHome()
    },
    refuse: () => setConsent(false).finally(quit),
  }
}
