import { family, refuse } from '../core/family'
import { hasCities } from '../world/regions/regions'
import { addresses, addressesOf, defaultAddress, myAddress, regionOf, type Address } from '../world/shop/addresses'

const shown = ({ userId: _, ...address }: Address) => address

export default family({
  getAddressList: ({ world, me }) =>
    addressesOf(world, me().userId).map((one) => ({
      id: one.addressId,
      name: one.name,
      phone: one.phone,
      address: regionOf(one) + one.address,
      state: one.state,
    })),

  getAddress: (call) => shown(myAddress(call, call.fields.addressId)),

  getDefaultAddress: (call) => {
    const found = defaultAddress(call)
    return found ? shown(found) : null
  },

  saveAddress: (call) => {
    const { world, fields } = call
    const { userId } = call.me()
    const { name, phone, province, city = '', county = '', address = '', countyCode = '' } = fields
    const before = fields.addressId ? myAddress(call, fields.addressId) : undefined
    if (!name || !province || address.length < 3) refuse(1, '请填写完整的收货信息')
    if (!/^1\d{10}$/.test(phone)) refuse(1, '手机号码不正确')
    const cityFits = hasCities(fields.provinceCode) ? city && /^\d{4}$/.test(fields.cityCode) : fields.cityCode === ''
    if (!/^\d{2}$/.test(fields.provinceCode) || !cityFits) refuse(1, '所在地区有误')

    const state = Number(fields.state) ? 1 : 0
    if (state) for (const other of addressesOf(world, userId)) other.state = 0
    const addressId = before?.addressId ?? world.id()
    const codes = { provinceCode: Number(fields.provinceCode), cityCode: Number(fields.cityCode) || '', countyCode }
    const saved = { addressId, userId, name, phone, province, city, county, address, state, ...codes }
    if (before) Object.assign(before, saved)
    else addresses(world).push(saved)
    return { addressId }
  },

  deleteAddress: (call) => {
    const all = addresses(call.world)
    all.splice(all.indexOf(myAddress(call, call.fields.addressId)), 1)
    return true
  },
})
