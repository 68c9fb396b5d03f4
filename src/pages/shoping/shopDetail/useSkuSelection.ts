import { computed, reactive, shallowRef } from 'vue'
import { LODGING_GOODS_ID, SKU_TYPE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { getGoodsSpecification } from '@/apis/shop'
import { toList } from '@/utils/lists'
import { formatCents, toCentsOrZero, trimPriceZeros } from '@/utils/prices'

export type SkuSelection = ReturnType<typeof useSkuSelection>

/**
 * The variant of the product (the SKU) that the user selects, and the quantity. Some products have only one SKU.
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
  /** The selected SKU, or several combined into one. Missing while nothing is selected. */
  const selectedSku = computed(() => combineSkus(skus.value, selectedIds.value))

  /** Also resets the quantity, because each SKU has its own stock. */
  function selectIds(ids: number[]) {
    selectedIds.value = ids
    quantity.value = 1
  }

  function toggleLodgingSku(id: number) {
    const isSelected = selectedIds.value.includes(id)
    const isMandatoryFee = id === skus.value[0].goodsSkuId
    if (!isSelected) selectIds([...selectedIds.value, id])
    else if (!isMandatoryFee) selectIds(selectedIds.value.filter((otherId) => otherId !== id))
  }

  function selectSku({ goodsSkuId: id, goodsInventory: stock }: GoodsSku) {
    if (!stock) return
    if (isLodging) toggleLodgingSku(id)
    else selectIds([id])
  }

  async function loadSkus() {
    const loadedSkus = toList(await getGoodsSpecification({ goodsId }))
    if (!loadedSkus.length) return
    skus.value = loadedSkus
    if (isLodging) selectIds([loadedSkus[0].goodsSkuId])
  }

  // The record of a product with a single SKU contains the data of that SKU. For other products, the record only has a
  // stock, pictures and a price for the time before the user has selected a SKU.
  const name = computed(() => (hasSeveralSkus.value ? selectedSku.value?.name : getGoods().goodsSku))
  const skuIds = computed(() => (hasSeveralSkus.value ? selectedSku.value?.ids : getGoods().skuId?.toString()))
  const stock = computed(() => selectedSku.value?.stock ?? getGoods().stock ?? Infinity)
  const picture = computed(() => selectedSku.value?.picture ?? getGoods().imageList?.[0])
  const price = computed(() => {
    if (!hasSeveralSkus.value) return getGoods().price
    if (!selectedSku.value) return getGoods().newPrice
    // The price of lodging is a sum, which is always shown with two decimals.
    return isLodging ? selectedSku.value.price : trimPriceZeros(selectedSku.value.price)
  })

  // Reactive, so that templates can use the refs without `.value`.
  return reactive({
    isLodging,
    hasSeveralSkus,
    skus,
    selectedIds,
    quantity,
    name,
    /** The ids as the server expects them, with commas between. Missing while nothing is selected. */
    skuIds,
    /** `Infinity` if the server hasn't sent a stock. */
    stock,
    picture,
    price,
    loadSkus,
    selectSku,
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
    ids: selectedIds.join(','),
    /** In the order of the list on screen. */
    name: selectedSkus.map((sku) => sku.goodsSkuSpecification).join('+'),
    price: formatCents(totalCents),
    stock: Math.min(...selectedSkus.map((sku) => sku.goodsInventory ?? 0)),
    picture: selectedSkus[0].goodsSkuPicture,
  }
}
