/**
 * The price in the sign-up form of a training whose price depends on who takes part. The form requests it from the
 * server, and confirms it before the order.
 */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { effectScope, reactive, type EffectScope } from 'vue'
import { RequestError, type Fields } from '@/apis/http'
import { PARTICIPANT_MODE, type TrainingBuyExplain } from '@/apis/records/trainingOrders'
import { REQUEST_DELAY_MS, useQuote } from '@/features/training/signUp/useQuote'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'

/**
 * A call that has not been answered yet: what the app sent, and the two functions that settle its
 * promise.
 */
interface PriceRequest {
  fields: Fields
  respond(response: TrainingBuyExplain): void
  fail(error: Error): void
}

/** The requests for a price that the app has sent. They stay open until the test responds. */
const requests = vi.hoisted(() => [] as PriceRequest[])
// Vitest moves this call above the imports, which is why `requests` has to come from `vi.hoisted`.
// Spreading the original module keeps its other functions, and only `getSignUpForm` is replaced.
vi.mock('@/apis/training', async (original) => ({
  ...(await original<object>()),
  getSignUpForm: (fields: Fields) =>
    new Promise((respond, fail) => requests.push({ fields, respond, fail } as PriceRequest)),
}))

let formScope: EffectScope
beforeEach(() => {
  vi.useFakeTimers()
  // Empties the array in place, because the mock keeps pushing to this same array.
  requests.length = 0
  // `feedback` is shared by all tests, so a toast left by one test could satisfy the next.
  feedback.toast = undefined
  formScope = effectScope()
})
// Ends the effects that `useQuote` has created in this scope, so that the form of one test doesn't
// react during the next.
afterEach(() => formScope.stop())

/** Calls `useQuote` as the sign-up form does. `formScope` takes the place of the form's component. */
function openForm(participantMode: number, companionPhone = '') {
  // The form is reactive and is read through getters, so a test can change a field later and
  // `useQuote` notices.
  const form = reactive({ participantMode, companionPhone })
  const quote = formScope.run(() =>
    useQuote({
      ticketId: 95,
      promoterId: 0,
      isNeeded: () => true,
      getParticipantMode: () => form.participantMode,
      getCompanionPhone: () => form.companionPhone,
      allowsForeignPhones: true,
    }),
  )!
  return { form, quote }
}

describe('the request for a price', () => {
  test('the request leaves out the phone number of the companion if the buyer comes alone', () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER, '13900000000')
    // The promise is not awaited, because it can't settle before the test responds. `refresh`
    // sends its request at once, without the delay for typing.
    void quote.refresh()
    expect(requests[0].fields).toMatchObject({
      withColleagues: false,
      colleaguesCountryCode: '86',
      colleaguesTelephone: '',
    })
  })

  test('the request is not sent before the user has stopped typing', async () => {
    const { form, quote } = openForm(PARTICIPANT_MODE.BUYER_AND_COMPANION, '13900000000')
    form.companionPhone = '13900000001'
    // The second change restarts the delay. When the requests are counted for the first time, more
    // than one delay may have passed since the first change, but only `REQUEST_DELAY_MS - 50`
    // since the second. The last 50 ms complete it, and both changes together cause one request.
    await advanceTime(REQUEST_DELAY_MS - 50)
    form.companionPhone = '13900000002'
    await advanceTime(REQUEST_DELAY_MS - 50)
    expect(requests).toHaveLength(0)

    await advanceTime(50)
    expect(requests).toHaveLength(1)
    expect(quote.isPending.value).toBe(true)
  })

  test('the response is ignored if the user has changed the companion meanwhile', async () => {
    const { form, quote } = openForm(PARTICIPANT_MODE.BUYER, '13900000000')
    void quote.refresh()
    form.participantMode = PARTICIPANT_MODE.BUYER_AND_COMPANION
    // Lets the app notice the change before the response to the outdated request arrives.
    await advanceTime(0)
    requests[0].respond({ totalPrice: 1 })
    await advanceTime(0)
    expect(quote.isPending.value).toBe(true) // The next request is due soon.
    expect(quote.cents.value).toBeUndefined()
  })

  test('a new request replaces an earlier one, whose response is ignored', async () => {
    const { form, quote } = openForm(PARTICIPANT_MODE.BUYER_AND_COMPANION, '13900000001')
    void quote.refresh()
    form.participantMode = PARTICIPANT_MODE.ADDED_COMPANION
    await advanceTime(REQUEST_DELAY_MS)
    const [earlierRequest, latestRequest] = requests
    // The responses arrive in reverse order, so the outdated one comes last and would overwrite
    // the price if it were not ignored.
    latestRequest.respond({ totalPrice: 5, colleaguesPrice: 3 })
    earlierRequest.respond({ totalPrice: 2 })
    await advanceTime(0)
    expect(quote.isPending.value).toBe(false)
    expect(quote.cents.value).toBe(300) // Users who only add a companion pay `colleaguesPrice`.
  })

  // The plus sign is removed before sending. Ten digits are enough for the code 1, whereas the
  // next test shows that they are too few for China.
  test.each([
    { input: '+86', phone: '13900000000', sentCode: '86' },
    { input: '1', phone: '1390000000', sentCode: '1' },
  ])(
    'the request contains the country code $sentCode if the user enters $input',
    async ({ input, phone, sentCode }) => {
      const { quote } = openForm(PARTICIPANT_MODE.BUYER_AND_COMPANION, phone)
      quote.countryCodeInput.value = input
      await advanceTime(REQUEST_DELAY_MS)
      expect(requests[0].fields.colleaguesCountryCode).toBe(sentCode)
    },
  )

  // 0086 is treated like 86, so the ten digits are refused. Incomplete input is an ordinary state
  // while the user types, so it leaves the quote neither pending nor failed.
  test.each([
    { problem: 'a Chinese phone number is too short', input: '0086', phone: '1390000000' },
    { problem: 'the country code is too long', input: '12345', phone: '13900000000' },
  ])('the request is not sent if $problem, and this is not shown as a failure', async ({ input, phone }) => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER_AND_COMPANION, phone)
    quote.countryCodeInput.value = input
    await advanceTime(REQUEST_DELAY_MS)
    expect(requests).toEqual([])
    expect(quote.isPending.value).toBe(false)
    expect(quote.hasFailed.value).toBe(false)
  })
})

