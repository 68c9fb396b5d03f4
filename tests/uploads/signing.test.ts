/** Some pages send uploads without the request layer, and sign them with `getSign`. */

import { expect, test } from 'vitest'
import { digest } from '@/apis/signature'
import { config } from '@/config'
import { getSign } from '@/services/signing'
import { endSession, startSession } from '@/store/session'

const TOKEN = 'T'

test('a guest gets no signature', () => {
  // Ends any session first, because a token left in the store would produce a signature.
  endSession('logout')
  expect(getSign({})).toBeUndefined()
})

test('the signature covers the token and the values in the order of their names', () => {
  startSession({ token: TOKEN, userinfo: { userId: 1 } })
  expect(getSign({})).toEqual({ token: TOKEN, sign: digest(`${TOKEN}${config.salt}`) })
  // `b` is given first to show that the names are sorted: a, b, postTime. The values are joined
  // without names or separators, so the text is `T12x` and then the salt.
  expect(getSign({ b: 2, a: 1, postTime: 'x' })?.sign).toBe(digest(`${TOKEN}12x${config.salt}`))
})
