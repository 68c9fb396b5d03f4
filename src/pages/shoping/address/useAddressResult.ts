import { useHasUserLeft } from '@/composables'
import type { AddressHandBack } from '@/features/shop/addresses'
import { back, getPageBelow, usePage } from '@/navigation'

/**
 * The pages that need to know when the user has saved or deleted an address. They expose a function `chooseValue` for
 * this. On other pages, a function with this name may do something else.
 */
const PAGES_WITH_ADDRESS = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

/** Returns a function that closes the address page, and passes the result to the page that has opened it. */
export function useAddressResult() {
  const page = usePage()
  const hasUserLeft = useHasUserLeft()
  const openerPage = getPageBelow(page)

  return async function closeWithResult(result: AddressHandBack) {
    if (openerPage && PAGES_WITH_ADDRESS.includes(openerPage.path)) {
      const chooseValue = openerPage.exposed?.chooseValue
      if (typeof chooseValue === 'function') chooseValue(result)
    }
    if (!hasUserLeft()) await back()
  }
}
