import { expect, test, vi } from 'vitest'
import * as api from '@/apis/common'
import { createRejection, RequestError } from '@/apis/http'
import { findBook, verifyBook } from '@/features/campaigns/bookCode'

/**
 * Verifying a book uses up its code. So a second verification has to know whether it was the user who has used the
 * code.
 */

vi.mock('@/apis/common')
const { shopAntiFake } = vi.mocked(api)

const HOUR_MS = 3600_000
const SECURITY_CODE = '88880001'

const RESPONSE_LOST = new RequestError('', 'responseLost')
const LOGIN_REQUIRED = createRejection({ msg: '无token信息', code: 9 })

/** What the server says about the code: the book is genuine, or somebody has already used the code. */
const GENUINE = 0
const ALREADY_USED = 1

test.each([
  { title: 'an hour after a lost response, the book is genuine', error: RESPONSE_LOST, hours: 1, expected: GENUINE },
  {
    title: 'two days after a lost response, somebody else may have used the code',
    error: RESPONSE_LOST,
    hours: 48,
    expected: ALREADY_USED,
  },
  {
    title: 'after a request for which the login was missing, somebody else has used the code',
    error: LOGIN_REQUIRED,
    hours: 1,
    expected: ALREADY_USED,
  },
])('$title', async ({ error, hours, expected }) => {
  shopAntiFake.mockResolvedValueOnce({ bookId: 1, verification: GENUINE })
  await findBook(SECURITY_CODE)
  shopAntiFake.mockRejectedValueOnce(error)
  await expect(verifyBook(1, SECURITY_CODE)).rejects.toThrow()

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + hours * HOUR_MS)
  shopAntiFake.mockResolvedValueOnce({ bookName: '亲子共读', verification: ALREADY_USED })
  const { verification } = await verifyBook(1, SECURITY_CODE)
  expect(verification).toBe(expected)
})
