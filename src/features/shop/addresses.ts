import type { DeliveryAddress, RegionNames } from '@/apis/records/shop'
import { getAddressList } from '@/apis/shop'
import { push } from '@/navigation'
import { toList } from '@/utils/lists'

/** Opens the form for a new address, or for the existing address with this id. */
export const openAddressPage = (id?: number) =>
  push('pages/shoping/address/Address', id === undefined ? { state: 'add' } : { state: 'edit', id })

/**
 * What the form passes to the page that has opened it, by calling the exposed function `chooseValue` of that page.
 * After the user has deleted an address, only `newAddressId` is set, to `NO_ADDRESS_ID`.
 */
export interface AddressHandBack extends Omit<DeliveryAddress, 'addressId'> {
  newAddressId: number
  fromSaveAddress?: true
  /** The id as it was sent to the server: empty for a new address. */
  addressId?: number | string
}

/** Loads all addresses of the user. */
export const loadAddressBook = async () => toList(await getAddressList())

/** An address that the user can choose in `AddressSheet`. */
export interface AddressOption {
  id: number
  name?: string
  phone?: string
  address?: string
  isDefault: boolean
  /** The shop doesn't deliver to this address. */
  isUndeliverable?: boolean
}

/** Returns the names without spaces between them, as Chinese addresses are written. */
export const formatRegion = ({ province = '', city = '', county = '' }: RegionNames) => province + city + county

/** Returns the region with the street and house number. */
export const formatAddress = (address: RegionNames & { address?: string }) =>
  formatRegion(address) + (address.address ?? '')
