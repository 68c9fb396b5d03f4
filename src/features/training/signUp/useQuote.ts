import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import { PARTICIPANTS } from '@/apis/records/training'
import { getBuyTicketExplain } from '@/apis/training'
import { debounce, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { toCents } from '@/utils/prices'

export type Quote = ReturnType<typeof useQuote>

interface QuoteOptions {
  trainingTicketId: number
  recommendId: number
  /** Whether this ticket needs a quote. The server says so with the sign-up form, so this can change from false to true. */
  isNeeded(): boolean
  /** One of `PARTICIPANTS`. */
  getParticipants(): number
  getCompanionPhone(): string
  /** The user can enter the country code of the companion's phone number. */
  allowsForeignPhones: boolean
}

const REQUEST_DELAY_MS = 250
const CHINA_CODE = '86'
const COUNTRY_CODE = /^\d{1,4}$/
const CHINESE_PHONE = /^\d{11}$/
const FOREIGN_PHONE = /^\d{5,15}$/

/**
 * For tickets whose price depends on who takes part. Requests the price from the server, again whenever the user changes the
 * companion. While the companion's phone number is incomplete, there is no price.
 */
export function useQuote(options: QuoteOptions) {
  const { isNeeded, getParticipants, getCompanionPhone } = options
  const countryCodeInput = ref(CHINA_CODE)
  /** Without a leading "+" or "00". */
  const countryCode = computed(() => countryCodeInput.value.trim().replace(/^(\+|00)/, ''))
  const hasCompanion = computed(() => getParticipants() !== PARTICIPANTS.BUYER)
  const companionPhone = computed(() => (hasCompanion.value ? getCompanionPhone().trim() : ''))

  /** Resolves without `cents` if there is no price. */
  async function loadPrice(): Promise<{ cents?: number }> {
    if (hasCompanion.value && !isCompletePhone(countryCode.value, companionPhone.value)) return {}
    const isForCompanionAlone = getParticipants() === PARTICIPANTS.ADDED_COMPANION
    const response = await getBuyTicketExplain({
      trainingTicketId: options.trainingTicketId,
      recommendId: options.recommendId,
      withColleagues: hasCompanion.value,
      colleaguesCountryCode: countryCode.value,
      colleaguesTelephone: companionPhone.value,
    })
    const { colleaguesPrice, totalPrice } = requireData(response)
    const cents = toCents(isForCompanionAlone ? colleaguesPrice : totalPrice)
    return Number.isNaN(cents) ? {} : { cents }
  }
  const request = useRequest(loadPrice, { immediate: false })

  /** The user has changed the companion, and the new price hasn't been requested yet. */
  const isOutdated = ref(false)
  const isPending = computed(() => isOutdated.value || request.isFetching.value)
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
   * To be called before the order. Requests the price once more, and resolves with whether it is still the one that the user
   * has seen. If not, a message tells the user why there is no order.
   */
  async function confirmPrice(shownCents: number): Promise<boolean> {
    const price = await request.reload()
    if (price?.cents === shownCents) return true
    if (!price) toast('报价获取失败，请重试')
    else if (price.cents !== undefined) toast('报价已更新，请确认后再次报名')
    else toast(options.allowsForeignPhones ? '请完整填写同行手机号及国家区号' : '请完整填写同行手机号')
    return false
  }

  return {
    countryCodeInput,
    countryCode,
    isPending,
    hasFailed: computed(() => !isPending.value && Boolean(request.error.value)),
    /** Undefined while the price isn't known. */
    cents: computed(() => (isOutdated.value || request.error.value ? undefined : request.data.value?.cents)),
    refresh,
    confirmPrice,
  }
}

function isCompletePhone(countryCode: string, phone: string): boolean {
  const pattern = countryCode === CHINA_CODE ? CHINESE_PHONE : FOREIGN_PHONE
  return COUNTRY_CODE.test(countryCode) && pattern.test(phone)
}
