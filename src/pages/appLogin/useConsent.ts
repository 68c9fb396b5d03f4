import { ref } from 'vue'
import { onLoad } from '@/navigation'
import { quit } from '@/platform/runtime'
import { hasConsent, setConsent } from '@/services/consent'

/** The first start asks for consent; without it the app ends. */
export function useConsent(given: () => void) {
  const asked = ref(false)
  onLoad(async () => {
    asked.value = !(await hasConsent())
  })
  return {
    asked,
    agree() {
      void setConsent(true)
      asked.value = false
      given()
    },
    refuse: () => setConsent(false).finally(quit),
  }
}
