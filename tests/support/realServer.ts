import { afterAll } from 'vitest'
import { members, seeded, type Seeded } from '../../server/core/members'
import { expectedSign } from '../../server/core/signature'
import { listen } from '../../server/core/standIn'

export const SIGNING = { salt: 's', digest: 'sha256' }

/** A stand-in on a real port until the file's tests are over, for what `askAs` passes by: signatures, forms, codes. */
export async function realServer() {
  const server = await listen(SIGNING)
  afterAll(server.close)

  function tokenOf(who: Seeded) {
    const token = `token-${who}`
    members(server.world).tokens.set(token, seeded(server.world, who).userId)
    return token
  }

  /** A signed call, as a member or as nobody; answers the whole envelope. */
  async function call<T = unknown>(
    who: Seeded | undefined,
    path: string,
    fields: Record<string, string | number> = {},
  ) {
    const body = Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)]))
    if (who !== undefined) body.token = tokenOf(who)
    const answer = await fetch(server.url + path, {
      method: 'POST',
      body: new URLSearchParams({ ...body, sign: expectedSign(body, SIGNING) }),
    })
    return (await answer.json()) as { code: number; msg: string; data: T }
  }

  return { server, tokenOf, call }
}
