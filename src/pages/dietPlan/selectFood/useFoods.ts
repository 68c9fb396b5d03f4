import { computed, ref } from 'vue'
import { getFoodCollect, getFoodDataType, getFoodList } from '@/apis/activity'
import type { Fields } from '@/apis/http'
import { FOOD_LIST, type FoodItem } from '@/apis/records/diet'
import { useAction, usePaged, useRecord } from '@/habits'

const ALL = 0

/** The catalogue, by tab or by name. A name is searched among all foods only. */
export function useFoods() {
  const categories = useRecord(async () => Array.from((await getFoodDataType()) ?? []))
  const tabs = computed(() =>
    [
      { label: '全部', fields: { type: FOOD_LIST.ALL } },
      { label: '收藏', fields: { type: FOOD_LIST.FAVOURITES } },
      ...(categories.data.value ?? []).map(({ id, name = '' }) => ({
        label: name,
        fields: { type: FOOD_LIST.CATEGORY, typeId: id },
      })),
    ].map((tab, value) => ({ ...tab, value })),
  )
  const tab = ref(ALL)
  /** The word that was searched for, and what stands in the box. */
  const word = ref('')
  const typed = ref('')

  const list = usePaged<FoodItem, Fields>({
    size: 30,
    key: ({ foodId }) => foodId,
    filter: () => ({ ...tabs.value[tab.value].fields, foodName: word.value }),
    load: ({ page, size, filter }) => getFoodList({ ...filter, currentPage: page, pageSize: size }),
  })
  const restart = () => list.reload({ clear: true, toTop: true })

  function search() {
    tab.value = ALL
    void restart()
  }
  function showTab() {
    // A word that no longer stands in the box would filter the list unseen.
    if (tab.value !== ALL || typed.value.trim() !== word.value) word.value = typed.value = ''
    void restart()
  }

  // The row stays among the favourites until the list starts again, so a slip can be undone.
  const toggleFavourite = useAction(
    async ({ foodId, collect }: FoodItem) => {
      const wanted = collect === 1 ? 0 : 1
      await getFoodCollect({ id: foodId, type: wanted })
      list.update(foodId, { collect: wanted })
    },
    { row: ({ foodId }) => foodId },
  )

  return { tabs, tab, word, typed, list, search, showTab, toggleFavourite }
}
