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

const RICE = { foodId: 1, name: '米饭', unitNum: 100 }
const EGG = { foodId: 2, name: '鸡蛋', unitNum: 50 }
const LOST_RESPONSE = new RequestError('', 'responseLost')

afterEach(() => {
  vi.resetAllMocks()
  vi.useRealTimers()
})

test('the next submission only contains the foods that the server does not have yet', async () => {
  fetchDiary.mockResolvedValueOnce([]).mockRejectedValueOnce(LOST_RESPONSE).mockResolvedValue([RICE])
  submitFoods.mockRejectedValueOnce(LOST_RESPONSE)
  const cart = await runInPage(useCart)
  cart.addFood(RICE, 100)
  await cart.submit()
  cart.addFood(EGG, 50)
  await cart.submit()
  expect(getSubmittedFoodIds()).toEqual(['1', '2'])
  expect(cart.rows.value).toEqual([])
})

test('a dinner is not added to the next day as well if the user submits the cart again after midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const evening = new Date(2030, 0, 1, 23)
  const nextMorning = new Date(2030, 0, 2, 7)
  const toDay = (time: Date) => new Date(time).setHours(0, 0, 0, 0)
  const openCart = (time: Date) => runInPage(useCart, { query: { time: toDay(time) } })

  await reopenAppAt(evening)
  fetchDiary.mockResolvedValueOnce([]).mockRejectedValue(LOST_RESPONSE)
  submitFoods.mockRejectedValueOnce(LOST_RESPONSE)
  const eveningCart = await openCart(evening)
  eveningCart.addFood(RICE, 100)
  await eveningCart.submit()

  await reopenAppAt(nextMorning)
  fetchDiary.mockImplementation(async (fields) => (fields?.flagDate === toDay(evening) ? [RICE] : []))
  const morningCart = await openCart(nextMorning)
  morningCart.addFood(EGG, 50)
  await morningCart.submit()
  expect(getSubmittedFoodIds()).toEqual(['1', '2'])
})
