import { onScopeDispose, shallowRef } from 'vue'

/** The length of the animation in `HeartBurst`. */
const ANIMATION_MS = 2000

/** Says whether `HeartBurst` has to be on the page. `showHearts` starts the animation, which ends by itself. */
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
