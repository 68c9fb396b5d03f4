import { watch } from 'vue'
import { onShow, topPage, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { payments } from './pending'

type Mark = 'trendPaySuccess' | 'mutualPaySuccess' | 'practicalClassPaySuccess'

/** For a page that shows what a payment brought (a heart, a group's code): once, on its next show or when the payment ends under its eyes. */
export function useBought(mark: Mark, run: () => unknown) {
  const page = usePage()
  const look = () => {
    if (topPage.value !== page || storage.get(mark) !== 1) return
    storage.remove(mark)
    run()
  }
  onShow(look)
  watch(() => payments.settled, look)
}
