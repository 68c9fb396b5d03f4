import type { EndpointName, ResponseData } from './appEndpoints'
import type { Database } from './database'
import type { User } from './users'

/** A call of an endpoint. Handlers receive this. */
export interface Call {
  db: Database
  /** The fields that the app has sent. All values are strings, and fields that the app hasn't sent are `undefined`. */
  fields: Record<string, string>
  /** The user who is logged in. */
  user?: User
  /** Returns the user who is logged in. Rejects the call if nobody is. */
  requireUser(): User
  /** `A` for Android, `I` for iOS. */
  platform: 'A' | 'I'
  /** The part of the path that matches the placeholder in the endpoint's path: `{id}`, or a `*` at the end. */
  pathParam: string
  /** The origin of this server, for links and media files. */
  origin: string
  /** Writes a line to the server's log. */
  log(line: string): void
}

export type Handler<T = unknown> = (call: Call) => T | Promise<T>

/**
 * For calls that aren't sent by the app, and therefore have no signature. They come from another server, or from the
 * mock of a payment service.
 */
export interface UnsignedHandler {
  unsigned: Handler
}

/** For HTTP requests such as uploads and web pages, whose response isn't an envelope with data. */
export interface RawHandler {
  /**
   * `authenticate` is for requests that contain their fields in a special format. It checks signature and login as for
   * any other call, and returns a call with these fields.
   */
  raw: (request: Request, call: Call, authenticate: (fields: Call['fields']) => Call) => Response | Promise<Response>
}

/**
 * `T` with all optional fields required, but allowed to be `undefined`. This way, the mock server can't forget a field
 * by accident, which would leave that field untested.
 */
export type Complete<T> = T extends readonly (infer Row)[]
  ? Complete<Row>[]
  : T extends object
    ? { [K in keyof Required<T>]: Complete<T[K]> }
    : T

export type EndpointHandlers = { [N in EndpointName]?: Handler<Complete<ResponseData<N>>> | RawHandler } & {
  [path: `/${string}`]: Handler | UnsignedHandler | RawHandler
}

/**
 * Defines the handlers of some endpoints. This has to be the default export of a file `<subject>/<name>.endpoints.ts`.
 * The server finds these files by itself.
 *
 * The key of a handler is the endpoint's name in `src/apis`, and TypeScript compares the result with the type there.
 * For endpoints that aren't in `src/apis`, the key is the path. The server sends the result of a handler as `data`. To
 * send an error instead, call `rejectRequest`.
 *
 *     export default defineEndpoints({
 *       getForum: ({ db, fields }) => findForum(db, fields.id) ?? rejectRequest('版块不存在'),
 *     })
 */
export const defineEndpoints = (handlers: EndpointHandlers): EndpointHandlers => handlers

/** Codes in the responses of all endpoints. Other codes belong to single subjects. */
export const RESPONSE_CODE = {
  SUCCESS: 0,
  /** The server has rejected the call, and the message says why. */
  REJECTED: 1,
  WRONG_SIGNATURE: 401,
  LOGIN_REQUIRED: 403,
  UNKNOWN_ENDPOINT: 404,
} as const

/** Handlers throw this error to reject a call. The app receives its code, message and data. */
export class ApiError extends Error {
  constructor(
    public code: number,
    public msg: string,
    public data: unknown = null,
  ) {
    super(msg)
  }
}

/**
 * Rejects a call with a message for the user. This is a function so that it can be used in expressions:
 * `findPost(id) ?? rejectRequest('帖子不存在')`.
 */
export function rejectRequest(msg: string): never {
  throw new ApiError(RESPONSE_CODE.REJECTED, msg)
}

/** Rejects a call with a code to which the app reacts in a special way. */
export function rejectWithCode(code: number, msg: string, data?: unknown): never {
  throw new ApiError(code, msg, data)
}