describe('the confirmation of the price before an order', () => {
  const SHOWN_CENTS = 500

  test('the confirmation succeeds if the price is the same', async () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER)
    const confirmation = quote.confirmPrice(SHOWN_CENTS)
    // The response must come before the `await` below, which would otherwise wait forever. The
    // server may send the price as text: '5.00' yuan equals the 500 cents shown.
    requests[0].respond({ totalPrice: '5.00' })
    expect(await confirmation).toBe(true)
  })

  test('the confirmation fails if the price has changed, and shows the new one', async () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER)
    const confirmation = quote.confirmPrice(SHOWN_CENTS)
    requests[0].respond({ totalPrice: 6 })
    expect(await confirmation).toBe(false)
    expect(feedback.toast?.text).toBe('报价已更新，请确认后再次报名')
    // The new price is in place already, so the user can check it and try again.
    expect(quote.cents.value).toBe(600)
  })

  test('the confirmation fails if the request fails', async () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER)
    const confirmation = quote.confirmPrice(SHOWN_CENTS)
    requests[0].fail(new RequestError(''))
    expect(await confirmation).toBe(false)
    expect(feedback.toast?.text).toBe('报价获取失败，请重试')
    // No price is left to order with, and `hasFailed` tells this state apart from incomplete
    // input.
    expect(quote.cents.value).toBeUndefined()
    expect(quote.hasFailed.value).toBe(true)
  })

  test('the confirmation fails if the server sends no price', async () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER)
    const confirmation = quote.confirmPrice(SHOWN_CENTS)
    // The request itself succeeds here, but a response without a price is handled like a failed
    // request.
    requests[0].respond({})
    expect(await confirmation).toBe(false)
    expect(feedback.toast?.text).toBe('报价获取失败，请重试')
    expect(quote.hasFailed.value).toBe(true)
  })

  test("the confirmation fails if the companion's phone number is incomplete", async () => {
    const { quote } = openForm(PARTICIPANT_MODE.BUYER_AND_COMPANION, '139')
    // Nothing has to respond here, because the input is checked before a request is made. The
    // toast names the input as the problem, and not the server.
    expect(await quote.confirmPrice(SHOWN_CENTS)).toBe(false)
    expect(feedback.toast?.text).toBe('请完整填写同行手机号及国家区号')
    expect(requests).toEqual([])
  })
})
