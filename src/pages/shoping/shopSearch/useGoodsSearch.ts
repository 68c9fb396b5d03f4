import { computed, shallowRef, watch } from 'vue'
import { required } from '@/apis/http'
import { getShopSearch } from '@/apis/shop'
import { suggestionsFor } from '@/features/shop/lexicon'
import { useRecord } from '@/habits'
import { toast } from '@/platform/feedback'

/** The box, its suggestions and the goods found. `searched` hears each word that the server has answered. */
export function useGoodsSearch(searched: (word: string) => void) {
  const text = shallowRef('')
  /** The text was typed, not taken from a row. */
  const typing = shallowRef(false)
  /** What was searched for, while it still stands in the box. */
  const word = shallowRef('')

  const results = useRecord(
    async () => {
      const searchKey = word.value
      const { total, goodsMainList } = required(await getShopSearch({ searchKey }))
      const goods = (total !== 0 && goodsMainList) || []
      if (!goods.length && word.value === searchKey) toast('暂无此类商品')
      searched(searchKey)
      return goods
    },
    { now: false },
  )

  watch(
    text,
    () => {
      word.value = ''
    },
    { flush: 'sync' },
  )

  async function search(wanted: string) {
    if (!wanted) return toast('搜索内容不能为空')
    if (wanted !== word.value) results.forget()
    text.value = wanted
    word.value = wanted
    await results.reload()
  }

  return {
    text,
    typing,
    word,
    results,
    search,
    suggestions: computed(() => (typing.value && text.value ? suggestionsFor(text.value) : [])),
    /** A row of the history or of the suggestions. */
    take(row: string) {
      typing.value = false
      return search(row)
    },
  }
}
