import { expect, test, vi } from 'vitest'
import * as api from '@/apis/common'
import { RequestError } from '@/apis/http'
import { findBook, verifyBook } from '@/features/campaigns/bookCode'

vi.mock('@/apis/common')
const { shopAntiFake } = vi.mocked(api)

const HOUR = 3600_000

test.each([
  ['an hour later it was the member’s own', HOUR, 0],
  ['two days later it may have been anybody’s', 48 * HOUR, 1],
])('the answer to a check got lost: %s', async (_, later, verification) => {
  shopAntiFake.mockResolvedValueOnce({ bookId: 1, verification: 0 })
  await findBook('88880001')
  shopAntiFake.mockRejectedValueOnce(new RequestError('', { lost: true }))
  await expect(verifyBook(1, '88880001')).rejects.toThrow()

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later)
  shopAntiFake.mockResolvedValueOnce({ bookName: '亲子共读', verification: 1 })
  expect(await verifyBook(1, '88880001')).toMatchObject({ verification })
})
