import { expect, test, vi } from 'vitest'
import * as api from '@/apis/common'
import { createRejection, RequestError } from '@/apis/http'
import { findBook, verifyBook } from '@/features/campaigns/bookCode'

vi.mock('@/apis/common')
const { shopAntiFake } = vi.mocked(api)

const HOUR = 3600_000

const lost = new RequestError('', 'responseLost')
const loginMissing = createRejection({ msg: '无token信息', code: 9 })

test.each([
  ['its answer got lost, and an hour later it was the member’s own', lost, HOUR, 0],
  ['its answer got lost, and two days later it may have been anybody’s', lost, 48 * HOUR, 1],
  ['a login was missing, so it was somebody else’s', loginMissing, HOUR, 1],
])('a check without a result: %s', async (_, failure, later, verification) => {
  shopAntiFake.mockResolvedValueOnce({ bookId: 1, verification: 0 })
  await findBook('88880001')
  shopAntiFake.mockRejectedValueOnce(failure)
  await expect(verifyBook(1, '88880001')).rejects.toThrow()

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later)
  shopAntiFake.mockResolvedValueOnce({ bookName: '亲子共读', verification: 1 })
  expect(await verifyBook(1, '88880001')).toMatchObject({ verification })
})
