import { reactive } from 'vue'
import { getAddressList } from '@/apis/shop'
import { useAction } from '@/composables'
import type { AddressOption } from '@/features/shop/addresses'
import { toList } from '@/utils/lists'

/** The state of the `AddressSheet` in which the user chooses one of their addresses. */
export function useAddressSheet() {
  const sheet = reactive({ isOpen: false, addresses: [] as AddressOption[] })

  const openSheet = useAction(async () => {
    const addresses = toList(await getAddressList())
    sheet.addresses = addresses.map((address) => ({ ...address, isDefault: Boolean(address.state) }))
    sheet.isOpen = true
  })
  return { sheet, openSheet }
}
