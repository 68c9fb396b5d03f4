import { computed, ref } from 'vue'
import { getFoodCollect, getFoodDataType, getFoodList } from '@/apis/diet'
import type { Fields } from '@/apis/http'
import { FOOD_LIST_TYPE, type FoodItem } from '@/apis/records/diet'
import { useAction, usePagedList, useRequest } from '@/composables'

/** The index of the tab with all foods. */
const ALL_TAB = 0

/**
 * The list of foods. The user filters it with the tabs or searches for a name. A search always covers all foods, so it
 * selects the first tab.
 */
export function useFoods() {
  const categories = useRequest(async () => Array.from((await getFoodDataType()) ?? []))
  const tabs = computed(() => {
    const categoryTabs = (categories.data.value ?? []).map(({ id, name = '' }) => ({
      label: name,
      fields: { type: FOOD_LIST_TYPE.CATEGORY, typeId: id },
    }))
    const tabsWithFilter = [
      { label: '全部', fields: { type: FOOD_LIST_TYPE.ALL } },
      { label: '收藏', fields: { type: FOOD_LIST_TYPE.FAVORITES } },
      ...categoryTabs,
    ]
    return tabsWithFilter.map((tab, index) => ({ ...tab, value: index }))
  })
  const selectedTab = ref(ALL_TAB)
  /** The name by which the list is filtered. */
  const query = ref('')
  /** What the search box contains now. */
  const typedQuery = ref('')

  const list = usePagedList<FoodItem, Fields>({
    size: 30,
    getKey: ({ foodId }) => foodId,
    getFilter: () => ({ ...tabs.value[selectedTab.value].fields, foodName: query.value }),
    load: ({ page, size, filter }) => getFoodList({ ...filter, currentPage: page, pageSize: size }),
  })
  const reloadList = () => list.reload({ clear: true, scrollToTop: true })

  function search() {
    selectedTab.value = ALL_TAB
    void reloadList()
  }

  /** Runs when the user taps a tab, also the selected one. */
  function showTab() {
    // The user may have changed the text in the search box without starting a search.
    const isQueryOutdated = typedQuery.value.trim() !== query.value
    if (selectedTab.value !== ALL_TAB || isQueryOutdated) {
      query.value = ''
      typedQuery.value = ''
    }
    void reloadList()
  }

  // A food that is no longer a favorite stays in that list until it is reloaded, so the user can undo the tap.
  const toggleFavorite = useAction(
    async ({ foodId, collect }: FoodItem) => {
      const isFavorite = collect === 1
      const newCollect = isFavorite ? 0 : 1
      await getFoodCollect({ id: foodId, type: newCollect })
      list.updateRow(foodId, { collect: newCollect })
    },
    { getLockKey: ({ foodId }) => foodId },
  )

  return { tabs, selectedTab, query, typedQuery, list, search, showTab, toggleFavorite }
}
