import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type DeliveryAddress } from '@/apis/records/shopAddresses'
import { saveAddress } from '@/apis/shop'
import { useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { createExistingAddressTracker, useNewAddressTracker, type AddressFields } from './addressSaveTrackers'
import { useAddressResult } from './useAddressResult'

/**
 * Returns a function that saves an address, and then closes the page. Without `existingAddress`, it creates a new
 * address. `onSaved` runs before the page closes.
 */
export function useAddressSubmission(existingAddress: DeliveryAddress | undefined, onSaved: () => unknown) {
  const closeWithResult = useAddressResult()
  // If a response is lost, the tracker finds out whether the address was saved, and under which id.
  const { getAddressId, lostResponseCheck } = existingAddress
    ? createExistingAddressTracker(existingAddress)
    : useNewAddressTracker()

  return useSubmission({
    verb: '保存',
    async send(fields: AddressFields, signal) {
      // Without an id, the server adds a new address.
      const response = await saveAddress({ addressId: getAddressId() ?? '', ...fields }, { signal })
      return requireData(response).addressId
    },
    lostResponseCheck,
    isSafeToResend: existingAddress !== undefined,
    // Runs if the user has corrected a new address after a lost response, and the server has the first version. All
    // fields are then sent again. They replace that version, because `lostResponseCheck` has found its id.
    getUnsentPart: (correctedFields) => correctedFields,
    onSuccess(fields, addressIdInResponse) {
      onSaved()
      toast('保存成功')
      // If the response was lost, only the tracker knows the id.
      const newAddressId = addressIdInResponse ?? getAddressId() ?? NO_ADDRESS_ID
      return closeWithResult({ ...fields, newAddressId, fromSaveAddress: true })
    },
  })
}
