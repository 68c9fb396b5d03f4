import { foodHomePageList } from '@/apis/diet'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { isRepeatedPage, toList } from '@/utils/lists'

const PAGE_SIZE = 30

/** Loads all foods that the user has eaten on a day. */
export async function fetchEatenFoods(flagDate: Day): Promise<FoodItem[]> {
  const foods: FoodItem[] = []
  for (let currentPage = 1; ; currentPage++) {
    const response = await foodHomePageList({ currentPage, pageSize: PAGE_SIZE, flagDate })
    const page = toList(response)
    const previousPage = foods.slice(-PAGE_SIZE)
    // After the last page, the server may send the same page again instead of an empty one.
    if (isRepeatedPage(page, previousPage)) return foods
    foods.push(...page)
    if (page.length < PAGE_SIZE) return foods
  }
}
