import { NO_ADDRESS_ID } from '@/apis/records/shopAddresses'
import { deleteAddress } from '@/apis/shop'
import { useSubmission } from '@/composables'
import { loadAddressBook } from '@/features/shop/addresses'
import { toast } from '@/platform/feedback'
import { useAddressResult } from './useAddressResult'

/** Returns a function that deletes an address, and then closes the page. */
export function useAddressDeletion(addressId: number) {
  const closeWithResult = useAddressResult()

  return useSubmission({
    verb: '删除',
    isSafeToResend: true,
    send: (_noContent: void, signal) => deleteAddress({ addressId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const addressBook = await loadAddressBook()
        return !addressBook.some(({ id }) => String(id) === String(addressId))
      },
    },
    onSuccess() {
      toast('删除成功')
      return closeWithResult({ newAddressId: NO_ADDRESS_ID })
    },
  })
}
