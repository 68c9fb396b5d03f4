/**
 * The live service is a separate server, which the platform runs beside that of the app. Its requests contain JSON, and
 * it issues tokens of its own (see `tokens.ts`).
 */

import { defineTable } from '../core/database'
import { ApiError, type Call, type RawHandler } from '../core/endpoints'

export const getLiveAddresses = defineTable(() => ({
  /** Where live rooms open. If this is missing, they open on the origin at which the app reaches the mock server. */
  webAppUrl: undefined as string | undefined,
  /** The origin at which the app reaches the live service. Known once the app has asked for the live web app. */
  serviceOrigin: undefined as string | undefined,
}))

export interface ServiceCall<Body> extends Call {
  body: Partial<Body>
  bearerToken?: string
}

/**
 * Creates an endpoint whose requests and responses contain JSON. The result of `handle` becomes the `data` of the
 * response, unless `handle` returns a `Response`. If `handle` calls `rejectWithCode` with a code from 400 to 499, the
 * response also has that HTTP status.
 */
export const jsonEndpoint = <Body = Record<string, string>>(
  handle: (call: ServiceCall<Body>) => unknown,
): RawHandler => ({
  async raw(request, call) {
    const body = await readJson(request)
    const bearerToken = request.headers.get('authorization')?.replace(/^Bearer /, '')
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
