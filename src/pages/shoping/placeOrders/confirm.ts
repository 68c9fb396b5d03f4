import { required } from '@/apis/http'
import { NO_ADDRESS, type AddressRow, type ConfirmedGoods } from '@/apis/records/shop'
import { confirmGoodsOrderAnywhere, getAddressList, getConfirmAnOrderTemplate } from '@/apis/shop'
import { addressText } from '@/features/shop/addresses'
import { keepCheckout, type GoodsOrderInfos } from '@/features/shop/checkout'
import { listOf } from '@/utils/lists'
import { billOf, isVirtualGoodsOnly } from './bill'

/** An order as the server has worked it out for one address. Address and amounts only ever change together. */
export interface Confirmed extends ReturnType<typeof billOf> {
  infos: GoodsOrderInfos
  goods: ConfirmedGoods[]
  freight: number
  isVirtual: boolean
  address?: AddressRow
}

async function ask(infos: GoodsOrderInfos, addressId: number | undefined): Promise<Confirmed> {
  const { type, skuIds: ids, goodsNums = '' } = infos
  const bought = { type, ids, goodsNum: String(goodsNums) }
  const answer = required(
    await (addressId ? getConfirmAnOrderTemplate({ ...bought, addressId }) : confirmGoodsOrderAnywhere(bought)),
  )
  const goods = required(answer.goodsList?.length ? answer.goodsList : undefined)
  const isVirtual = isVirtualGoodsOnly(goods)
  const to = answer.addressPojo
  const hasAddress = !isVirtual && to !== undefined && to.addressId !== NO_ADDRESS
  const address = hasAddress
    ? { id: to.addressId, name: to.name, phone: to.phone, address: addressText(to) }
    : undefined
  return { ...billOf(answer), infos, goods, freight: answer.deliveryCosts ?? 0, isVirtual, address }
}

/** Where the server names no address, one is taken from the member's list, and the order is worked out again for it. */
export async function confirmOrder(infos: GoodsOrderInfos, wanted: number | undefined): Promise<Confirmed> {
  const first = await ask(infos, wanted)
  if (first.isVirtual || first.address) return first

  const addresses = listOf(await getAddressList())
  if (!addresses.length) {
    keepCheckout({ ...infos, addressPojo: { name: '', phone: '', address: '', addressId: NO_ADDRESS } })
    return first
  }
  const taken = addresses.find(({ id, state }) => (wanted ? id === wanted : state)) ?? addresses[0]
  return { ...(await ask(infos, taken.id)), address: taken }
}
