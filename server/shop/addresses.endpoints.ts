import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { hasCities } from '../database/regions/regions'
import {
  addresses,
  getAddresses,
  findDefaultAddress,
  getOwnAddress,
  formatRegion,
  type Address,
} from '../database/shop/addresses'

const shown = ({ userId: _, ...address }: Address) => address

export default defineEndpoints({
  getAddressList: ({ db, requireUser }) =>
    getAddresses(db, requireUser().userId).map((one) => ({
      id: one.addressId,
      name: one.name,
      phone: one.phone,
      address: formatRegion(one) + one.address,
      state: one.state,
    })),

  getAddress: (call) => shown(getOwnAddress(call, call.fields.addressId)),

  getDefaultAddress: (call) => {
    const found = findDefaultAddress(call)
    return found ? shown(found) : null
  },

  saveAddress: (call) => {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const { name, phone, province, city = '', county = '', address = '', countyCode = '' } = fields
    const before = fields.addressId ? getOwnAddress(call, fields.addressId) : undefined
    if (!name || !province || address.length < 3) rejectRequest('请填写完整的收货信息')
    if (!/^1\d{10}$/.test(phone)) rejectRequest('手机号码不正确')
    const cityFits = hasCities(fields.provinceCode) ? city && /^\d{4}$/.test(fields.cityCode) : fields.cityCode === ''
    if (!/^\d{2}$/.test(fields.provinceCode) || !cityFits) rejectRequest('所在地区有误')

    const state = Number(fields.state) ? 1 : 0
    if (state) for (const other of getAddresses(db, userId)) other.state = 0
    const addressId = before?.addressId ?? db.createId()
    const codes = { provinceCode: Number(fields.provinceCode), cityCode: Number(fields.cityCode) || '', countyCode }
    const saved = { addressId, userId, name, phone, province, city, county, address, state, ...codes }
    if (before) Object.assign(before, saved)
    else addresses(db).push(saved)
    return { addressId }
  },

  deleteAddress: (call) => {
    const all = addresses(call.db)
    all.splice(all.indexOf(getOwnAddress(call, call.fields.addressId)), 1)
    return true
  },
})
