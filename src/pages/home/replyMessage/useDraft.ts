import { ref, watch } from 'vue'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** What a member writes about `subject` stays on the phone until it is sent, whatever happens to the page. */
export function useDraft(subject: string) {
  const key = `writing:${userId() ?? ''}:${subject}`
  const text = ref(storage.get<string>(key) ?? '')
  /** The phone had no room for it: it lasts only as long as the app runs. */
  const unkept = ref(false)
  function forget() {
    storage.remove(key)
    unkept.value = false
  }
  const unwatch = watch(
    text,
    (now) => {
      if (now.trim()) unkept.value = !storage.setDraft(key, now)
      else forget()
    },
    { flush: 'sync' },
  )
  return {
    text,
    unkept,
    /** The server has it. */
    done() {
      unwatch()
      forget()
    },
  }
}
