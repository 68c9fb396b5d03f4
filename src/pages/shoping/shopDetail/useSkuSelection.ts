import { computed, reactive, shallowRef, type Ref } from 'vue'
import { LODGING_GOODS_ID, SKU_TYPE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { getGoodsSpecification } from '@/apis/shop'
import { toList } from '@/utils/lists'
import { formatCents, toCentsOrZero, trimPriceZeros, type Amount } from '@/utils/prices'

export type SkuSelection = ReturnType<typeof useSkuSelection>

/** The SKU that the user can buy: the only one of a product, the selected one, or several combined into one. */
interface CurrentSku {
  /** Missing while the user still has to select a SKU. */
  name?: string
  /** The ids as the server expects them, with commas between. Missing together with `name`. */
  ids?: string
  price: Amount
  /** `Infinity` if the server hasn't sent a stock. */
  stock: number
  picture?: string
}

/**
 * The variant of the product (the SKU) that the user selects, and the quantity. Some products have only one SKU.
 *
 * The lodging for a training is a special product: the user can select several of its SKUs at once, such as a room and
 * meals. The first one is a fee, which is always included.
 */
export function useSkuSelection(goodsId: string, getGoods: () => GoodsDetailRecord, quantity: Ref<number>) {
  const isLodging = Number(goodsId) === LODGING_GOODS_ID
  const skus = shallowRef<GoodsSku[]>([])
  const selectedIds = shallowRef<number[]>([])
  const hasSeveralSkus = computed(() => getGoods().skuType !== SKU_TYPE.SINGLE)

  const currentSku = computed((): CurrentSku => {
    const { goodsSku, skuId, price, newPrice, stock = Infinity, imageList } = getGoods()
    const picture = imageList?.[0]
    // The record of a product with a single SKU contains the data of that SKU.
    if (!hasSeveralSkus.value) return { name: goodsSku, ids: skuId?.toString(), price, stock, picture }

    const selectedSkus = skus.value.filter(({ goodsSkuId }) => selectedIds.value.includes(goodsSkuId))
    // `newPrice` is the price, or its range, until the user selects a SKU.
    if (!selectedSkus.length) return { price: newPrice, stock, picture }

    const totalPrice = getTotalPrice(selectedSkus)
    return {
      name: selectedSkus.map((sku) => sku.goodsSkuSpecification).join('+'),
      ids: selectedIds.value.join(','),
      price: isLodging ? totalPrice : trimPriceZeros(totalPrice), // A sum is always shown with two decimals.
      stock: Math.min(...selectedSkus.map((sku) => sku.goodsInventory ?? 0)),
      picture: selectedSkus[0].goodsSkuPicture ?? picture,
    }
  })

  /** Selects these SKUs, and resets the quantity, because each SKU has its own stock. */
  function selectIds(ids: number[]) {
    selectedIds.value = ids
    quantity.value = 1
  }

  /** The server sends the fee that everybody has to pay as the first SKU of the lodging. */
  const getLodgingFeeId = () => skus.value[0].goodsSkuId

  function toggleLodgingSku(id: number) {
    const isSelected = selectedIds.value.includes(id)
    if (!isSelected) selectIds([...selectedIds.value, id])
    else if (id !== getLodgingFeeId()) selectIds(selectedIds.value.filter((otherId) => otherId !== id))
  }

  function selectSku({ goodsSkuId: id, goodsInventory: stock }: GoodsSku) {
    if (!stock) return
    if (isLodging) toggleLodgingSku(id)
    else selectIds([id])
  }

  /**
   * Loads the SKUs whenever the sheet opens. The selection stays, except for lodging, which starts with the fee again.
   */
  async function loadSkus() {
    const loadedSkus = toList(await getGoodsSpecification({ goodsId }))
    if (!loadedSkus.length) return
    skus.value = loadedSkus
    if (isLodging) selectIds([getLodgingFeeId()])
  }

  // Reactive, so that templates can use the refs without `.value`.
  return reactive({
    isLodging,
    hasSeveralSkus,
    skus,
    selectedIds,
    currentSku,
    quantity,
    loadSkus,
    selectSku,
    clear: () => selectIds([]),
  })
}

const getTotalPrice = (skus: GoodsSku[]) =>
  formatCents(skus.reduce((sum, { goodsSkuPrice }) => sum + toCentsOrZero(goodsSkuPrice), 0))
