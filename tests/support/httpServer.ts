import { afterAll } from 'vitest'
import { getLoginTokens, getSeedUser, type SeedUserKey } from '../../server/core/users'
import { computeSignature } from '../../server/core/signature'
import { startMockServer } from '../../server/core/mockServer'

export const SIGNATURE_SETTINGS = { salt: 's', digest: 'sha256' }

/**
 * Starts a mock server for the tests of a file, and stops it after them. Use this for what `createApiClient` skips:
 * signatures, uploads and response codes.
 */
export async function startHttpServer() {
  const server = await startMockServer(SIGNATURE_SETTINGS)
  afterAll(server.close)

  /** Logs a user in on the server, and returns the login token. */
  function createToken(user: SeedUserKey) {
    const token = `token-${user}`
    getLoginTokens(server.db).set(token, getSeedUser(server.db, user).userId)
    return token
  }

  /** Sends a signed request. Resolves with the whole envelope, also if the server has rejected the request. */
  async function sendRequest<T = unknown>(
    user: SeedUserKey | 'guest',
    path: string,
    fields: Record<string, string | number> = {},
  ) {
    const body = Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)]))
    if (user !== 'guest') body.token = createToken(user)
    const response = await fetch(server.url + path, {
      method: 'POST',
      body: new URLSearchParams({ ...body, sign: computeSignature(body, SIGNATURE_SETTINGS) }),
    })
    return (await response.json()) as { code: number; msg: string; data: T }
  }

  return { server, createToken, sendRequest }
}
