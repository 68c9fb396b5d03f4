/** The mock server's address books. The shop delivers its goods to these addresses. */

import { NO_ADDRESS_ID, type OrderAddress } from '../../../src/apis/records/shopAddresses'
import { defineTable, type Database } from '../../core/database'
import { throwRejection, type Call, type Complete } from '../../core/endpoints'
import { createAddressSeeds } from './addressSeeds'

export interface Address {
  addressId: number
  userId: number
  name: string
  phone: string
  province: string
  city: string
  county: string
  /** The street and number. In requests and responses, this field is called `address`. */
  street: string
  // The types of the codes differ, because the app sends and expects them like this.
  provinceCode: number
  /** Empty if the province has no cities. */
  cityCode: number | ''
  countyCode: string
  /** Whether this is the user's default address. Each user has at most one. */
  isDefault: boolean
}

export const getAllAddresses = defineTable(createAddressSeeds)

/** Returns the user's addresses from the oldest to the newest, but with the default address at the top. */
export const getUserAddresses = (db: Database, userId: number) =>
  getAllAddresses(db)
    .filter((address) => address.userId === userId)
    .sort((a, b) => Number(b.isDefault) - Number(a.isDefault))

/** Returns the user's address with this id. Rejects the request if there is none. */
export function getOwnAddress({ db, requireUser }: Call, addressId: string | undefined): Address {
  const addresses = getUserAddresses(db, requireUser().userId)
  const address = addresses.find((candidate) => candidate.addressId === Number(addressId))
  return address ?? throwRejection('收货地址不存在')
}

export const findDefaultAddress = ({ db, requireUser }: Call) =>
  getUserAddresses(db, requireUser().userId).find(({ isDefault }) => isDefault)

/** Returns the address whose id the app has sent. If it has sent none, returns the user's default address. */
export function findDeliveryAddress(call: Call): Address | undefined {
  const { addressId } = call.fields
  const hasSentAddress = Number(addressId) > 0 // False for `NO_ADDRESS_ID`, too.
  return hasSentAddress ? getOwnAddress(call, addressId) : findDefaultAddress(call)
}

export const formatRegion = ({ province, city, county }: Address) => province + city + county

/** Converts an address for responses. Without an address, only `addressId` is set, to `NO_ADDRESS_ID`. */
export function toOrderAddress(address: Address | undefined): Complete<OrderAddress> {
  if (!address) return { addressId: NO_ADDRESS_ID } as Complete<OrderAddress>
  const { addressId, name, phone, province, city, county, street } = address
  return { addressId, name, phone, province, city, county, address: street }
}
