import { expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { RequestError } from '@/apis/http'
import { useCart } from '@/pages/dietPlan/selectFood/useCart'
import { onPage } from '../support/onPage'

vi.mock('@/apis/activity')
const { foodHomePageList, selectFood } = vi.mocked(api)

test('what had arrived unheard leaves the cart, and what was added since goes out without it', async () => {
  const rice = { foodId: 1, name: '米饭', unitNum: 100 }
  const egg = { foodId: 2, name: '鸡蛋', unitNum: 50 }
  const lost = new RequestError('', { lost: true })
  foodHomePageList.mockResolvedValueOnce([]).mockRejectedValueOnce(lost).mockResolvedValue([rice])
  selectFood.mockRejectedValueOnce(lost)
  const cart = await onPage(useCart)
  cart.put(rice, 100)
  await cart.record()
  cart.put(egg, 50)
  await cart.record()
  expect(selectFood.mock.calls.map(([fields]) => fields?.foodIds)).toEqual(['1', '2'])
  expect(cart.rows.value).toEqual([])
})
