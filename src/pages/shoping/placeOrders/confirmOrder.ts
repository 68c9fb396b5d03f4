import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type AddressRow, type ConfirmedGoods, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { confirmGoodsOrderAnywhere, getAddressList, getConfirmAnOrderTemplate } from '@/apis/shop'
import { formatAddress } from '@/features/shop/addresses'
import { checkout, type Checkout } from '@/services/handovers/shop'
import { toList } from '@/utils/lists'
import { isVirtualGoodsOnly } from './confirmedGoods'
import { calculateAmounts } from './orderAmounts'

/** An order before it is placed, with the amounts that the server has calculated for its address. */
export interface ConfirmedOrder extends ReturnType<typeof calculateAmounts> {
  infos: Checkout
  goods: ConfirmedGoods[]
  freight: number
  isVirtual: boolean
  /** Missing if the order is virtual, or if the user has no address yet. */
  address?: AddressRow
}

/**
 * Loads the order for an address. Without `addressId`, the server chooses the address. If the server chooses none, the
 * app takes one of the user's addresses, and loads the order again.
 */
export async function confirmOrder(infos: Checkout, addressId: number | undefined): Promise<ConfirmedOrder> {
  const order = await loadConfirmation(infos, addressId)
  if (order.isVirtual || order.address) return order

  const addresses = toList(await getAddressList())
  if (!addresses.length) {
    checkout.set({ ...infos, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS_ID } })
    return order
  }
  const isPreferred = ({ id, state: isDefault }: AddressRow) => (addressId ? id === addressId : Boolean(isDefault))
  const address = addresses.find(isPreferred) ?? addresses[0]
  return { ...(await loadConfirmation(infos, address.id)), address }
}

async function loadConfirmation(infos: Checkout, addressId: number | undefined): Promise<ConfirmedOrder> {
  const { type, skuIds: ids, goodsNums = '' } = infos
  const fields = { type, ids, goodsNum: String(goodsNums) }
  const request = addressId ? getConfirmAnOrderTemplate({ ...fields, addressId }) : confirmGoodsOrderAnywhere(fields)
  const response = requireData(await request)
  // An order without goods counts as an error.
  const hasGoods = Boolean(response.goodsList?.length)
  const goods = requireData(hasGoods ? response.goodsList : undefined)
  const isVirtual = isVirtualGoodsOnly(goods)
  return {
    ...calculateAmounts(response),
    infos,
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
