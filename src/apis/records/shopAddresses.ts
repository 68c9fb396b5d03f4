/** Delivery addresses of the shop. Field names are the server's. */

/** The `addressId` if the user has no address. */
export const NO_ADDRESS_ID = -1

export interface RegionNames {
  province?: string
  city?: string
  county?: string
}

/** The address to which an order goes. */
export interface OrderAddress extends RegionNames {
  addressId: number
  name?: string
  phone?: string
  /** The street and number, without the region. */
  address?: string
}

/** An address in the form for a new or changed address. */
export interface DeliveryAddress extends OrderAddress {
  /** 1 for the default address. */
  state?: number
  /** Two digits. */
  provinceCode?: number
  /** Four digits. Empty if the province has no cities. */
  cityCode?: number | string
  /** Six digits. Empty if the city has no counties. */
  countyCode?: number | string
}

/** A row of the address book. */
export interface AddressBookRow {
  id: number
  name?: string
  phone?: string
  /** The whole address, with the region. */
  address?: string
  /** 1 for the default address. */
  state?: number
}

/** An address in the sheet on the page of a product, where the user chooses where the product will be delivered. */
export interface GoodsDeliveryAddress extends RegionNames {
  addressId: number
  shippingAddressName?: string
  shippingAddressPhone?: string
  address?: string
  ifDefault?: boolean
  /** Whether the goods can be delivered to the address. */
  isDelivery?: boolean
}

// The platform's name for this type.
export type { AddressBookRow as AddressRow }
