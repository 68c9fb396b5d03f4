import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { hasCities } from '../database/regions/regions'
import {
  getAllAddresses,
  findDefaultAddress,
  formatRegion,
  getAddresses,
  getOwnAddress,
  type Address,
} from '../database/shop/addresses'

/** The user's address book, from which the shop takes the addresses for its deliveries. */

const MIN_STREET_LENGTH = 3

/** In requests and responses, `state` is 1 for the default address, and 0 for others. */
const toState = (isDefault: boolean) => (isDefault ? 1 : 0)

const toAddressRecord = ({ userId: _, isDefault, ...fields }: Address) => ({ ...fields, state: toState(isDefault) })

export default defineEndpoints({
  getAddressList: ({ db, requireUser }) =>
    getAddresses(db, requireUser().userId).map((address) => ({
      id: address.addressId,
      name: address.name,
      phone: address.phone,
      address: formatRegion(address) + address.address,
      state: toState(address.isDefault),
    })),

  getAddress: (call) => toAddressRecord(getOwnAddress(call, call.fields.addressId)),

  getDefaultAddress: (call) => {
    const address = findDefaultAddress(call)
    return address ? toAddressRecord(address) : null
  },

  saveAddress: (call) => {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const existingAddress = fields.addressId ? getOwnAddress(call, fields.addressId) : undefined
    const newFields = parseAddressFields(call)

    if (newFields.isDefault) {
      for (const address of getAddresses(db, userId)) address.isDefault = false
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
    getAllAddresses(call.db).splice(getAllAddresses(call.db).indexOf(address), 1)
    return true
  },
})

/** Reads the fields of an address that the app has sent. Rejects the call if they are incomplete or invalid. */
function parseAddressFields({ fields }: Call): Omit<Address, 'addressId' | 'userId'> {
  const { name, phone, province, city = '', county = '', address = '' } = fields
  if (!name || !province || address.length < MIN_STREET_LENGTH) rejectRequest('请填写完整的收货信息')
  if (!/^1\d{10}$/.test(phone)) rejectRequest('手机号码不正确')

  const { provinceCode, cityCode, countyCode = '' } = fields
  // In some regions, no city can be chosen.
  const hasCity = city !== '' && /^\d{4}$/.test(cityCode)
  const isCityValid = hasCities(provinceCode) ? hasCity : cityCode === ''
  if (!/^\d{2}$/.test(provinceCode) || !isCityValid) rejectRequest('所在地区有误')

  return {
    name,
    phone,
    province,
    city,
    county,
    address,
    provinceCode: Number(provinceCode),
    cityCode: cityCode ? Number(cityCode) : '',
    countyCode,
    isDefault: Number(fields.state) === 1,
  }
}
