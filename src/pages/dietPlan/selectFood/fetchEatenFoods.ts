import { foodHomePageList } from '@/apis/activity'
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
    if (isRepeatedPage(page, foods.slice(-PAGE_SIZE))) return foods
    foods.push(...page)
    if (page.length < PAGE_SIZE) return foods
  }
}
