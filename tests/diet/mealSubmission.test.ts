/** The response to a submission of the cart is lost, although the server has added the food to the diary. */

import { afterEach, expect, test, vi } from 'vitest'
import { foodHomePageList, selectFood } from '@/apis/diet'
import { RequestError } from '@/apis/http'
import { useCart } from '@/pages/dietPlan/selectFood/useCart'
import { reopenAppAt } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/diet')
const fetchDiary = vi.mocked(foodHomePageList)
const submitFoods = vi.mocked(selectFood)
const getSubmittedFoodIds = () => submitFoods.mock.calls.map(([fields]) => fields?.foodIds)

const RICE = { foodId: 1, foodName: '米饭', unitNum: 100 }
const EGG = { foodId: 2, foodName: '鸡蛋', unitNum: 50 }
const LOST_RESPONSE = new RequestError('', 'responseLost')

afterEach(() => {
  vi.resetAllMocks()
  vi.useRealTimers()
})

/** The user submits 100 g of rice. The server saves it, but the app can't find that out before the next submission. */
async function submitRiceWithLostResponse() {
  fetchDiary
    .mockResolvedValueOnce([]) // when the page opens
    .mockRejectedValueOnce(LOST_RESPONSE) // the check right after the submission
    .mockResolvedValue([RICE]) // the check before the next submission
  submitFoods.mockRejectedValueOnce(LOST_RESPONSE)
  const cart = await runInPage(useCart)
  cart.addFood(RICE, 100)
  await cart.submit()
  return cart
}

test('the next submission only contains the foods that the server does not have yet', async () => {
  const cart = await submitRiceWithLostResponse()
  cart.addFood(EGG, 50)
  await cart.submit()
  expect(getSubmittedFoodIds()).toEqual(['1', '2'])
  expect(cart.foods.value).toEqual([])
})

test.each([
  { title: 'increased', newWeight: 150, submittedWeights: ['100', '50'] },
  { title: 'reduced', newWeight: 60, submittedWeights: ['100'] },
])('no weight is added twice if the user has $title it before the next submission', async (testCase) => {
  const cart = await submitRiceWithLostResponse()
  cart.addFood(RICE, testCase.newWeight)
  await cart.submit()
  expect(submitFoods.mock.calls.map(([fields]) => fields?.foodWeight)).toEqual(testCase.submittedWeights)
  expect(cart.foods.value).toEqual([])
})

test('a food that was saved yesterday is not sent again when the user submits the cart today', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const yesterday = new Date(2030, 0, 1).getTime()
  const today = new Date(2030, 0, 2).getTime()
  const openCart = (day: number) => runInPage(useCart, { query: { time: day } })

  await reopenAppAt(new Date(2030, 0, 1, 23))
  fetchDiary.mockResolvedValueOnce([]).mockRejectedValue(LOST_RESPONSE)
  submitFoods.mockRejectedValueOnce(LOST_RESPONSE)
  const eveningCart = await openCart(yesterday)
  eveningCart.addFood(RICE, 100)
  await eveningCart.submit()

  await reopenAppAt(new Date(2030, 0, 2, 7))
  fetchDiary.mockImplementation(async (fields) => (fields?.flagDate === yesterday ? [RICE] : []))
  // At midnight, the cart has moved to the new day, so it still contains the rice.
  const morningCart = await openCart(today)
  morningCart.addFood(EGG, 50)
  await morningCart.submit()
  expect(getSubmittedFoodIds()).toEqual(['1', '2'])
})
