import { foodHomePageList } from '@/apis/diet'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { loadAllPages } from '@/utils/allPages'
import { toList } from '@/utils/lists'

const PAGE_SIZE = 30

/** Loads all foods that the user has eaten on a day. */
export function fetchEatenFoods(flagDate: Day): Promise<FoodItem[]> {
  return loadAllPages(
    async (currentPage) => toList(await foodHomePageList({ currentPage, pageSize: PAGE_SIZE, flagDate })),
    { pageSize: PAGE_SIZE },
  )
}
