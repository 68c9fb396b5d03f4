import { requireData } from '@/apis/http'
import type { AddressRow, DeliveryAddress } from '@/apis/records/shop'
import { getAddress, getAddressList } from '@/apis/shop'
import { createNewRowCheck, useRowPrefetch, type LostResponseCheck } from '@/composables'
import { toList } from '@/utils/lists'
import { isSameText, keepLettersAndDigits } from '@/utils/text'

/** Finds out whether the server has saved an address although its response was lost. */

export type AddressFields = Omit<DeliveryAddress, 'addressId'>

export interface SavedAddressCheck {
  /** Returns the id of the address. For a new address, it is missing until the server has the address. */
  getId(): number | undefined
  lostResponseCheck: LostResponseCheck<AddressFields, string[]>
}

/** For an address that the server already had: compares all fields. */
export const createChangeCheck = ({ addressId }: DeliveryAddress): SavedAddressCheck => ({
  getId: () => addressId,
  lostResponseCheck: {
    async wasReceived(fields) {
      const savedAddress = requireData(await getAddress({ addressId }))
      const names = Object.keys(fields) as Array<keyof AddressFields>
      return names.every((name) => String(savedAddress[name] || '') === String(fields[name] || ''))
    },
  },
})

/**
 * For a new address: looks for a new row in the address book, and stores its id for `getId`. If the user then corrects
 * the address and saves it again, the id makes sure that this changes the new address, and doesn't add a second one.
 */
export function useNewAddressCheck(): SavedAddressCheck {
  let newId: number | undefined
  const { getRowsBefore, prefetch } = useRowPrefetch(loadAddressBook)
  void prefetch()
  const lostResponseCheck = createNewRowCheck<AddressFields, AddressRow>({
    getRowsBefore,
    fetchRows: loadAddressBook,
    getKey: ({ id }) => id,
    matches: isSameAddress,
    onFound({ id }) {
      newId = id
    },
  })
  return { getId: () => newId, lostResponseCheck }
}

export const loadAddressBook = async () => toList(await getAddressList())

/** In the address book, `address` also contains the region, and some digits of the phone number may be hidden. */
function isSameAddress(row: AddressRow, { name, address: street = '' }: AddressFields): boolean {
  const endsWithStreet = keepLettersAndDigits(row.address ?? '').endsWith(keepLettersAndDigits(street))
  return isSameText(row.name, name) && endsWithStreet
}
