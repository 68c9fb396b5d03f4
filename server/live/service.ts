import { randomUUID } from 'node:crypto'
import { rejectWithCode, ApiError, type Call, type RawHandler } from '../core/endpoints'
import { findUser, getUsers } from '../core/users'
import { defineTable, type Database } from '../core/database'
import { MINUTE } from '../core/time'

/**
 * The live service is a separate server, which the platform runs beside that of the app. Its requests contain JSON, and
 * it has its own tokens, which are called passes here.
 */

interface Pass {
  /**
   * `entry` lets a user enter a live room once, `viewer` is for requests from inside the room, `handOff` for the app's
   * shop.
   */
  kind: 'entry' | 'viewer' | 'handOff'
  userId: number
  /** Identifies the user's visit, from the entry to a purchase. */
  traceId: string
  expiresAt: number
}

const LIFETIME_MINUTES: Record<Pass['kind'], number> = { entry: 1, viewer: 12 * 60, handOff: 120 }

export const getLiveService = defineTable(() => ({
  /** The domain on which live rooms open. By default, the mock server itself. */
  domain: undefined as string | undefined,
  /**
   * The origin at which the app reaches the service. Set when the app asks for the domain. Live rooms may open on
   * another one.
   */
  origin: undefined as string | undefined,
  passes: new Map<string, Pass>(),
}))

export function issuePass(db: Database, kind: Pass['kind'], userId: number, traceId: string) {
  const code = randomUUID()
  const expiresAt = db.now() + LIFETIME_MINUTES[kind] * MINUTE
  getLiveService(db).passes.set(code, { kind, userId, traceId, expiresAt })
  return { code, expiresAt }
}

/** Returns the pass with this code, and throws if it isn't valid. A pass for an entry only works once. */
export function requirePass(db: Database, kind: Pass['kind'], code = ''): Pass {
  const { passes } = getLiveService(db)
  const pass = passes.get(code)
  if (pass?.kind !== kind || pass.expiresAt < db.now()) rejectWithCode(401, '凭证已失效，请重新进入直播')
  if (kind === 'entry') passes.delete(code)
  return pass
}

/** Finds a user by the token of their login in the app. */
export const findLoggedInUser = (db: Database, token = '') =>
  findUser(db, getUsers(db).tokens.get(token)) ?? rejectWithCode(401, '登录已过期，请重新登录')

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
    const body = (await request.json().catch(() => undefined)) ?? {}
    const bearerToken = request.headers.get('authorization')?.replace(/^Bearer /, '')
    try {
      const data = handle({ ...call, body, bearerToken })
      return data instanceof Response ? data : Response.json({ code: 0, data })
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      const { code, msg } = error
      const isHttpStatus = code >= 400 && code < 500
      return Response.json({ code, msg }, { status: isHttpStatus ? code : 200 })
    }
  },
})
