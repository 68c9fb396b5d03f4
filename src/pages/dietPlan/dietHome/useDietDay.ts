import { ref } from 'vue'
import { foodHomePage, foodHomePageList } from '@/apis/activity'
import { required } from '@/apis/http'
import type { FoodItem } from '@/apis/records/diet'
import { dayOf, type Day } from '@/components/calendar/days'
import { usePaged, useRecord } from '@/habits'
import { placed, type Placed } from '@/utils/lists'
import { summaryOf, type DaySummary } from './summary'

/** One day of the diary: what was eaten, and what follows from it. */
export function useDietDay() {
  const day = ref(dayOf())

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

  function reload({ clear = false } = {}) {
    if (clear) summary.forget()
    void summary.reload()
    void foods.reload({ clear })
  }

  return { day, summary, foods, reload }
}
