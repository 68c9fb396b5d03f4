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
 * Saves or deletes an address, and then closes the page. Without `existingAddress`, a new address is created. Then
 * there is nothing to delete, so `submitDeletion` must not be called. `onSaved` runs before the page closes, but not
 * after a deletion.
 */
export function useAddressSubmission(existingAddress: DeliveryAddress | undefined, onSaved: () => unknown) {
  const page = usePage()
  const openerPage = getPageBelow(page)

  /** Passes the result to the page that has opened this one, if that page takes over addresses. */
  function handBackAddress(result: AddressHandBack) {
    if (!openerPage || !PAGES_THAT_TAKE_ADDRESS.includes(openerPage.path)) return
    const chooseValue = openerPage.exposed?.chooseValue
    if (typeof chooseValue === 'function') chooseValue(result)
  }

  async function closePage() {
    const isOnTop = topPage.value === page // The user may have left while the request was running.
    if (isOnTop) await back()
  }

  // If a response is lost, the tracker finds out whether the address was saved, and under which id.
  const { getAddressId, lostResponseCheck } = existingAddress
    ? createExistingAddressTracker(existingAddress)
    : useNewAddressTracker()
  const submitAddress = useSubmission({
    verb: '保存',
    async send(fields: AddressFields, signal) {
      // Without an id, the server adds a new address.
      const response = await saveAddress({ addressId: getAddressId() ?? '', ...fields }, { signal })
      return requireData(response).addressId
    },
    lostResponseCheck,
    isIdempotent: existingAddress !== undefined,
    // If the user corrects a new address after a lost response, the server may already have the first version. Then all
    // fields are sent again, under the id that `lostResponseCheck` has found, and replace that version.
    getUnsentPart: (fields) => fields,
    onSuccess(fields, addressIdInResponse) {
      onSaved()
      // If the response was lost, only the tracker knows the id.
      const newAddressId = addressIdInResponse ?? getAddressId() ?? NO_ADDRESS_ID
      toast('保存成功')
      handBackAddress({ ...fields, newAddressId, fromSaveAddress: true })
      return closePage()
    },
  })

  const addressId = existingAddress?.addressId
  const submitDeletion = useSubmission({
    verb: '删除',
    isIdempotent: true,
    send: (_content: void, signal) => deleteAddress({ addressId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const addressBook = await loadAddressBook()
        // The rows of the address book call the same id `id`.
        return !addressBook.some(({ id }) => String(id) === String(addressId))
      },
    },
    onSuccess() {
      toast('删除成功')
      handBackAddress({ newAddressId: NO_ADDRESS_ID })
      return closePage()
    },
  })

  return { submitAddress, submitDeletion }
}
