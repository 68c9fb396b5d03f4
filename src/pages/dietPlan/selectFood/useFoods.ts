import { computed, ref } from 'vue'
import { getFoodCollect, getFoodDataType, getFoodList } from '@/apis/diet'
import type { Fields } from '@/apis/http'
import { FOOD_LIST_TYPE, type FoodItem } from '@/apis/records/diet'
import { useAction, usePagedList, useRequest } from '@/composables'
import { toList } from '@/utils/lists'

/** The index of the tab with all foods. */
const ALL_TAB = 0

/**
 * The list of foods. The user filters it with the tabs or searches for a name. A search always covers all foods, so it
 * selects the first tab.
 */
export function useFoods() {
  const categories = useRequest(async () => toList(await getFoodDataType()))
  const tabs = computed(() => {
    const categoryTabs = (categories.data.value ?? []).map(({ id, name = '' }) => ({
      label: name,
      filter: { type: FOOD_LIST_TYPE.CATEGORY, typeId: id },
    }))
    const allTabs = [
      { label: '全部', filter: { type: FOOD_LIST_TYPE.ALL } },
      { label: '收藏', filter: { type: FOOD_LIST_TYPE.FAVORITES } },
      ...categoryTabs,
    ]
    return allTabs.map((tab, index) => ({ ...tab, value: index }))
  })
  const selectedTab = ref(ALL_TAB)
  /** The name by which the list is filtered. The search box sets it before it calls `search`. */
  const query = ref('')
  /** The text in the search box. The user may not have searched for it yet. */
  const typedQuery = ref('')

  const list = usePagedList<FoodItem, Fields>({
    size: 30,
    getKey: ({ foodId }) => foodId,
    getFilter: () => ({ ...tabs.value[selectedTab.value].filter, foodName: query.value }),
    load: ({ page, size, filter }) => getFoodList({ ...filter, currentPage: page, pageSize: size }),
  })
  const reloadList = () => list.reload({ clear: true, scrollToTop: true })

  function search() {
    selectedTab.value = ALL_TAB
    void reloadList()
  }

  /** Runs when the user taps a tab, even the selected one. `selectedTab` already has its new value. */
  function onTabTap() {
    // A tap on the first tab repeats the current search. Any other tap ends the search.
    const hasUnsearchedText = typedQuery.value.trim() !== query.value
    const repeatsSearch = selectedTab.value === ALL_TAB && !hasUnsearchedText
    if (!repeatsSearch) {
      query.value = ''
      typedQuery.value = ''
    }
    void reloadList()
  }

  // On the favorites tab, a food that is no longer a favorite stays until the next reload, so that the user can undo
  // the tap.
  const toggleFavorite = useAction(
    async ({ foodId, collect }: FoodItem) => {
      const isFavorite = collect === 1
      const newCollect = isFavorite ? 0 : 1
      // Despite its name, this endpoint adds or removes a favorite.
      await getFoodCollect({ id: foodId, type: newCollect })
      list.updateRow(foodId, { collect: newCollect })
    },
    { getLockKey: ({ foodId }) => foodId },
  )

  return { tabs, selectedTab, query, typedQuery, list, search, onTabTap, toggleFavorite }
}
