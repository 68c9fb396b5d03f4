/** The endpoints for the user's address book, from which the shop takes the addresses for its deliveries. */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { hasCities } from '../database/regions/regions'
import {
  getAllAddresses,
  findDefaultAddress,
  formatRegion,
  getOwnAddress,
  getUserAddresses,
  type Address,
} from '../database/shop/addresses'

const MIN_STREET_LENGTH = 3

export default defineEndpoints({
  getAddressList: ({ db, requireUser }) =>
    getUserAddresses(db, requireUser().userId).map((address) => ({
      id: address.addressId,
      name: address.name,
      phone: address.phone,
      address: formatRegion(address) + address.street, // Only in this list, `address` includes the region.
      state: toStateField(address.isDefault),
    })),

  getAddress: (call) => toAddressRecord(getOwnAddress(call, call.fields.addressId)),

  getDefaultAddress: (call) => {
    const address = findDefaultAddress(call)
    return address ? toAddressRecord(address) : null
  },

  /** Adds an address. If the app has sent an `addressId`, changes this address instead. */
  saveAddress: (call) => {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const existingAddress = fields.addressId ? getOwnAddress(call, fields.addressId) : undefined
    const newFields = parseAddressFields(call)
    if (newFields.isDefault) {
      // The new default address replaces the old one.
      for (const address of getUserAddresses(db, userId)) address.isDefault = false
    }

    if (existingAddress) {
      Object.assign(existingAddress, newFields)
      return { addressId: existingAddress.addressId }
    }
    const addressId = db.createId()
    getAllAddresses(db).push({ addressId, userId, ...newFields })
    return { addressId }
  },

  deleteAddress: (call) => {
    const address = getOwnAddress(call, call.fields.addressId)
    const allAddresses = getAllAddresses(call.db)
    allAddresses.splice(allAddresses.indexOf(address), 1)
    return true
  },
})

/** Returns the `state` of an address, which is 1 for the default address, and 0 for others. */
const toStateField = (isDefault: boolean) => (isDefault ? 1 : 0)

/** Converts an address for the form in which the user edits it. The app doesn't get the `userId`. */
const toAddressRecord = ({ userId: _, street, isDefault, ...fields }: Address) => ({
  ...fields,
  address: street,
  state: toStateField(isDefault),
})

/** Reads the fields of an address that the app has sent. Rejects the request if they are incomplete or invalid. */
function parseAddressFields({ fields }: Call): Omit<Address, 'addressId' | 'userId'> {
  const { name, phone, province, city = '', county = '', address: street = '' } = fields
  if (!name || !province || street.length < MIN_STREET_LENGTH) throwRejection('请填写完整的收货信息')
  if (!/^1\d{10}$/.test(phone)) throwRejection('手机号码不正确')

  const { provinceCode, cityCode, countyCode = '' } = fields
  if (!isRegionValid({ provinceCode, city, cityCode })) throwRejection('所在地区有误')

  return {
    name,
    phone,
    province,
    city,
    county,
    street,
    provinceCode: Number(provinceCode),
    cityCode: cityCode ? Number(cityCode) : '',
    countyCode,
    isDefault: Number(fields.state) === 1,
  }
}

/**
 * Whether the codes belong to a province and a city. Some provinces have no cities to choose from. For these, the app
 * sends an empty `cityCode`.
 */
function isRegionValid({ provinceCode, city, cityCode }: Record<'provinceCode' | 'city' | 'cityCode', string>) {
  if (!/^\d{2}$/.test(provinceCode)) return false
  if (!hasCities(provinceCode)) return cityCode === ''
  return city !== '' && /^\d{4}$/.test(cityCode)
}
