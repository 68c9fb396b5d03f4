import { ref, watch, type Ref } from 'vue'
import { debounce } from './debounce'

/** Longer than a finger takes for its second tap, and shorter than anybody reads what is new, in ms. */
export const TAKING_IN = 600

/**
 * True in the first moments after `offered` has changed: a tap then was meant for what stood there before, such as a
 * button that has become another one. The class `resting` keeps taps off the buttons of a bar, which looks as ever.
 *
 *     const takingIn = useTakingIn(() => plan.planButtonState)
 *     <FixedBar :class="{ resting: takingIn }">
 */
export function useTakingIn(offered: () => unknown): Readonly<Ref<boolean>> {
  const takingIn = ref(false)
  const settle = debounce(() => (takingIn.value = false), TAKING_IN)
  function begin() {
    takingIn.value = true
    settle()
  }
  watch(offered, begin, { flush: 'sync' })
  return takingIn
}
