import { ref, watch, type Ref } from 'vue'
import { debounce } from './debounce'

/** Longer than the time between the taps of a double tap, and shorter than a user needs to read a new label. */
export const JUST_CHANGED_MS = 600

/**
 * Returns a ref that is true for a moment after the value of `getValue` has changed. If a button gets another label, a
 * tap in that moment was probably meant for the old label, so ignore it. On a `FixedBar`, the class `resting` does
 * that:
 *
 *     const isButtonNew = useJustChanged(() => plan.planButtonState)
 *     <FixedBar :class="{ resting: isButtonNew }">
 */
export function useJustChanged(getValue: () => unknown): Readonly<Ref<boolean>> {
  const hasJustChanged = ref(false)
  const resetLater = debounce(() => {
    hasJustChanged.value = false
  }, JUST_CHANGED_MS)
  watch(
    getValue,
    () => {
      hasJustChanged.value = true
      resetLater()
    },
    // Synchronous, so that the button ignores taps as soon as it has its new label.
    { flush: 'sync' },
  )
  return hasJustChanged
}
