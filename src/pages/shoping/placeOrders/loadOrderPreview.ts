import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type AddressRow, type ConfirmedGoods, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { confirmGoodsOrderAnywhere, getConfirmAnOrderTemplate } from '@/apis/shop'
import { formatAddress, loadAddressBook } from '@/features/shop/addresses'
import { checkout as storedCheckout, type Checkout } from '@/services/handovers/shop'
import { isVirtualGoodsOnly } from './confirmedGoods'
import { calculateAmounts, type OrderAmounts } from './orderAmounts'

/** An order before it is placed, with the amounts that the server has calculated for its address. */
export interface OrderPreview extends OrderAmounts {
  checkout: Checkout
  goods: ConfirmedGoods[]
  freight: number
  isVirtual: boolean
  /** Missing if the order is virtual, or if the user has no address yet. */
  address?: AddressRow
}

/**
 * Loads the preview of an order for an address. Without `addressId`, the server chooses the address. If the server
 * chooses none, the app takes one of the user's addresses, and loads the preview again.
 */
export async function loadOrderPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const preview = await requestPreview(checkout, addressId)
  if (preview.isVirtual || preview.address) return preview

  const addresses = await loadAddressBook()
  if (!addresses.length) {
    storeMissingAddress(checkout)
    return preview
  }
  const isPreferred = ({ id, state: isDefault }: AddressRow) => (addressId ? id === addressId : Boolean(isDefault))
  const address = addresses.find(isPreferred) ?? addresses[0]
  return { ...(await requestPreview(checkout, address.id)), address }
}

/** The stored record says if the user has no address. No page of the app reads that at the moment. */
const storeMissingAddress = (checkout: Checkout) =>
  storedCheckout.set({ ...checkout, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS_ID } })

async function requestPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const { type, skuIds: ids, goodsNums = '' } = checkout
  const fields = { type, ids, goodsNum: String(goodsNums) }
  const request = addressId ? getConfirmAnOrderTemplate({ ...fields, addressId }) : confirmGoodsOrderAnywhere(fields)
  const response = requireData(await request)
  const hasGoods = Boolean(response.goodsList?.length)
  const goods = requireData(hasGoods ? response.goodsList : undefined) // Throws if the order has no goods.
  const isVirtual = isVirtualGoodsOnly(goods)
  return {
    ...calculateAmounts(response),
    checkout,
    goods,
    freight: response.deliveryCosts ?? 0,
    isVirtual,
    address: isVirtual ? undefined : toAddressRow(response.addressPojo),
  }
}

function toAddressRow(address: GoodsOrderConfirmation['addressPojo']): AddressRow | undefined {
  if (!address || address.addressId === NO_ADDRESS_ID) return undefined
  const { addressId: id, name, phone } = address
  return { id, name, phone, address: formatAddress(address) }
}
