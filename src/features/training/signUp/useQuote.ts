import { computed, ref, watch } from 'vue'
import { required } from '@/apis/http'
import { PARTY } from '@/apis/records/training'
import { getBuyTicketExplain } from '@/apis/study'
import { debounce, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { toCents } from '@/utils/prices'

const TYPING_MS = 250
const HOME_CODE = '86'

interface Quoted {
  trainingTicketId: number
  recommendId: number
  /** Whether the ticket is quoted at all; known once its form has loaded. */
  applies(): boolean
  party(): number
  companionPhone(): string
}

const isWhole = (code: string, phone: string) =>
  /^\d{1,4}$/.test(code) && (code === HOME_CODE ? /^\d{11}$/ : /^\d{5,15}$/).test(phone)

/** The server's price for the people who sign up, kept current while the member types. */
export function useQuote({ trainingTicketId, recommendId, applies, party, companionPhone }: Quoted) {
  const typedCode = ref(HOME_CODE)
  const code = computed(() => typedCode.value.trim().replace(/^(\+|00)/, ''))
  const phone = computed(() => (party() === PARTY.ALONE ? '' : companionPhone().trim()))

  async function load(): Promise<{ cents?: number }> {
    const withColleagues = party() !== PARTY.ALONE
    const key = party() === PARTY.ADDED ? 'colleaguesPrice' : 'totalPrice'
    if (withColleagues && !isWhole(code.value, phone.value)) return {}
    const people = { withColleagues, colleaguesCountryCode: code.value, colleaguesTelephone: phone.value }
    const cents = toCents(required(await getBuyTicketExplain({ trainingTicketId, recommendId, ...people }))[key])
    return Number.isNaN(cents) ? {} : { cents }
  }
  const record = useRecord(load, { now: false })

  const typing = ref(false)
  const askSoon = debounce(ask, TYPING_MS)
  function ask() {
    askSoon.cancel()
    typing.value = false
    record.data.value = undefined
    return record.reload()
  }
  watch([party, typedCode, phone], () => {
    if (!applies()) return
    typing.value = true
    askSoon()
  })

  const pending = computed(() => typing.value || record.busy.value)

  /** Asks once more before the order; answers whether the price is still the one that the member saw. */
  async function confirm(seen: number, asksCode: boolean): Promise<boolean> {
    const fresh = await record.reload()
    if (!fresh) toast('报价获取失败，请重试')
    else if (fresh.cents === undefined) toast(asksCode ? '请完整填写同行手机号及国家区号' : '请完整填写同行手机号')
    else if (fresh.cents !== seen) toast('报价已更新，请确认后再次报名')
    return fresh?.cents === seen
  }

  return {
    typedCode,
    code,
    pending,
    failed: computed(() => !pending.value && Boolean(record.failure.value)),
    cents: computed(() => (typing.value || record.failure.value ? undefined : record.data.value?.cents)),
    ask,
    confirm,
  }
}

export type Quote = ReturnType<typeof useQuote>
