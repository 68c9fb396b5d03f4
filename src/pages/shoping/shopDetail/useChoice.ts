import { computed, reactive, shallowRef } from 'vue'
import { LODGING_GOODS, SKU_TYPE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { getGoodsSpecification } from '@/apis/shop'
import { listOf } from '@/utils/lists'
import { tidyPrice } from '@/utils/prices'
import { combine } from './rules'

/** Which specification the member wants, and how many. Of the lodging they choose several, and always the first. */
export function useChoice(goodsId: string, goods: () => GoodsDetailRecord) {
  const isLodging = Number(goodsId) === LODGING_GOODS
  const skus = shallowRef<GoodsSku[]>([])
  const ids = shallowRef<number[]>([])
  const count = shallowRef(1)
  const hasSeveral = computed(() => goods().skuType !== SKU_TYPE.SINGLE)
  const chosen = computed(() => combine(skus.value, ids.value))

  function set(now: number[]) {
    ids.value = now
    count.value = 1
  }

  return reactive({
    isLodging,
    hasSeveral,
    skus,
    ids,
    count,
    text: computed(() => (hasSeveral.value ? chosen.value?.text : goods().goodsSku)),
    /** What the server is told; nothing while the member still has to choose. */
    skuIds: computed(() => (hasSeveral.value ? chosen.value?.ids : goods().skuId?.toString())),
    stock: computed(() => chosen.value?.stock ?? goods().stock ?? Infinity),
    picture: computed(() => chosen.value?.picture ?? goods().imageList?.[0]),
    price: computed(() => {
      if (!hasSeveral.value) return goods().price
      if (!chosen.value) return goods().newPrice
      return isLodging ? chosen.value.price : tidyPrice(chosen.value.price)
    }),

    async loadSkus() {
      const found = listOf(await getGoodsSpecification({ goodsId }))
      if (!found.length) return
      skus.value = found
      if (isLodging) set([found[0].goodsSkuId])
    },
    choose({ goodsSkuId: id, goodsInventory }: GoodsSku) {
      if (!goodsInventory) return
      if (!isLodging) set([id])
      else if (!ids.value.includes(id)) set([...ids.value, id])
      else if (id !== skus.value[0].goodsSkuId) set(ids.value.filter((one) => one !== id))
    },
    clear: () => set([]),
  })
}
export type Choice = ReturnType<typeof useChoice>
