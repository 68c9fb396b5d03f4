import type { DeliveryAddress, RegionNames } from '@/apis/records/shop'
import { push } from '@/navigation'

/** What the address page passes to `chooseValue` of the page below it. After a deletion, only `newAddressId` is set, to `NO_ADDRESS`. */
export interface AddressHandBack extends Omit<DeliveryAddress, 'addressId'> {
  newAddressId: number
  fromSaveAddress?: true
  /** The id as it was sent to the server: empty for a new address. */
  addressId?: number | string
}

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

export const formatRegion = ({ province = '', city = '', county = '' }: RegionNames) => province + city + county
export const formatAddress = (place: RegionNames & { address?: string }) => formatRegion(place) + (place.address ?? '')

/** Opens the form for a new address, or for the one with this id. */
export const openAddressPage = (id?: number) =>
  push('pages/shoping/address/Address', id === undefined ? { state: 'add' } : { state: 'edit', id })
