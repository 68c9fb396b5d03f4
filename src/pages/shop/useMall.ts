import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import type { GoodsCard, ShoppingMallPage } from '@/apis/records/shop'
import { getShopInfo } from '@/apis/shop'
import { refreshPopularSearches } from '@/features/shop/popularSearches'
import { PAGE_SIZE } from '@/features/shop/lists'
import { usePagedList } from '@/composables'
import { onShow } from '@/navigation'
import { toList } from '@/utils/lists'

/**
 * Loads the shop's home page, whenever it is shown. `list` contains the goods, two per row. `mall` is the latest
 * response, which also contains the banners, the user's beans and the number of rows in the cart.
 */
export function useMall() {
  const mall = shallowRef<ShoppingMallPage>()
  const list = usePagedList<GoodsCard[]>({
    immediate: false,
    size: PAGE_SIZE,
    getKey: ([first]) => first.goodsId,
    async load({ page, size, isLatest }) {
      const response = requireData(await getShopInfo({ currentPage: page, pageSize: size }))
      if (isLatest()) mall.value = response
      return { rows: groupInPairs(toList(response.goodsMainList)), total: response.total ?? 0 }
    },
  })
  onShow(() => Promise.all([list.reload(), refreshPopularSearches()]))
  return { mall, list }
}

function groupInPairs(goods: GoodsCard[]): GoodsCard[][] {
  const pairs = []
  for (let index = 0; index < goods.length; index += 2) pairs.push(goods.slice(index, index + 2))
  return pairs
}
