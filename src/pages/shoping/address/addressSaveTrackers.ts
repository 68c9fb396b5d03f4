import { requireData } from '@/apis/http'
import type { AddressBookRow, DeliveryAddress } from '@/apis/records/shopAddresses'
import { getAddress } from '@/apis/shop'
import { createNewRowCheck, useRowPrefetch, type LostResponseCheck } from '@/composables'
import { loadAddressBook } from '@/features/shop/addresses'
import { isSameText, keepLettersAndDigits } from '@/utils/text'

export type AddressFields = Omit<DeliveryAddress, 'addressId'>

/** The ids in the address book before the address was sent. */
type KnownAddressIds = string[]

/** Finds out whether the server has saved an address although the response was lost, and under which id. */
export interface AddressSaveTracker {
  /** Missing for a new address, unless `lostResponseCheck` has found it on the server. */
  getAddressId(): number | undefined
  lostResponseCheck: LostResponseCheck<AddressFields, KnownAddressIds>
}

/** Returns the tracker for an address in the address book. It is saved if all its fields are the same on the server. */
export const createExistingAddressTracker = ({ addressId }: DeliveryAddress): AddressSaveTracker => ({
  getAddressId: () => addressId,
  lostResponseCheck: {
    async wasReceived(fields) {
      const savedAddress = requireData(await getAddress({ addressId }))
      const fieldNames = Object.keys(fields) as Array<keyof AddressFields>
      return fieldNames.every((name) => isSameValue(savedAddress[name], fields[name]))
    },
  },
})

/**
 * Compares two values of a field. An empty one may be `''`, 0 or missing, and the server may send numbers as strings.
 */
const isSameValue = (a: unknown, b: unknown) => String(a || '') === String(b || '')

/**
 * Returns the tracker for a new address. It looks for a new row in the address book, and remembers its id. If the user
 * then corrects the address and saves it again, the id makes sure that this changes the new address, and doesn't add a
 * second one.
 */
export function useNewAddressTracker(): AddressSaveTracker {
  let foundAddressId: number | undefined
  const { getRowsBefore, prefetch } = useRowPrefetch(loadAddressBook)
  void prefetch()
  const lostResponseCheck = createNewRowCheck<AddressFields, AddressBookRow>({
    getRowsBefore,
    fetchRows: loadAddressBook,
    getKey: ({ id }) => id,
    matches: isSameAddress,
    onFound({ id }) {
      foundAddressId = id
    },
  })
  return { getAddressId: () => foundAddressId, lostResponseCheck }
}

/**
 * Compares the name and the end of the address. The address book also contains the region in `address`, and may hide
 * some digits of the phone number, so these can't be compared.
 */
function isSameAddress(row: AddressBookRow, fields: AddressFields): boolean {
  const wholeAddress = keepLettersAndDigits(row.address ?? '')
  const street = keepLettersAndDigits(fields.address ?? '')
  return isSameText(row.name, fields.name) && wholeAddress.endsWith(street)
}
