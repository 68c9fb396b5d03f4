import type { DeliveryAddress, Place } from '@/apis/records/shop'
import { push } from '@/navigation'

/** What the address page hands to `chooseValue` of the page below. After a deletion it is `NO_ADDRESS` alone. */
export interface AddressHandBack extends Omit<DeliveryAddress, 'addressId'> {
  newAddressId: number
  fromSaveAddress?: true
  /** As it was sent: empty for a new address. */
  addressId?: number | string
}

/** A row of the address sheet. */
export interface AddressChoice {
  id: number
  name?: string
  phone?: string
  address?: string
  isDefault: boolean
  /** The goods aren't sent there. */
  unreachable?: boolean
}

export const regionText = ({ province = '', city = '', county = '' }: Place) => province + city + county
export const addressText = (place: Place & { address?: string }) => regionText(place) + (place.address ?? '')

/** Edits the address of this id, or adds one. */
export const openAddressPage = (id?: number) =>
  push('pages/shoping/address/Address', id === undefined ? { state: 'add' } : { state: 'edit', id })
