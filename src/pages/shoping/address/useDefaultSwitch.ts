import { computed, ref } from 'vue'
import type { DeliveryAddress } from '@/apis/records/shopAddresses'
import { getDefaultAddress } from '@/apis/shop'

/**
 * The switch that makes an address the default one. `savedAddress` is missing for a new address. If the user has no
 * default address yet, the switch of a new address is on.
 */
export function useDefaultSwitch(savedAddress: DeliveryAddress | undefined) {
  const suggestion = ref(Boolean(savedAddress?.state))
  /** Missing until the user has touched the switch. Until then, the suggestion counts, even if it arrives late. */
  const choice = ref<boolean>()
  if (!savedAddress) void loadSuggestion()

  async function loadSuggestion() {
    try {
      const defaultAddress = await getDefaultAddress()
      suggestion.value = !defaultAddress
    } catch {
      // The switch stays off. The user can still turn it on.
    }
  }

  return {
    isDefault: computed({
      get: () => choice.value ?? suggestion.value,
      set(isOn) {
        choice.value = isOn
      },
    }),
    /** Whether the user has touched the switch. */
    wasSwitched: computed(() => choice.value !== undefined),
  }
}
