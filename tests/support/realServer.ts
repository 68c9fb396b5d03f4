import { afterAll } from 'vitest'
import { users, getSeedUser, type SeedUserKey } from '../../server/core/users'
import { computeSignature } from '../../server/core/signature'
import { startMockServer } from '../../server/core/mockServer'

export const SIGNING = { salt: 's', digest: 'sha256' }

/** Starts a mock server for the tests of a file. Use it for what `askAs` skips: signatures, forms and response codes. */
export async function realServer() {
  const server = await startMockServer(SIGNING)
  afterAll(server.close)

  function tokenOf(who: SeedUserKey) {
    const token = `token-${who}`
    users(server.db).tokens.set(token, getSeedUser(server.db, who).userId)
    return token
  }

  /** Sends a signed call as a user, or without a login. Resolves with the whole envelope. */
  async function call<T = unknown>(
    who: SeedUserKey | undefined,
    path: string,
    fields: Record<string, string | number> = {},
  ) {
    const body = Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)]))
    if (who !== undefined) body.token = tokenOf(who)
    const answer = await fetch(server.url + path, {
      method: 'POST',
      body: new URLSearchParams({ ...body, sign: computeSignature(body, SIGNING) }),
    })
    return (await answer.json()) as { code: number; msg: string; data: T }
  }

  return { server, tokenOf, call }
}
