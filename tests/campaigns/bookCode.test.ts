/**
 * Each code can verify a book only once. If the response to the first verification is lost, the next response says that
 * the code has already been used. The app then has to find out whether the user or somebody else has used it.
 */

import { expect, test, vi } from 'vitest'
import * as api from '@/apis/campaigns'
import { createRejection, RequestError } from '@/apis/http'
import { findBook, verifyBook } from '@/features/campaigns/bookCode'

vi.mock('@/apis/campaigns')
const { shopAntiFake } = vi.mocked(api)

const HOUR_MS = 3600_000
const BOOK_ID = 1
const SECURITY_CODE = '88880001'

const RESPONSE_LOST = new RequestError('', 'responseLost')
const LOGIN_REQUIRED = createRejection({ msg: '无token信息', code: 9 })

/** The server's values of `verification`. */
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
    title: 'after a verification that failed because nobody was logged in, somebody else has used the code',
    error: LOGIN_REQUIRED,
    hours: 1,
    expected: ALREADY_USED,
  },
])('$title', async ({ error, hours, expected }) => {
  // When the user enters the code, it is still unused.
  shopAntiFake.mockResolvedValueOnce({ bookId: BOOK_ID, verification: GENUINE })
  await findBook(SECURITY_CODE)
  // The first verification fails.
  shopAntiFake.mockRejectedValueOnce(error)
  await expect(verifyBook(BOOK_ID, SECURITY_CODE)).rejects.toThrow()

  // Later, the user tries again.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + hours * HOUR_MS)
  shopAntiFake.mockResolvedValueOnce({ bookName: '亲子共读', verification: ALREADY_USED })
  const { verification } = await verifyBook(BOOK_ID, SECURITY_CODE)
  expect(verification).toBe(expected)
})
