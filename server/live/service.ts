/**
 * On the real platform, the live service is a server of its own, next to the app's server. Here, the mock server plays
 * both. Requests to the live service contain JSON, and it issues its own tokens (see `tokens.ts`).
 */

import { ApiError, type Call, type RawHandler } from '../core/endpoints'

export interface ServiceCall<Body> extends Call {
  body: Partial<Body>
  bearerToken?: string
}

/**
 * Creates an endpoint whose requests and responses contain JSON. The result of `handle` becomes the `data` of the
 * response, unless `handle` returns a `Response`. If `handle` calls `throwRejectionWithCode` with a code from 400 to
 * 499, the response also has that HTTP status.
 */
export const jsonEndpoint = <Body = Record<string, string>>(
  handle: (call: ServiceCall<Body>) => unknown,
): RawHandler => ({
  async raw(request, call) {
    const body = await readJson(request)
    const authorization = request.headers.get('authorization') ?? ''
    const bearerToken = /^Bearer (.+)$/.exec(authorization)?.[1]
    try {
      const data = await handle({ ...call, body, bearerToken })
      return data instanceof Response ? data : Response.json({ code: 0, data })
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      const { code, msg } = error
      const isHttpStatus = code >= 400 && code < 500
      return Response.json({ code, msg }, { status: isHttpStatus ? code : 200 })
    }
  },
})

/** Resolves with an empty object if the request contains no JSON, as with a GET request. */
async function readJson(request: Request) {
  const body = await request.json().catch(() => undefined)
  return body ?? {}
}
