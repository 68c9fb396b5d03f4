import { computed, ref } from 'vue'
import { getFoodCollect, getFoodDataType, getFoodList } from '@/apis/activity'
import type { Fields } from '@/apis/http'
import { FOOD_LIST, type FoodItem } from '@/apis/records/diet'
import { useAction, usePagedList, useRequest } from '@/composables'

/** The index of the tab with all foods. */
const ALL_TAB = 0

/** The catalogue of foods, by tab or by name. A search always covers all foods, so it selects the first tab. */
export function useFoods() {
  const categories = useRequest(async () => Array.from((await getFoodDataType()) ?? []))
  const tabs = computed(() => {
    const categoryTabs = (categories.data.value ?? []).map(({ id, name = '' }) => ({
      label: name,
      fields: { type: FOOD_LIST.CATEGORY, typeId: id },
    }))
    const allTabs = [
      { label: '全部', fields: { type: FOOD_LIST.ALL } },
      { label: '收藏', fields: { type: FOOD_LIST.FAVOURITES } },
      ...categoryTabs,
    ]
    return allTabs.map((tab, index) => ({ ...tab, value: index }))
  })
  const selectedTab = ref(ALL_TAB)
  /** The name that was searched for. */
  const query = ref('')
  /** What the search box contains now. */
  const typedQuery = ref('')

  const list = usePagedList<FoodItem, Fields>({
    size: 30,
    key: ({ foodId }) => foodId,
    filter: () => ({ ...tabs.value[selectedTab.value].fields, foodName: query.value }),
    load: ({ page, size, filter }) => getFoodList({ ...filter, currentPage: page, pageSize: size }),
  })
  const reloadList = () => list.reload({ clear: true, scrollToTop: true })

  function search() {
    selectedTab.value = ALL_TAB
    void reloadList()
  }

  /** Runs when the user taps a tab, also the selected one. */
  function showTab() {
    // Otherwise a query that the search box no longer contains would still filter the list.
    const isQueryOutdated = typedQuery.value.trim() !== query.value
    if (selectedTab.value !== ALL_TAB || isQueryOutdated) {
      query.value = ''
      typedQuery.value = ''
    }
    void reloadList()
  }

  // A food that is no longer a favourite stays in that list until it is reloaded, so the user can undo the tap.
  const toggleFavourite = useAction(
    async ({ foodId, collect }: FoodItem) => {
      const newCollect = collect === 1 ? 0 : 1
      await getFoodCollect({ id: foodId, type: newCollect })
      list.updateRow(foodId, { collect: newCollect })
    },
    { lockKey: ({ foodId }) => foodId },
  )

  return { tabs, selectedTab, query, typedQuery, list, search, showTab, toggleFavourite }
}
