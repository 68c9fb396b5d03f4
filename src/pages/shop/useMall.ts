import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import type { GoodsCard, ShoppingMallPage } from '@/apis/records/shop'
import { getShopInfo } from '@/apis/shop'
import { refreshPopularSearches } from '@/features/shop/popularSearches'
import { PAGE_SIZE } from '@/features/shop/lists'
import { usePagedList } from '@/composables'
import { onShow } from '@/navigation'

/**
 * The goods on the shop's home page, two per row. `mall` is the latest response: it also contains the banners, the user's beans
 * and the number of goods in the cart. Everything is loaded again whenever the page is shown.
 */
export function useMall() {
  const mall = shallowRef<ShoppingMallPage>()
  const list = usePagedList<GoodsCard[]>({
    immediate: false,
    size: PAGE_SIZE,
    key: ([first]) => first.goodsId,
    async load({ page, size, isLatest }) {
      const response = requireData(await getShopInfo({ currentPage: page, pageSize: size }))
      if (isLatest()) mall.value = response
      return { rows: toPairs(response.goodsMainList ?? []), total: response.total ?? 0 }
    },
  })
  onShow(() => Promise.all([list.reload(), refreshPopularSearches()]))
  return { mall, list }
}

function toPairs(goods: GoodsCard[]): GoodsCard[][] {
  const pairs = []
  for (let index = 0; index < goods.length; index += 2) pairs.push(goods.slice(index, index + 2))
  return pairs
}
