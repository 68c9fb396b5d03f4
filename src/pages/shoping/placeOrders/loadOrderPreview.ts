import { createInvalidResponseError, requireData } from '@/apis/http'
import type { ConfirmedGoods, GoodsOrderConfirmation } from '@/apis/records/shop'
import { NO_ADDRESS_ID, type AddressBookRow } from '@/apis/records/shopAddresses'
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
  address?: AddressBookRow
}

/**
 * Loads the preview of an order for an address. Without `addressId`, the server chooses the address. If the response to
 * an order that has to be delivered contains no address, the app takes one from the user's address book, and loads the
 * preview again. If the address book is empty, this is noted in the stored checkout.
 */
export async function loadOrderPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const preview = await requestPreview(checkout, addressId)
  if (preview.isVirtual || preview.address) return preview

  const addresses = await loadAddressBook()
  if (!addresses.length) {
    storeMissingAddress(checkout)
    return preview
  }
  const address = pickAddress(addresses, addressId)
  const previewForAddress = await requestPreview(checkout, address.id)
  return { ...previewForAddress, address } // This response may lack the address, too.
}

/** Returns the address with this id, or the default address if there is no id. If there is none, the first one. */
function pickAddress(addresses: AddressBookRow[], id: number | undefined): AddressBookRow {
  const isDefault = ({ state }: AddressBookRow) => Boolean(state)
  const address = id ? addresses.find((candidate) => candidate.id === id) : addresses.find(isDefault)
  return address ?? addresses[0]
}

/**
 * Adds to the stored checkout that the user has no address. The pages of this app don't need it. It belongs to the
 * format of the stored record, on which other readers may rely.
 */
const storeMissingAddress = (checkout: Checkout) =>
  storedCheckout.set({ ...checkout, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS_ID } })

async function requestPreview(checkout: Checkout, addressId: number | undefined): Promise<OrderPreview> {
  const { type, skuIds: ids, goodsNums = '' } = checkout
  const fields = { type, ids, goodsNum: String(goodsNums) }
  // The server has a separate endpoint for an order with a known address. Both send the same data.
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

function toAddressRow(address: GoodsOrderConfirmation['addressPojo']): AddressBookRow | undefined {
  if (!address || address.addressId === NO_ADDRESS_ID) return undefined
  const { addressId: id, name, phone } = address
  return { id, name, phone, address: formatAddress(address) }
}
