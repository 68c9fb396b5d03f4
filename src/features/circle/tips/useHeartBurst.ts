import { onScopeDispose, shallowRef } from 'vue'

/** The length of the animation in `HeartBurst`. */
const ANIMATION_MS = 2000

/**
 * Decides when `HeartBurst` is on the page: from a call of `showHearts` until the end of the animation.
 *
 *     <HeartBurst v-if="areHeartsShown" />
 */
export function useHeartBurst() {
  const areHeartsShown = shallowRef(false)
  let endTimer: ReturnType<typeof setTimeout> | undefined

  function showHearts() {
    areHeartsShown.value = true
    clearTimeout(endTimer)
    endTimer = setTimeout(() => {
      areHeartsShown.value = false
    }, ANIMATION_MS)
  }
  onScopeDispose(() => clearTimeout(endTimer))

  return { areHeartsShown, showHearts }
}
