import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { getShopSearch } from '@/apis/shop'
import { useRequest } from '@/composables'
import { getSuggestions } from '@/features/shop/popularSearches'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

/**
 * Searches for products, and suggests popular searches while the user types. `onSearched` runs after each successful
 * search.
 */
export function useGoodsSearch(onSearched: (query: string) => void) {
  const currentText = shallowRef('')
  /** Whether the user has typed the text, and not chosen it from a list. Only then are there suggestions. */
  const isTyped = shallowRef(false)
  /** The query for which the page shows results. Empty if it shows none. */
  const submittedQuery = shallowRef('')
  /** The text in the search box, which sets this when the user types. */
  const text = computed({
    get: () => currentText.value,
    set(newText) {
      if (newText === currentText.value) return
      currentText.value = newText
      isTyped.value = true
      submittedQuery.value = '' // The results belong to the old text.
    },
  })

  const resultsRequest = useRequest(
    async () => {
      const requestedQuery = submittedQuery.value
      const { total, goodsMainList } = requireData(await getShopSearch({ searchKey: requestedQuery }))
      // If nothing matches the query, the total is 0, whatever the list contains.
      const goods = total === 0 ? [] : toList(goodsMainList)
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

  /**
   * The suggestions for the typed text. They stay above the results after a search, so that the user can still choose
   * one.
   */
  const suggestions = computed(() => (isTyped.value && text.value ? getSuggestions(text.value) : []))

  return { text, submittedQuery, resultsRequest, suggestions, search, searchFromList }
}
