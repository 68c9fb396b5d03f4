import { shallowRef } from 'vue'
import { useTicker } from '@/habits'
import { onHide, onShow } from '@/navigation'

/** The time, renewed every `ms` while the page is shown and at once when it is shown again. */
export function useClock(ms: number) {
  const now = shallowRef(Date.now())
  const every = useTicker()
  const tick = () => (now.value = Date.now())
  let stop: (() => void) | undefined
  onShow(() => {
    tick()
    stop = every(ms, tick)
  })
  onHide(() => stop?.())
  return now
}
