import { NO_ADDRESS_ID, type OrderAddress } from '../../../src/apis/records/shop'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call, type Complete } from '../../core/endpoints'
import { getSeedUser } from '../../core/users'

/** The address book of each user, with the addresses to which the shop can send goods. */
export interface Address {
  addressId: number
  userId: number
  name: string
  phone: string
  province: string
  city: string
  county: string
  /** The street and number, without the region. */
  address: string
  provinceCode: number
  /** Empty if the region has no cities. */
  cityCode: number | ''
  countyCode: string
  /** Each user has at most one default address. */
  isDefault: boolean
}

export const getAllAddresses = defineTable((db): Address[] => {
  const mainUserId = getSeedUser(db, 'main').userId
  return [
    {
      addressId: 1,
      userId: mainUserId,
      name: '陆晓雯',
      phone: '13800001000',
      province: '浙江省',
      city: '杭州市',
      county: '西湖区',
      address: '文三路88号桂花苑3幢502室',
      provinceCode: 33,
      cityCode: 3301,
      countyCode: '330106',
      isDefault: true,
    },
    {
      addressId: 2,
      userId: mainUserId,
      name: '陈建国',
      phone: '13900002000',
      province: '四川省',
      city: '成都市',
      county: '武侯区',
      address: '玉林南路12号2单元301',
      provinceCode: 51,
      cityCode: 5101,
      countyCode: '510107',
      isDefault: false,
    },
    {
      addressId: 3,
      userId: mainUserId,
      name: '李晓梅',
      phone: '13700003000',
      province: '新疆维吾尔自治区',
      city: '乌鲁木齐市',
      county: '天山区',
      address: '青年路66号',
      provinceCode: 65,
      cityCode: 6501,
      countyCode: '650102',
      isDefault: false,
    },
    {
      addressId: 4,
      userId: getSeedUser(db, 'customer').userId,
      name: '周暖暖',
      phone: '13800001002',
      province: '西藏自治区',
      city: '拉萨市',
      county: '城关区',
      address: '林廓北路20号',
      provinceCode: 54,
      cityCode: 5401,
      countyCode: '540102',
      isDefault: true,
    },
  ]
})

/** Returns the default address first, and then the others, the oldest first. */
export const getAddresses = (db: Database, userId: number) =>
  getAllAddresses(db)
    .filter((address) => address.userId === userId)
    .sort((a, b) => Number(b.isDefault) - Number(a.isDefault))

/** Rejects the call if the user has no address with this id. */
export const getOwnAddress = ({ db, requireUser }: Call, addressId: string | undefined) =>
  getAddresses(db, requireUser().userId).find((address) => address.addressId === Number(addressId)) ??
  rejectRequest('收货地址不存在')

export const findDefaultAddress = ({ db, requireUser }: Call) =>
  getAddresses(db, requireUser().userId).find(({ isDefault }) => isDefault)

/** Returns the address whose id the app has sent. If it has sent none, returns the user's default address. */
export function findDeliveryAddress(call: Call): Address | undefined {
  const { addressId } = call.fields
  return Number(addressId) > 0 ? getOwnAddress(call, addressId) : findDefaultAddress(call)
}

export const formatRegion = ({ province, city, county }: Address) => province + city + county

/** The address in the records of goods and orders. If the user has no address, only its id is set. */
export function toOrderAddress(deliveryAddress: Address | undefined): Complete<OrderAddress> {
  const { addressId = NO_ADDRESS_ID, name, phone }: Partial<Address> = deliveryAddress ?? {}
  const { province, city, county, address }: Partial<Address> = deliveryAddress ?? {}
  return { addressId, name, phone, province, city, county, address }
}
