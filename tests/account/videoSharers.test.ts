/** Tests how users get the right to share videos on the mock server. */

import { expect, test } from 'vitest'
import { acceptSharerInvitation } from '../../server/account/videoSharers'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

test("a user can share the platform's videos after they have accepted the invitation", async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  await callApi('getVideoMarkQRCode', { username: 'xiaolu_88' })
  expect(await callApi('getVideoMarkTwiceAffirm')).toBe(false)
  acceptSharerInvitation(db, getSeedUser(db, 'main').userId)
  expect(await callApi('getVideoMarkTwiceAffirm')).toBe(true)
})
