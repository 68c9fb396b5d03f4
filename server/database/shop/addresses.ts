import { NO_ADDRESS, type DeliveryAddress, type OrderAddress } from '../../../src/apis/records/shop'
import { rejectRequest, type Call, type Complete } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'
import type { Goods } from './goods'

/** The delivery addresses of the users, and what it costs to send goods there. */

export interface Address extends Required<DeliveryAddress> {
  userId: number
}

function seed(addressId: number, userId: number, who: string, where: string, countyCode: string, state = 0): Address {
  const [name, phone] = who.split(' ')
  const [province, city, county, address] = where.split(' ')
  const codes = { provinceCode: Number(countyCode.slice(0, 2)), cityCode: Number(countyCode.slice(0, 4)), countyCode }
  return { addressId, userId, name, phone, province, city, county, address, state, ...codes }
}

export const addresses = defineTable<Address[]>(() => [
  seed(1, 1001, '陆晓雯 13800001000', '浙江省 杭州市 西湖区 文三路88号桂花苑3幢502室', '330106', 1),
  seed(2, 1001, '陈建国 13900002000', '四川省 成都市 武侯区 玉林南路12号2单元301', '510107'),
  seed(3, 1001, '李晓梅 13700003000', '新疆维吾尔自治区 乌鲁木齐市 天山区 青年路66号', '650102'),
  seed(4, 1003, '周暖暖 13800001002', '西藏自治区 拉萨市 城关区 林廓北路20号', '540102', 1),
])

/** The default address is the first. */
export const getAddresses = (db: Database, userId: number) =>
  addresses(db)
    .filter((one) => one.userId === userId)
    .sort((a, b) => b.state - a.state)

export const getOwnAddress = ({ db, requireUser }: Call, id: string | undefined) =>
  getAddresses(db, requireUser().userId).find((one) => one.addressId === Number(id)) ?? rejectRequest('收货地址不存在')

export const findDefaultAddress = ({ db, requireUser }: Call) =>
  getAddresses(db, requireUser().userId).find(({ state }) => state)

/** Returns the address that the app has sent, or the user's default address. */
export const findDeliveryAddress = (call: Call) =>
  Number(call.fields.addressId) > 0 ? getOwnAddress(call, call.fields.addressId) : findDefaultAddress(call)

export const formatRegion = ({ province, city, county }: Address) => province + city + county

export function toOrderAddress(found: Address | undefined): Complete<OrderAddress> {
  const { addressId = NO_ADDRESS, name, phone, province, city, county, address }: Partial<Address> = found ?? {}
  return { addressId, name, phone, province, city, county, address }
}

/** 内蒙古, 海南, 西藏, 青海, 新疆. */
const FAR_PROVINCES = [15, 46, 54, 63, 65]
const FAR_SURCHARGE = 1000
const isFar = (to: Address | undefined) => to !== undefined && FAR_PROVINCES.includes(to.provinceCode)

export const canDeliver = (goods: Goods, to: Address | undefined) => !(goods.nearOnly && isFar(to))

/** In cents. All goods are sent in one parcel, so only the highest freight counts. */
export function calculateFreight(all: Goods[], to: Address | undefined): number {
  const sent = all.filter((goods) => !goods.virtual && canDeliver(goods, to))
  if (!to || !sent.length) return 0
  return Math.max(...sent.map(({ freight }) => freight)) + (isFar(to) ? FAR_SURCHARGE : 0)
}
