/**
 * Each code can verify a book only once. If the response to the first verification is lost, the next response says that
 * the code has already been used. The app then has to find out whether the user or somebody else has used it.
 */

import { expect, test, vi } from 'vitest'
import * as api from '@/apis/campaigns'
import { createRejection, RequestError } from '@/apis/http'
import { VERIFICATION } from '@/apis/records/bookVerification'
import { findBook, verifyBook } from '@/features/campaigns/bookCode'

vi.mock('@/apis/campaigns')
const { shopAntiFake } = vi.mocked(api)

const HOUR_MS = 3600_000
const BOOK_ID = 1
const SECURITY_CODE = '88880001'

const RESPONSE_LOST = new RequestError('', 'responseLost')
const LOGIN_REQUIRED = createRejection({ msg: '无token信息', code: 9 })

const { GENUINE, ALREADY_USED } = VERIFICATION

test.each([
  {
    title: 'an hour after a lost response, the app shows the book as genuine',
    error: RESPONSE_LOST,
    hours: 1,
    expected: GENUINE,
  },
  {
    title: 'two days after a lost response, the app shows the code as already used',
    error: RESPONSE_LOST,
    hours: 48,
    expected: ALREADY_USED,
  },
  {
    title: 'if the first verification was rejected because of an expired login, the app shows the code as already used',
    error: LOGIN_REQUIRED,
    hours: 1,
    expected: ALREADY_USED,
  },
])('$title', async ({ error, hours, expected }) => {
  // When the user enters the code, it is still unused. This request doesn't use it up.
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
