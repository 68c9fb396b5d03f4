import { watch } from 'vue'
import { foodHomePage, foodHomePageList } from '@/apis/diet'
import { requireData } from '@/apis/http'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { useSelectedDay, usePagedList, useRequest } from '@/composables'
import { numberRows, type Numbered } from '@/utils/lists'
import { toDaySummary, type DaySummary } from './summary'

/** Loads what the user has eaten on the selected day, and the summary that the server has calculated from it. */
export function useDietDay() {
  const day = useSelectedDay()

  const summary = useRequest(async (): Promise<DaySummary> => {
    const response = requireData(await foodHomePage({ flagDate: day.value }))
    // The previous summary of the same day fills gaps in the response.
    return toDaySummary(response, summary.data.value)
  })

  const foods = usePagedList<Numbered<FoodItem>, Day>({
    size: 30,
    getFilter: () => day.value,
    // The id of a food doesn't identify its row, because the user may have eaten it twice.
    getKey: ({ rowNumber }) => rowNumber,
    async load({ page, size, filter: selectedDay }) {
      const rows = await foodHomePageList({ currentPage: page, pageSize: size, flagDate: selectedDay })
      return numberRows(rows, page, size)
    },
  })

  /** Loads the same day again. The old data stays on screen until the new data has arrived. */
  function reload() {
    void summary.reload()
    void foods.reload()
  }

  watch(day, () => {
    // The summary of another day must not fill gaps.
    summary.reset()
    void summary.reload()
    void foods.reload({ clear: true })
  })

  return { day, summary, foods, reload }
}
