import { computed } from 'vue'
import { useCountdown, usePageInterval, type RequestState } from '@/composables'
import { usePage } from '@/navigation'
import { padToTwoDigits } from '@/utils/dates'
import type { LoadedOrder } from './loadOrder'

/** How often the order is loaded while the server hasn't closed it yet. */
const REFRESH_INTERVAL_MS = 5000

/**
 * Shows how much time is left to pay for an order. When the time is up, the order is loaded again until the server has
 * closed it, which may take a while. `refreshNow` loads it the first time, with a loading overlay.
 */
export function useTimeToPay(orderRequest: RequestState<LoadedOrder>, refreshNow: () => unknown) {
  const page = usePage()
  const startInterval = usePageInterval()
  const countdown = useCountdown(
    () => orderRequest.data.value?.expiresAt,
    () => {
      // If there was no time left when the order was loaded, the server is just closing it, and the interval is enough.
      const hadTimeLeft = Boolean(orderRequest.data.value?.secondsToPay)
      if (hadTimeLeft) void refreshNow()
    },
  )
  startInterval(REFRESH_INTERVAL_MS, () => {
    const isWaitingForServer = countdown.isOver.value && !orderRequest.isFetching.value
    if (isWaitingForServer && page.view.isVisible) void orderRequest.reload()
  })

  /** Empty if the order can't be paid for any more. */
  return computed(() => {
    if (!orderRequest.data.value?.expiresAt) return ''
    const secondsLeft = countdown.secondsLeft.value
    return `${padToTwoDigits(Math.floor(secondsLeft / 60))}分${padToTwoDigits(secondsLeft % 60)}秒后自动关闭`
  })
}
