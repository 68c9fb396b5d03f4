import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type DeliveryAddress } from '@/apis/records/shop'
import { deleteAddress, saveAddress } from '@/apis/shop'
import { useSubmission } from '@/composables'
import { loadAddressBook, type AddressHandBack } from '@/features/shop/addresses'
import { back, getPageBelow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { createExistingAddressTracker, useNewAddressTracker, type AddressFields } from './addressSaveTrackers'

/**
 * The pages that take over the saved address. They expose a function `chooseValue` for it. On other pages, a function
 * with this name may do something else.
 */
const PAGES_THAT_TAKE_ADDRESS = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

/**
 * Saves or deletes an address, and then closes the page. `savedAddress` is missing for a new address, which can't be
 * deleted. `onSaved` runs before the page closes.
 */
export function useAddressSubmission(savedAddress: DeliveryAddress | undefined, onSaved: () => unknown) {
  const page = usePage()
  const openerPage = getPageBelow(page)

  async function closePage(message: string, result: AddressHandBack) {
    toast(message)
    if (openerPage && PAGES_THAT_TAKE_ADDRESS.includes(openerPage.path)) {
      const chooseValue = openerPage.exposed?.chooseValue
      if (typeof chooseValue === 'function') chooseValue(result)
    }
    const isOnTop = topPage.value === page // The user may have left while the request was running.
    if (isOnTop) await back()
  }

  const { getAddressId, lostResponseCheck } = savedAddress
    ? createExistingAddressTracker(savedAddress)
    : useNewAddressTracker()
  const submitAddress = useSubmission({
    verb: '保存',
    async send(fields: AddressFields, signal) {
      // Without an id, the server adds a new address.
      const response = await saveAddress({ addressId: getAddressId() ?? '', ...fields }, { signal })
      return requireData(response).addressId
    },
    lostResponseCheck,
    isIdempotent: savedAddress !== undefined,
    // If the user corrects a new address after a lost response, all fields are sent again, under the id that
    // `lostResponseCheck` has found.
    getUnsentPart: (fields) => fields,
    onSuccess(fields, addressIdInResponse) {
      onSaved()
      // If the response was lost, only the tracker knows the id.
      const newAddressId = addressIdInResponse ?? getAddressId() ?? NO_ADDRESS_ID
      return closePage('保存成功', { ...fields, newAddressId, fromSaveAddress: true })
    },
  })

  const addressId = savedAddress?.addressId
  const submitDeletion = useSubmission({
    verb: '删除',
    isIdempotent: true,
    send: (_content: void, signal) => deleteAddress({ addressId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const addressBook = await loadAddressBook()
        return !addressBook.some(({ id }) => String(id) === String(addressId))
      },
    },
    onSuccess: () => closePage('删除成功', { newAddressId: NO_ADDRESS_ID }),
  })

  return { submitAddress, submitDeletion }
}
