import { computed, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getShopSearch } from '@/apis/shop'
import { useRequest } from '@/composables'
import { getSuggestions } from '@/features/shop/popularSearches'
import { toast } from '@/platform/feedback'

/**
 * Searches for goods, and suggests popular searches while the user types. `onSearched` runs after each successful
 * search.
 */
export function useGoodsSearch(onSearched: (query: string) => void) {
  /** The text in the search box. */
  const text = shallowRef('')
  /** The user has typed the text, and not chosen it from a list. Only then there are suggestions. */
  const isTyped = shallowRef(false)
  /**
   * What `resultsRequest` searches for. Empty as soon as the user has changed the text, because then no results are
   * shown.
   */
  const query = shallowRef('')

  const resultsRequest = useRequest(
    async () => {
      const searchKey = query.value
      const { total, goodsMainList } = requireData(await getShopSearch({ searchKey }))
      const goods = total === 0 ? [] : (goodsMainList ?? [])
      const isCurrentQuery = query.value === searchKey
      if (!goods.length && isCurrentQuery) toast('暂无此类商品')
      onSearched(searchKey)
      return goods
    },
    { immediate: false },
  )

  const clearQuery = () => {
    query.value = ''
  }
  watch(text, clearQuery, { flush: 'sync' })

  async function search(newQuery: string) {
    if (!newQuery) return toast('搜索内容不能为空')
    if (newQuery !== query.value) resultsRequest.reset()
    text.value = newQuery // This clears `query`, so it has to come first.
    query.value = newQuery
    await resultsRequest.reload()
  }

  return {
    text,
    isTyped,
    query,
    resultsRequest,
    suggestions: computed(() => (isTyped.value && text.value ? getSuggestions(text.value) : [])),
    search,
    /** Searches for a text that the user has chosen from the history or the suggestions. */
    searchForChoice(choice: string) {
      isTyped.value = false
      return search(choice)
    },
  }
}
