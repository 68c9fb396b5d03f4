import type { DeliveryAddress, RegionNames } from '@/apis/records/shopAddresses'
import { getAddressList } from '@/apis/shop'
import { push } from '@/navigation'
import { toList } from '@/utils/lists'

/**
 * The result of the address page, which it passes to the exposed function `chooseValue` of the page that has opened it.
 * After the user has saved an address, it also contains the fields of that address.
 */
export interface AddressHandBack extends Omit<DeliveryAddress, 'addressId'> {
  /** The id of the address that the user has added or changed, or `NO_ADDRESS_ID` after a deletion. */
  newAddressId: number
  /** Missing after a deletion. */
  fromSaveAddress?: true
}

/** An address that the user can choose in `AddressSheet`. */
export interface AddressOption {
  id: number
  name?: string
  phone?: string
  address?: string
  isDefault: boolean
  /** Whether the address is in a region to which the shop doesn't deliver. */
  isUndeliverable?: boolean
}

/** Opens the page for a new address, or for the existing address with this id. */
export const openAddressPage = (id?: number) =>
  push('pages/shoping/address/Address', id === undefined ? { state: 'add' } : { state: 'edit', id })

/** Loads all addresses of the user. */
export const loadAddressBook = async () => toList(await getAddressList())

/** Returns the names without spaces between them, as Chinese addresses are written. */
export const formatRegion = ({ province = '', city = '', county = '' }: RegionNames) => province + city + county

/** Returns the region with the street and house number, which the server calls `address`. */
export const formatAddress = ({ address: street = '', ...region }: RegionNames & { address?: string }) =>
  formatRegion(region) + street
