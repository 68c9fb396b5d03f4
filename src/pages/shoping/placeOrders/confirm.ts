import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type AddressRow, type ConfirmedGoods } from '@/apis/records/shop'
import { confirmGoodsOrderAnywhere, getAddressList, getConfirmAnOrderTemplate } from '@/apis/shop'
import { formatAddress } from '@/features/shop/addresses'
import { checkout, type GoodsOrderInfos } from '@/services/handovers'
import { toList } from '@/utils/lists'
import { calculateAmounts, isVirtualGoodsOnly } from './bill'

/** An order before it is placed, with the amounts that the server has calculated for its address. */
export interface ConfirmedOrder extends ReturnType<typeof calculateAmounts> {
  infos: GoodsOrderInfos
  goods: ConfirmedGoods[]
  freight: number
  isVirtual: boolean
  address?: AddressRow
}

/**
 * Loads the amounts for an address, by default for the one that the server chooses. If the server chooses none, the app takes
 * one of the user's addresses and loads the amounts again.
 */
export async function confirmOrder(infos: GoodsOrderInfos, addressId: number | undefined): Promise<ConfirmedOrder> {
  const order = await loadConfirmation(infos, addressId)
  if (order.isVirtual || order.address) return order

  const addresses = toList(await getAddressList())
  if (!addresses.length) {
    checkout.set({ ...infos, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS_ID } })
    return order
  }
  const preferredAddress = addresses.find(({ id, state }) => (addressId ? id === addressId : state))
  const address = preferredAddress ?? addresses[0]
  return { ...(await loadConfirmation(infos, address.id)), address }
}

async function loadConfirmation(infos: GoodsOrderInfos, addressId: number | undefined): Promise<ConfirmedOrder> {
  const { type, skuIds: ids, goodsNums = '' } = infos
  const fields = { type, ids, goodsNum: String(goodsNums) }
  const response = requireData(
    await (addressId ? getConfirmAnOrderTemplate({ ...fields, addressId }) : confirmGoodsOrderAnywhere(fields)),
  )
  const goods = requireData(response.goodsList?.length ? response.goodsList : undefined)
  const isVirtual = isVirtualGoodsOnly(goods)
  const { addressPojo } = response
  const hasAddress = !isVirtual && addressPojo !== undefined && addressPojo.addressId !== NO_ADDRESS_ID
  return {
    ...calculateAmounts(response),
    infos,
    goods,
    freight: response.deliveryCosts ?? 0,
    isVirtual,
    address: hasAddress
      ? {
          id: addressPojo.addressId,
          name: addressPojo.name,
          phone: addressPojo.phone,
          address: formatAddress(addressPojo),
        }
      : undefined,
  }
}
