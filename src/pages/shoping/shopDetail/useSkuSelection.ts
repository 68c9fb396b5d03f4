import { computed, reactive, shallowRef } from 'vue'
import { LODGING_GOODS_ID, SKU_TYPE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { getGoodsSpecification } from '@/apis/shop'
import { toList } from '@/utils/lists'
import { formatCents, toCentsOrZero, trimPriceZeros } from '@/utils/prices'

export type SkuSelection = ReturnType<typeof useSkuSelection>

/**
 * The variant of the goods (the SKU) that the user selects, and the quantity. Some goods have only one SKU.
 *
 * The lodging for a training is a special product: the user can select several of its SKUs at once, such as a room and
 * meals. The first one is a fee, which is always included.
 */
export function useSkuSelection(goodsId: string, getGoods: () => GoodsDetailRecord) {
  const isLodging = Number(goodsId) === LODGING_GOODS_ID
  const skus = shallowRef<GoodsSku[]>([])
  const selectedIds = shallowRef<number[]>([])
  const quantity = shallowRef(1)
  const hasSeveralSkus = computed(() => getGoods().skuType !== SKU_TYPE.SINGLE)
  /** Missing while nothing is selected. */
  const combination = computed(() => combineSkus(skus.value, selectedIds.value))

  function selectIds(ids: number[]) {
    selectedIds.value = ids
    quantity.value = 1
  }

  function toggleLodgingSku(id: number) {
    const isSelected = selectedIds.value.includes(id)
    const isFirst = id === skus.value[0].goodsSkuId
    if (!isSelected) selectIds([...selectedIds.value, id])
    else if (!isFirst) selectIds(selectedIds.value.filter((otherId) => otherId !== id))
  }

  return reactive({
    isLodging,
    hasSeveralSkus,
    skus,
    selectedIds,
    quantity,
    name: computed(() => (hasSeveralSkus.value ? combination.value?.name : getGoods().goodsSku)),
    /** The ids as the server expects them, with commas between. Missing while nothing is selected. */
    skuIds: computed(() => (hasSeveralSkus.value ? combination.value?.ids : getGoods().skuId?.toString())),
    stock: computed(() => combination.value?.stock ?? getGoods().stock ?? Infinity),
    picture: computed(() => combination.value?.picture ?? getGoods().imageList?.[0]),
    price: computed(() => {
      if (!hasSeveralSkus.value) return getGoods().price
      if (!combination.value) return getGoods().newPrice
      return isLodging ? combination.value.price : trimPriceZeros(combination.value.price)
    }),

    async loadSkus() {
      const loadedSkus = toList(await getGoodsSpecification({ goodsId }))
      if (!loadedSkus.length) return
      skus.value = loadedSkus
      if (isLodging) selectIds([loadedSkus[0].goodsSkuId])
    },
    selectSku({ goodsSkuId: id, goodsInventory: stock }: GoodsSku) {
      if (!stock) return
      if (isLodging) toggleLodgingSku(id)
      else selectIds([id])
    },
    clear: () => selectIds([]),
  })
}

/** Combines the selected SKUs into one, with their total price and the lowest stock. */
function combineSkus(skus: GoodsSku[], selectedIds: number[]) {
  const selectedSkus = skus.filter(({ goodsSkuId }) => selectedIds.includes(goodsSkuId))
  if (!selectedSkus.length) return undefined
  const totalCents = selectedSkus.reduce((sum, { goodsSkuPrice }) => sum + toCentsOrZero(goodsSkuPrice), 0)
  return {
    /** In the order in which the user has selected them. */
    ids: selectedIds.join(),
    /** In the order of the list. */
    name: selectedSkus.map((sku) => sku.goodsSkuSpecification).join('+'),
    price: formatCents(totalCents),
    stock: Math.min(...selectedSkus.map((sku) => sku.goodsInventory ?? 0)),
    picture: selectedSkus[0].goodsSkuPicture,
  }
}
