import { ref, watch } from 'vue'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** What a member writes about `subject` stays on the phone until it is sent, whatever happens to the page. */
export function useDraft(subject: string) {
  const key = `writing:${userId() ?? ''}:${subject}`
  const text = ref(storage.get<string>(key) ?? '')
  const unwatch = watch(
    text,
    (now) => {
      now.trim() ? storage.setDraft(key, now) : storage.remove(key)
    },
    { flush: 'sync' },
  )
  return {
    text,
    /** The server has it. */
    done() {
      unwatch()
      storage.remove(key)
    },
  }
}
