import { ref, watch, type Ref } from 'vue'
import { debounce } from '@/habits'

/** Shorter than anybody reads a question, longer than a finger takes for its second tap, in ms. */
export const TAKING_IN = 600

/** True in the first moments of whatever `offered` answers: a tap then was meant for what stood there before. */
export function useTakingIn(offered: () => unknown): Readonly<Ref<boolean>> {
  const takingIn = ref(true)
  const settle = debounce(() => (takingIn.value = false), TAKING_IN)
  function begin() {
    takingIn.value = true
    settle()
  }
  watch(offered, begin, { immediate: true, flush: 'sync' })
  return takingIn
}
