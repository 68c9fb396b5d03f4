// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { members } from '../../server/core/members'
import { expectedSign } from '../../server/core/signature'
import { listen } from '../../server/core/standIn'

/**
 * The server and `call` must use the same settings, because otherwise the signature sent would
 * differ from the one the server expects.
 */
const settings = { salt: 's', digest: 'sha256' }
let server: Awaited<ReturnType<typeof listen>>
beforeAll(async () => {
  // All tests of this file would share this server and its world, including who is blocked.
  server = await listen(settings)
})
afterAll(() => server.close())

async function call(who: number, path: string, fields: Record<string, string> = {}) {
  const { all, tokens } = members(server.world)
  const token = `t${who}`
  // Registering the token directly in the server's world replaces a login. The index `who` refers
  // to the list of all members.
  tokens.set(token, all[who].userId)
  // The token has to be in the body before signing, because the signature covers it. The signature
  // itself is added afterwards.
  const body = { ...fields, token }
  const answer = await fetch(server.url + path, {
    method: 'POST',
    body: new URLSearchParams({ ...body, sign: expectedSign(body, settings) }),
  })
  return answer.json() as Promise<{ code: number; data: unknown }>
}

test('who was blocked may not write homework, and nobody blocks themselves', async () => {
  const { all } = members(server.world)
  const block = async (id: number) =>
    (await call(0, '/vlmr/web/study/addHomeworkBlacklist', { blackUserId: String(id), reason: '' })).code
  const silenced = async (who: number) => (await call(who, '/vlmr/web/member/v4.4.100/checkHomework')).data
  // Member 0 makes all three calls, so the second one is an attempt to block oneself. It returns
  // 1, as does the unknown id 1.
  expect([await block(all[1].userId), await block(all[0].userId), await block(1)]).toEqual([0, 1, 1])
  expect([await silenced(1), await silenced(0)]).toEqual([true, false])
})
