/** Where the mock server's shop delivers its products, and what that costs. */

import type { Address } from './addresses'
import type { Product } from './products'

/** The codes of 内蒙古, 海南, 西藏, 青海 and 新疆. */
const REMOTE_PROVINCE_CODES = [15, 46, 54, 63, 65]
const REMOTE_SURCHARGE_CENTS = 1000

const isRemote = ({ provinceCode }: Address) => REMOTE_PROVINCE_CODES.includes(provinceCode)

/** Whether the shop delivers the product to this address. If the user has no address yet, this is true. */
export function canDeliver({ excludesRemoteProvinces }: Product, address: Address | undefined): boolean {
  if (!address || !excludesRemoteProvinces) return true
  return !isRemote(address)
}

/**
 * Returns what the delivery of an order costs. All its products are sent in one parcel, so only the highest freight
 * counts.
 */
export function calculateFreightCents(products: Product[], address: Address | undefined): number {
  const productsToSend = products.filter((product) => !product.isVirtual && canDeliver(product, address))
  if (!address || !productsToSend.length) return 0
  const highestFreightCents = Math.max(...productsToSend.map(({ freightCents }) => freightCents))
  return highestFreightCents + (isRemote(address) ? REMOTE_SURCHARGE_CENTS : 0)
}
