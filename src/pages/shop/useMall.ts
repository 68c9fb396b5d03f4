import { shallowRef } from 'vue'
import { required } from '@/apis/http'
import type { GoodsCard, ShoppingMallPage } from '@/apis/records/shop'
import { getShopInfo } from '@/apis/shop'
import { refreshLexicon } from '@/features/shop/lexicon'
import { PAGE_SIZE } from '@/features/shop/lists'
import { usePaged } from '@/habits'
import { onShow } from '@/navigation'

const inPairs = (goods: GoodsCard[]) => goods.flatMap((_, i) => (i % 2 ? [] : [goods.slice(i, i + 2)]))

/** The goods, two to a row, and what the server says beside them. Every show asks for them anew. */
export function useMall() {
  const mall = shallowRef<ShoppingMallPage>()
  const list = usePaged<GoodsCard[]>({
    now: false,
    size: PAGE_SIZE,
    key: ([first]) => first.goodsId,
    async load({ page, size, isLatest }) {
      const answer = required(await getShopInfo({ currentPage: page, pageSize: size }))
      if (isLatest()) mall.value = answer
      return { rows: inPairs(answer.goodsMainList ?? []), total: answer.total ?? 0 }
    },
  })
  onShow(() => Promise.all([list.reload(), refreshLexicon()]))
  return { mall, list }
}
