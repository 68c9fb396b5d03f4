import { computed, ref } from 'vue'
import { getFoodCollect, getFoodDataType, getFoodList } from '@/apis/diet'
import type { Fields } from '@/apis/http'
import { FOOD_LIST_TYPE, type FoodItem } from '@/apis/records/diet'
import { useAction, usePagedList, useRequest } from '@/composables'
import { toList } from '@/utils/lists'

/** The index of the tab with all foods. `Tabs` selects a tab by its `value`, which is the index here. */
const ALL_TAB = 0

/**
 * The list of foods. The user filters it with the tabs or searches for a name. A search always covers all foods, so it
 * selects the first tab.
 */
export function useFoods() {
  const categories = useRequest(async () => toList(await getFoodDataType()))
  const tabs = computed(() => {
    const categoryTabs = toList(categories.data.value).map(({ id, name = '' }) => ({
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
  /** The name by which the list is filtered. */
  const searchedName = ref('')
  /** The text in the search box. The user may not have searched for it yet. */
  const typedText = ref('')

  const list = usePagedList<FoodItem, Fields>({
    size: 30,
    getKey: ({ foodId }) => foodId,
    getFilter: () => ({ ...tabs.value[selectedTab.value].filter, foodName: searchedName.value }),
    load: ({ page, size, filter }) => getFoodList({ ...filter, currentPage: page, pageSize: size }),
  })
  const reloadList = () => list.reload({ clear: true, scrollToTop: true })

  function search(name: string) {
    searchedName.value = name
    selectedTab.value = ALL_TAB
    void reloadList()
  }

  /** Runs when the user taps a tab, even the selected one. `selectedTab` already has its new value. */
  function onTabTap() {
    // A tap on the first tab repeats the search, unless the user has typed another text since. Any other tap ends the
    // search.
    const isSearchUnchanged = typedText.value.trim() === searchedName.value
    const repeatsSearch = selectedTab.value === ALL_TAB && isSearchUnchanged
    if (!repeatsSearch) {
      searchedName.value = ''
      typedText.value = ''
    }
    void reloadList()
  }

  const toggleFavorite = useAction(
    async ({ foodId, collect }: FoodItem) => {
      const newCollect = collect === 1 ? 0 : 1
      // Despite its name, this endpoint adds a favorite (1) or removes it (0).
      await getFoodCollect({ id: foodId, type: newCollect })
      // The list isn't loaded again. So a former favorite stays on the favorites tab, and the user can undo the tap.
      list.updateRow(foodId, { collect: newCollect })
    },
    { getLockKey: ({ foodId }) => foodId },
  )

  return { tabs, selectedTab, typedText, list, search, onTabTap, toggleFavorite }
}
