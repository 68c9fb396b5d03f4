import { computed, ref, watch } from 'vue'
import { createInvalidResponseError, requireData } from '@/apis/http'
import { PARTICIPANTS } from '@/apis/records/training'
import { getBuyTicketExplain } from '@/apis/training'
import { debounce, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { toCents } from '@/utils/prices'

export type Quote = ReturnType<typeof useQuote>

interface QuoteOptions {
  ticketId: number
  promoterId: number
  /**
   * Whether this ticket needs a quote. The server says so with the sign-up form, so this can change from false to true.
   */
  isNeeded(): boolean
  /** One of `PARTICIPANTS`. */
  getParticipants(): number
  getCompanionPhone(): string
  /** The user can enter the country code of the companion's phone number. */
  allowsForeignPhones: boolean
}

/** After a change, the user may still be typing. */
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
  const { ticketId, promoterId, isNeeded, getParticipants, getCompanionPhone, allowsForeignPhones } = options
  const countryCodeInput = ref(CHINA_CODE)
  /** Without a leading "+" or "00". */
  const countryCode = computed(() => countryCodeInput.value.trim().replace(/^(\+|00)/, ''))
  const hasCompanion = computed(() => getParticipants() !== PARTICIPANTS.BUYER)
  const companionPhone = computed(() => (hasCompanion.value ? getCompanionPhone().trim() : ''))

  /** Resolves without `cents` if the companion's phone number is incomplete. */
  async function loadPrice(): Promise<{ cents?: number }> {
    if (hasCompanion.value && !isCompletePhone(countryCode.value, companionPhone.value)) return {}
    const response = await getBuyTicketExplain({
      trainingTicketId: ticketId,
      recommendId: promoterId,
      withColleagues: hasCompanion.value,
      colleaguesCountryCode: countryCode.value,
      colleaguesTelephone: companionPhone.value,
    })
    const { colleaguesPrice, totalPrice } = requireData(response)
    const paysForCompanionOnly = getParticipants() === PARTICIPANTS.ADDED_COMPANION
    const cents = toCents(paysForCompanionOnly ? colleaguesPrice : totalPrice)
    if (Number.isNaN(cents)) throw createInvalidResponseError()
    return { cents }
  }
  const request = useRequest(loadPrice, { immediate: false })

  /** The user has changed the companion, and the new price hasn't been requested yet. */
  const isOutdated = ref(false)
  const isPending = computed(() => isOutdated.value || request.isFetching.value)
  const hasFailed = computed(() => !isPending.value && Boolean(request.error.value))
  /** Undefined while the price isn't known. */
  const cents = computed(() => {
    const isKnown = !isOutdated.value && !request.error.value
    return isKnown ? request.data.value?.cents : undefined
  })

  const refreshSoon = debounce(refresh, REQUEST_DELAY_MS)
  function refresh() {
    refreshSoon.cancel()
    isOutdated.value = false
    request.data.value = undefined
    return request.reload()
  }
  watch([getParticipants, countryCodeInput, companionPhone], () => {
    if (!isNeeded()) return
    isOutdated.value = true
    refreshSoon()
  })

  /**
   * Call this before the order. Requests the price once more, and resolves with whether it is still the one that the
   * user has seen. If not, a message tells the user why there is no order.
   */
  async function confirmPrice(shownCents: number): Promise<boolean> {
    const price = await request.reload() // Unlike `refresh`, this keeps the old price on the page meanwhile.
    if (price?.cents === shownCents) return true
    toast(describeProblem(price))
    return false
  }

  /** `price` is the result of `loadPrice`, or `undefined` if that has failed. */
  function describeProblem(price: { cents?: number } | undefined): string {
    if (!price) return '报价获取失败，请重试'
    if (price.cents !== undefined) return '报价已更新，请确认后再次报名'
    return allowsForeignPhones ? '请完整填写同行手机号及国家区号' : '请完整填写同行手机号'
  }

  return { countryCodeInput, countryCode, isPending, hasFailed, cents, refresh, confirmPrice }
}

function isCompletePhone(countryCode: string, phone: string): boolean {
  const phonePattern = countryCode === CHINA_CODE ? CHINESE_PHONE_PATTERN : FOREIGN_PHONE_PATTERN
  return COUNTRY_CODE_PATTERN.test(countryCode) && phonePattern.test(phone)
}
