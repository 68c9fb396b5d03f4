import { reactive } from 'vue'
import { useAction } from '@/composables'
import { loadAddressBook, type AddressOption } from '@/features/shop/addresses'

/** The state of the `AddressSheet` in which the user chooses one of their addresses. */
export function useAddressSheet() {
  const sheet = reactive({ isOpen: false, addresses: [] as AddressOption[] })

  /** Opens the sheet once the addresses have loaded. */
  const openSheet = useAction(async () => {
    const addresses = await loadAddressBook()
    sheet.addresses = addresses.map((address) => ({ ...address, isDefault: Boolean(address.state) }))
    sheet.isOpen = true
  })
  return { sheet, openSheet }
}
