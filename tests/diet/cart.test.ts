import { afterEach, expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { RequestError } from '@/apis/http'
import { useCart } from '@/pages/dietPlan/selectFood/useCart'
import { reopenAppAt } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/activity')
const { foodHomePageList, selectFood } = vi.mocked(api)
const rice = { foodId: 1, name: '米饭', unitNum: 100 }
const egg = { foodId: 2, name: '鸡蛋', unitNum: 50 }
const lost = new RequestError('', 'responseLost')
afterEach(() => {
  vi.resetAllMocks()
  vi.useRealTimers()
})

test('what had arrived unheard leaves the cart, and what was added since goes out without it', async () => {
  foodHomePageList.mockResolvedValueOnce([]).mockRejectedValueOnce(lost).mockResolvedValue([rice])
  selectFood.mockRejectedValueOnce(lost)
  const cart = await runInPage(useCart)
  cart.add(rice, 100)
  await cart.submit()
  cart.add(egg, 50)
  await cart.submit()
  expect(selectFood.mock.calls.map(([fields]) => fields?.foodIds)).toEqual(['1', '2'])
  expect(cart.rows.value).toEqual([])
})

test('a dinner in doubt at midnight is found where it was eaten, and isn’t counted on the next day as well', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const [evening, morning] = [new Date(2030, 0, 1, 23), new Date(2030, 0, 2, 7)]
  const open = (time: Date) => runInPage(useCart, { query: { time: new Date(time).setHours(0, 0, 0, 0) } })
  await reopenAppAt(evening)
  foodHomePageList.mockResolvedValueOnce([]).mockRejectedValue(lost)
  selectFood.mockRejectedValueOnce(lost)
  const dinner = await open(evening)
  dinner.add(rice, 100)
  await dinner.submit()
  await reopenAppAt(morning)

  foodHomePageList.mockImplementation(async (fields) =>
    fields?.flagDate === evening.setHours(0, 0, 0, 0) ? [rice] : [],
  )
  const breakfast = await open(morning)
  breakfast.add(egg, 50)
  await breakfast.submit()
  expect(selectFood.mock.calls.map(([fields]) => fields?.foodIds)).toEqual(['1', '2'])
})
