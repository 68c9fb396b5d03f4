import { computed, reactive, shallowRef } from 'vue'
import { LODGING_GOODS_ID, SKU_TYPE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { getGoodsSpecification } from '@/apis/shop'
import { toList } from '@/utils/lists'
import { trimPriceZeros } from '@/utils/prices'
import { combineSkus } from './rules'

/**
 * The specification and the quantity that the user chooses. Of the lodging, several specifications can be chosen at once, and
 * the first is always included.
 */
export function useSkuChoice(goodsId: string, getGoods: () => GoodsDetailRecord) {
  const isLodging = Number(goodsId) === LODGING_GOODS_ID
  const skus = shallowRef<GoodsSku[]>([])
  const ids = shallowRef<number[]>([])
  const count = shallowRef(1)
  const hasSeveral = computed(() => getGoods().skuType !== SKU_TYPE.SINGLE)
  const chosen = computed(() => combineSkus(skus.value, ids.value))

  function setIds(newIds: number[]) {
    ids.value = newIds
    count.value = 1
  }

  return reactive({
    isLodging,
    /** The goods have several specifications to choose from. */
    hasSeveral,
    skus,
    /** Ids of the chosen specifications. */
    ids,
    count,
    text: computed(() => (hasSeveral.value ? chosen.value?.text : getGoods().goodsSku)),
    /** The chosen ids as the server expects them. Missing while the user still has to choose. */
    skuIds: computed(() => (hasSeveral.value ? chosen.value?.ids : getGoods().skuId?.toString())),
    stock: computed(() => chosen.value?.stock ?? getGoods().stock ?? Infinity),
    picture: computed(() => chosen.value?.picture ?? getGoods().imageList?.[0]),
    price: computed(() => {
      if (!hasSeveral.value) return getGoods().price
      if (!chosen.value) return getGoods().newPrice
      return isLodging ? chosen.value.price : trimPriceZeros(chosen.value.price)
    }),

    async loadSkus() {
      const loadedSkus = toList(await getGoodsSpecification({ goodsId }))
      if (!loadedSkus.length) return
      skus.value = loadedSkus
      if (isLodging) setIds([loadedSkus[0].goodsSkuId])
    },
    choose({ goodsSkuId: id, goodsInventory }: GoodsSku) {
      if (!goodsInventory) return
      if (!isLodging) {
        setIds([id])
        return
      }
      const isChosen = ids.value.includes(id)
      const isFirst = id === skus.value[0].goodsSkuId
      if (!isChosen) setIds([...ids.value, id])
      else if (!isFirst) setIds(ids.value.filter((otherId) => otherId !== id))
    },
    clear: () => setIds([]),
  })
}
export type SkuChoice = ReturnType<typeof useSkuChoice>
