import { computed, ref, watch } from 'vue'
import { createInvalidResponseError, requireData } from '@/apis/http'
import { PARTICIPANT_MODE } from '@/apis/records/trainingOrders'
import { getSignUpForm } from '@/apis/training'
import { debounce, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import type { CodeOf } from '@/utils/codes'
import { toCents } from '@/utils/prices'

export type Quote = ReturnType<typeof useQuote>

interface QuoteOptions {
  ticketId: number
  promoterId: number
  /** Whether the user can enter the country code of the companion's phone number. */
  allowsForeignPhones: boolean

  // These are functions because their results change while the form is open.
  /** Whether this ticket needs a quote. The server says so with the sign-up form. */
  isNeeded(): boolean
  getParticipantMode(): CodeOf<typeof PARTICIPANT_MODE>
  getCompanionPhone(): string
}

/** How long a request waits after the last change, because the user may still be typing. */
export const REQUEST_DELAY_MS = 250
const CHINA_CODE = '86'
const COUNTRY_CODE_PATTERN = /^\d{1,4}$/
const CHINESE_PHONE_PATTERN = /^\d{11}$/
const FOREIGN_PHONE_PATTERN = /^\d{5,15}$/

/**
 * Loads the price of a ticket that depends on who takes part, and loads it again whenever the user changes the
 * companion. While the companion's phone number is incomplete, there is no price.
 */
export function useQuote(options: QuoteOptions) {
  const { ticketId, promoterId, isNeeded, getParticipantMode, getCompanionPhone, allowsForeignPhones } = options
  const countryCodeInput = ref(CHINA_CODE)
  /** Without a leading "+" or "00". */
  const countryCode = computed(() => countryCodeInput.value.trim().replace(/^(\+|00)/, ''))
  const hasCompanion = computed(() => getParticipantMode() !== PARTICIPANT_MODE.BUYER)
  const companionPhone = computed(() => (hasCompanion.value ? getCompanionPhone().trim() : ''))
  const phoneError = allowsForeignPhones ? '请完整填写同行手机号及国家区号' : '请完整填写同行手机号'

  /** Resolves with the price in cents. */
  async function loadPrice(): Promise<number | 'phoneIncomplete'> {
    if (hasCompanion.value && !isCompletePhone(countryCode.value, companionPhone.value)) return 'phoneIncomplete'
    const response = await getSignUpForm({
      trainingTicketId: ticketId,
      recommendId: promoterId,
      withColleagues: hasCompanion.value,
      colleaguesCountryCode: countryCode.value,
      colleaguesTelephone: companionPhone.value,
    })
    const { colleaguesPrice, totalPrice } = requireData(response)
    const paysForCompanionOnly = getParticipantMode() === PARTICIPANT_MODE.ADDED_COMPANION
    const price = toCents(paysForCompanionOnly ? colleaguesPrice : totalPrice)
    if (Number.isNaN(price)) throw createInvalidResponseError()
    return price
  }
  const request = useRequest(loadPrice, { immediate: false })

  /**
   * Whether the request for a new price waits until the user has stopped typing, because they have changed the
   * companion.
   */
  const isRefreshScheduled = ref(false)
  const isPending = computed(() => isRefreshScheduled.value || request.isFetching.value)
  const hasFailed = computed(() => !isPending.value && Boolean(request.error.value))
  /** Undefined while the price isn't known. */
  const cents = computed(() => {
    const price = request.data.value
    const isKnown = typeof price === 'number' && !isRefreshScheduled.value && !request.error.value
    return isKnown ? price : undefined
  })

  /** Removes the old price from the page, and requests the new one immediately. */
  function refresh() {
    refreshSoon.cancel() // This request contains the latest change already.
    isRefreshScheduled.value = false
    request.data.value = undefined
    return request.reload()
  }
  const refreshSoon = debounce(refresh, REQUEST_DELAY_MS)
  watch([getParticipantMode, countryCodeInput, companionPhone], () => {
    if (!isNeeded()) return
    isRefreshScheduled.value = true
    refreshSoon()
  })

  /**
   * Call this before the order. Requests the price once more, and resolves with whether it is still the one that the
   * user has seen. If not, a message tells the user why there is no order.
   */
  async function confirmPrice(shownCents: number): Promise<boolean> {
    const price = await request.reload() // Unlike `refresh`, this keeps the old price on the page meanwhile.
    if (price === shownCents) return true
    if (price === undefined) toast('报价获取失败，请重试')
    else if (price === 'phoneIncomplete') toast(phoneError)
    else toast('报价已更新，请确认后再次报名')
    return false
  }

  return { countryCodeInput, countryCode, isPending, hasFailed, cents, refresh, confirmPrice }
}

function isCompletePhone(countryCode: string, phone: string): boolean {
  const phonePattern = countryCode === CHINA_CODE ? CHINESE_PHONE_PATTERN : FOREIGN_PHONE_PATTERN
  return COUNTRY_CODE_PATTERN.test(countryCode) && phonePattern.test(phone)
}
