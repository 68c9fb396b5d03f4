import { onScopeDispose } from 'vue'

/** A post may stand in several lists at once, on pages that lie below the one where it was deleted or shielded. */

type Listener = (postId: number) => void
const listeners = new Set<Listener>()

export function announceGone(postId: number) {
  for (const heard of listeners) heard(postId)
}

export function onPostGone(heard: Listener) {
  listeners.add(heard)
  onScopeDispose(() => listeners.delete(heard))
}
