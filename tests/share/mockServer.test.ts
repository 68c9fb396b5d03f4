/*
 * Tests over HTTP that a successful block returns code 0 and silences the blocked user, while a
 * refused one returns 1 and changes nothing.
 */
import { expect, test } from 'vitest'
import { users } from '../../server/core/users'
import { startHttpServer } from '../support/httpServer'

const { server, sendRequest } = await startHttpServer()

test('who was blocked may not write homework, and nobody blocks themselves', async () => {
  const { all } = users(server.db)
  const block = async (id: number) =>
    (await sendRequest('main', '/vlmr/web/study/addHomeworkBlacklist', { blackUserId: String(id), reason: '' })).code
  const silenced = async (who: number) => (await sendRequest(who, '/vlmr/web/member/v4.4.100/checkHomework')).data
  // The elements are awaited from left to right, so the blocks happen in this order and before the
  // questions below.
  expect([await block(all[1].userId), await block(all[0].userId), await block(1)]).toEqual([0, 1, 1])
  expect([await silenced(1), await silenced(0)]).toEqual([true, false])
})
