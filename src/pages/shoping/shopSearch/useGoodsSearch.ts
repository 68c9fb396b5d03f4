import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { getShopSearch } from '@/apis/shop'
import { useRequest } from '@/composables'
import { getSuggestions } from '@/features/shop/popularSearches'
import { toast } from '@/platform/feedback'

/**
 * Searches for products, and suggests popular searches while the user types. `onSearched` runs after each successful
 * search.
 */
export function useGoodsSearch(onSearched: (query: string) => void) {
  const currentText = shallowRef('')
  /**
   * The query for which the page shows results. Empty as soon as the user has changed the text, because then no results
   * are shown.
   */
  const submittedQuery = shallowRef('')
  /** The text in the search box. */
  const text = computed({
    get: () => currentText.value,
    set(newText) {
      if (newText === currentText.value) return
      currentText.value = newText
      submittedQuery.value = ''
    },
  })
  /** The user has typed the text, and not chosen it from a list. Only then there are suggestions. */
  const isTyped = shallowRef(false)

  const resultsRequest = useRequest(
    async () => {
      const requestedQuery = submittedQuery.value
      const { total, goodsMainList } = requireData(await getShopSearch({ searchKey: requestedQuery }))
      const goods = total === 0 ? [] : (goodsMainList ?? [])
      const isCurrentQuery = submittedQuery.value === requestedQuery
      if (!goods.length && isCurrentQuery) toast('暂无此类商品')
      onSearched(requestedQuery)
      return goods
    },
    { immediate: false },
  )

  async function search(query: string) {
    if (!query) return toast('搜索内容不能为空')
    if (query !== submittedQuery.value) resultsRequest.reset()
    currentText.value = query
    submittedQuery.value = query
    await resultsRequest.reload()
  }

  /** Searches for a text that the user has chosen from the history or the suggestions. */
  function searchFromList(query: string) {
    isTyped.value = false
    return search(query)
  }

  // After a search, the suggestions for the typed text stay above the results.
  const suggestions = computed(() => (isTyped.value && text.value ? getSuggestions(text.value) : []))

  return { text, isTyped, submittedQuery, resultsRequest, suggestions, search, searchFromList }
}
