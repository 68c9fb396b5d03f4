import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { RequestError, type Fields } from '@/apis/http'
import { useQuote } from '@/features/training/signUp/useQuote'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'

const asked = vi.hoisted(() => [] as Array<{ fields: Fields; answer(reply: object): void; fail(error: Error): void }>)
vi.mock('@/apis/study', async (original) => ({
  ...(await original<object>()),
  getBuyTicketExplain: (fields: Fields) => new Promise((answer, fail) => asked.push({ fields, answer, fail })),
}))

beforeEach(() => {
  vi.useFakeTimers()
  asked.length = 0
})

function open(party: number, phone = '') {
  const form = reactive({ party, phone })
  const ticket = { trainingTicketId: 95, recommendId: 0, isNeeded: () => true }
  const quote = effectScope().run(() =>
    useQuote({ ...ticket, getParticipants: () => form.party, getCompanionPhone: () => form.phone }),
  )!
  return { form, quote }
}

test('typing takes the price away, and only the answer to the last question brings one', async () => {
  const { form, quote } = open(1, '13900000000')
  void quote.refresh()
  expect(asked[0].fields).toMatchObject({ withColleagues: false, colleaguesCountryCode: '86', colleaguesTelephone: '' })
  form.party = 2
  await advanceTime(200)
  asked[0].answer({ totalPrice: 1 })
  form.phone = '13900000001'
  await advanceTime(200)
  expect([asked.length, quote.isPending.value, quote.cents.value]).toEqual([1, true, undefined])
  await advanceTime(50)
  expect([asked.length, quote.cents.value]).toEqual([2, undefined])
  form.party = 3
  await advanceTime(250)
  asked[2].answer({ totalPrice: 5, colleaguesPrice: 3 })
  asked[1].answer({ totalPrice: 2 })
  await advanceTime()
  expect([quote.isPending.value, quote.cents.value]).toEqual([false, 300])
})

test.each([
  ['+86', '13900000000', '86'],
  ['0086', '1390000000', undefined],
  ['1', '1390000000', '1'],
  ['12345', '13900000000', undefined],
])('code %s with phone %s is asked as %s', async (code, phone, sent) => {
  const { quote } = open(2, phone)
  quote.countryCodeInput.value = code
  await advanceTime(250)
  expect([asked[0]?.fields.colleaguesCountryCode, quote.isPending.value, quote.hasFailed.value]).toEqual([
    sent,
    Boolean(sent),
    false,
  ])
})

test('the order is held back when the price has changed or cannot be had', async () => {
  const { quote } = open(1)
  const confirm = (settle: (call: (typeof asked)[number]) => void) => {
    const confirmed = quote.confirmPrice(500, true)
    settle(asked.at(-1)!)
    return confirmed
  }
  expect(await confirm(({ answer }) => answer({ totalPrice: '5.00' }))).toBe(true)
  expect(await confirm(({ answer }) => answer({ totalPrice: 6 }))).toBe(false)
  expect([feedback.toast?.text, quote.cents.value]).toEqual(['报价已更新，请确认后再次报名', 600])
  expect(await confirm(({ fail }) => fail(new RequestError('')))).toBe(false)
  expect([feedback.toast?.text, quote.cents.value, quote.hasFailed.value]).toEqual([
    '报价获取失败，请重试',
    undefined,
    true,
  ])
})
