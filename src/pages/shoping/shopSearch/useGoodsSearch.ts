import { computed, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getShopSearch } from '@/apis/shop'
import { getSuggestions } from '@/features/shop/popularSearches'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'

/** Searches for goods, and suggests popular searches while the user types. `onSearched` runs after the server has answered a query. */
export function useGoodsSearch(onSearched: (query: string) => void) {
  /** The text in the search box. */
  const text = shallowRef('')
  /** The user has typed the text. It wasn't chosen from a list, so suggestions are shown. */
  const isTyped = shallowRef(false)
  /** The query that `results` belong to. Empty after the text has changed. */
  const query = shallowRef('')

  const results = useRequest(
    async () => {
      const searchKey = query.value
      const { total, goodsMainList } = requireData(await getShopSearch({ searchKey }))
      const goods = (total !== 0 && goodsMainList) || []
      const isCurrentQuery = query.value === searchKey
      if (!goods.length && isCurrentQuery) toast('暂无此类商品')
      onSearched(searchKey)
      return goods
    },
    { immediate: false },
  )

  watch(
    text,
    () => {
      query.value = ''
    },
    { flush: 'sync' },
  )

  async function search(newQuery: string) {
    if (!newQuery) return toast('搜索内容不能为空')
    if (newQuery !== query.value) results.reset()
    text.value = newQuery // This clears `query`, so it has to come first.
    query.value = newQuery
    await results.reload()
  }

  return {
    text,
    isTyped,
    query,
    results,
    search,
    suggestions: computed(() => (isTyped.value && text.value ? getSuggestions(text.value) : [])),
    /** Searches for an entry of the history or of the suggestions. */
    searchEntry(entry: string) {
      isTyped.value = false
      return search(entry)
    },
  }
}
