import { createInvalidResponseError, requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type AddressRow, type ConfirmedGoods, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { confirmGoodsOrderAnywhere, getConfirmAnOrderTemplate } from '@/apis/shop'
import { formatAddress, loadAddressBook } from '@/features/shop/addresses'
import { checkout as storedCheckout, type Checkout } from '@/services/handovers/shop'
import { isVirtualGoodsOnly } from './confirmedGoods'
import { calculateAmounts, type OrderAmounts } from './orderAmounts'

/** An order before it is placed. Its amounts depend on its address, because of the freight. */
export interface OrderPreview extends OrderAmounts {
  checkout: Checkout
  goods: ConfirmedGoods[]
  freight: number
  isVirtual: boolean
  /** Missing if the order is virtual, or if the user has no address yet. */
  address?: AddressRow
}

/**
 * Loads the preview of an order for an address. Without `addressId`, the server chooses the address. If the response to
 * an order that has to be delivered contains no address, the app takes one from the user's address book, and loads the
 * preview again.
 */
export async function loadOrderPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const preview = await requestPreview(checkout, addressId)
  if (preview.isVirtual || preview.address) return preview

  const addresses = await loadAddressBook()
  if (!addresses.length) {
    storeMissingAddress(checkout)
    return preview
  }
  const preferredAddress = addressId
    ? addresses.find(({ id }) => id === addressId)
    : addresses.find(({ state: isDefault }) => Boolean(isDefault))
  const address = preferredAddress ?? addresses[0]
  return { ...(await requestPreview(checkout, address.id)), address }
}

/** Adds to the stored checkout that the user has no address. The format requires this, but no page reads it. */
const storeMissingAddress = (checkout: Checkout) =>
  storedCheckout.set({ ...checkout, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS_ID } })

async function requestPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const { type, skuIds: ids, goodsNums = '' } = checkout
  const fields = { type, ids, goodsNum: String(goodsNums) }
  // The two endpoints differ only in the address.
  const request = addressId ? getConfirmAnOrderTemplate({ ...fields, addressId }) : confirmGoodsOrderAnywhere(fields)
  const response = requireData(await request)
  const goods = response.goodsList ?? []
  if (!goods.length) throw createInvalidResponseError()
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
