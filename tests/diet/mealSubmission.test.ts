/** Tests the next submission of a cart after the server has added its foods to the diary, but the response was lost. */

import { afterEach, expect, test, vi } from 'vitest'
import { foodHomePageList, selectFood } from '@/apis/diet'
import { RequestError } from '@/apis/http'
import { useCart } from '@/pages/dietPlan/selectFood/useCart'
import { reopenAppAt } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/diet')
const loadDiary = vi.mocked(foodHomePageList)
const submitFoods = vi.mocked(selectFood)
const getSubmitted = (field: 'foodIds' | 'foodWeight') => submitFoods.mock.calls.map(([fields]) => fields?.[field])

const RICE = { foodId: 1, foodName: '米饭', unitNum: 100 }
const EGG = { foodId: 2, foodName: '鸡蛋', unitNum: 50 }
const LOST_RESPONSE = new RequestError('', 'responseLost')

afterEach(() => {
  vi.resetAllMocks()
  vi.useRealTimers()
})

/**
 * The user submits 100 g of rice. The server saves it, but then the phone is offline. So the app can't find that out
 * before the next submission.
 */
async function submitRiceWithLostResponse() {
  loadDiary.mockResolvedValue([])
  const cart = await runInPage(useCart)
  cart.addFood(RICE, 100)
  submitFoods.mockImplementationOnce(async () => {
    loadDiary.mockRejectedValue(LOST_RESPONSE)
    throw LOST_RESPONSE
  })
  await cart.submit()
  // The phone is online again.
  loadDiary.mockResolvedValue([RICE])
  return cart
}

test('the next submission only contains the foods that the server does not have yet', async () => {
  const cart = await submitRiceWithLostResponse()
  cart.addFood(EGG, 50)
  await cart.submit()
  expect(getSubmitted('foodIds')).toEqual(['1', '2'])
  expect(cart.foods.value).toEqual([])
})

test.each([
  { change: 'increased', newWeight: 150, submittedWeights: ['100', '50'] },
  // The user can't remove anything from the diary, so the 100 g stay there.
  { change: 'reduced', newWeight: 60, submittedWeights: ['100'] },
])('no weight is added twice if the user has $change it before the next submission', async (testCase) => {
  const cart = await submitRiceWithLostResponse()
  cart.addFood(RICE, testCase.newWeight)
  await cart.submit()
  expect(getSubmitted('foodWeight')).toEqual(testCase.submittedWeights)
  expect(cart.foods.value).toEqual([])
})

test('a food that was saved yesterday is not sent again when the user submits the cart today', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const yesterday = new Date(2030, 0, 1).getTime()
  const today = new Date(2030, 0, 2).getTime()
  const openCart = (day: number) => runInPage(useCart, { query: { time: day } })

  await reopenAppAt(new Date(2030, 0, 1, 23))
  loadDiary.mockResolvedValueOnce([]).mockRejectedValue(LOST_RESPONSE)
  submitFoods.mockRejectedValueOnce(LOST_RESPONSE)
  const eveningCart = await openCart(yesterday)
  eveningCart.addFood(RICE, 100)
  await eveningCart.submit()

  await reopenAppAt(new Date(2030, 0, 2, 7))
  loadDiary.mockImplementation(async (fields) => (fields?.flagDate === yesterday ? [RICE] : []))
  // At midnight, the cart has moved to the new day, so it still contains the rice.
  const morningCart = await openCart(today)
  morningCart.addFood(EGG, 50)
  await morningCart.submit()
  expect(getSubmitted('foodIds')).toEqual(['1', '2'])
})
