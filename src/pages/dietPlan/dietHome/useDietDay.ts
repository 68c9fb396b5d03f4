import { watch } from 'vue'
import { foodHomePage, foodHomePageList } from '@/apis/activity'
import { required } from '@/apis/http'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { useDay, usePaged, useRecord } from '@/habits'
import { placed, type Placed } from '@/utils/lists'
import { summaryOf, type DaySummary } from './summary'

/** One day of the diary: what was eaten, and what follows from it. */
export function useDietDay() {
  const day = useDay()

  const summary = useRecord(async (): Promise<DaySummary> => {
    const answer = required(await foodHomePage({ flagDate: day.value }))
    return summaryOf(answer, summary.data.value)
  })

  // The same food may have been eaten twice, so its id is no key.
  const foods = usePaged<Placed<FoodItem>, Day>({
    size: 30,
    filter: () => day.value,
    key: ({ place }) => place,
    load: async ({ page, size, filter: flagDate }) =>
      placed((await foodHomePageList({ currentPage: page, pageSize: size, flagDate })) ?? [], page, size),
  })

  function reload() {
    void summary.reload()
    void foods.reload()
  }
  watch(day, () => {
    summary.forget()
    void summary.reload()
    void foods.reload({ clear: true }) // they don't belong under the new date
  })

  return { day, summary, foods, reload }
}
