import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type DeliveryAddress } from '@/apis/records/shop'
import { deleteAddress, saveAddress } from '@/apis/shop'
import { useSubmission } from '@/composables'
import type { AddressHandBack } from '@/features/shop/addresses'
import { back, getPageBelow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { createChangeCheck, loadAddressBook, useNewAddressCheck, type AddressFields } from './addressReceipts'

/** Other pages may expose a function `chooseValue` that is for something else. */
const PAGES_WITH_ADDRESS = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

/** Saves and deletes an address, and closes the page afterwards. `savedAddress` is missing for a new address. */
export function useAddressSubmission(savedAddress: DeliveryAddress | undefined, onSaved: () => unknown) {
  const page = usePage()
  const openerPage = getPageBelow(page)

  /** Passes the result to the page that needs an address, and closes this page. */
  async function finish(message: string, result: AddressHandBack) {
    toast(message)
    const isForOpener = openerPage !== undefined && PAGES_WITH_ADDRESS.includes(openerPage.path)
    const chooseValue = isForOpener ? openerPage.exposed?.chooseValue : undefined
    if (typeof chooseValue === 'function') chooseValue(result)
    if (topPage.value === page) await back()
  }

  const { getId, lostResponseCheck } = savedAddress ? createChangeCheck(savedAddress) : useNewAddressCheck()
  const submitAddress = useSubmission({
    verb: '保存',
    async send(fields: AddressFields, signal) {
      const response = await saveAddress({ addressId: getId() ?? '', ...fields }, { signal })
      return requireData(response).addressId
    },
    lostResponseCheck,
    isIdempotent: savedAddress !== undefined,
    getUnsentPart: (fields) => fields,
    onSuccess(fields, addressId) {
      onSaved()
      const newAddressId = addressId ?? getId() ?? NO_ADDRESS_ID
      return finish('保存成功', { ...fields, newAddressId, fromSaveAddress: true })
    },
  })

  const addressId = savedAddress?.addressId
  const submitDeletion = useSubmission({
    verb: '删除',
    isIdempotent: true,
    send: (_: void, signal) => deleteAddress({ addressId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const addressBook = await loadAddressBook()
        return !addressBook.some(({ id }) => String(id) === String(addressId))
      },
    },
    onSuccess: () => finish('删除成功', { newAddressId: NO_ADDRESS_ID }),
  })

  return { submitAddress, submitDeletion }
}
