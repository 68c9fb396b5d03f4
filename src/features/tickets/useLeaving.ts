import { shallowRef } from 'vue'
import { isRefusal } from '@/apis/http'
import { useLater } from '@/habits'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'

/** A sign-up that can't go on says why and gives way; until then it takes no second order. */
export function useLeaving() {
  const later = useLater()
  const leaving = shallowRef(false)

  function leave(words = '', go: () => unknown = goOn): false {
    toast(words)
    leaving.value = true
    later(1500, go)
    return false
  }

  /** Only a refusal by the server ends the page; the failure goes on to whoever tells it. */
  const ifRefused = (go?: () => unknown) => (failure: unknown) => {
    if (isRefusal(failure)) leave('', go)
    throw failure
  }

  return { leaving, leave, ifRefused }
}
