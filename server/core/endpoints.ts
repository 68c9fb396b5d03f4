import type { EndpointName, ResponseData } from './appEndpoints'
import type { Database } from './database'
import type { User } from './users'

/** An API call, as its handler sees it. */
export interface Call {
  db: Database
  /** The fields that the app has sent. All values are texts. */
  fields: Record<string, string>
  /** The user who is logged in. */
  user?: User
  /** Returns the user who is logged in. Rejects the call (code 403) if nobody is. */
  requireUser(): User
  /** Android or iOS. */
  platform: 'A' | 'I'
  /** The part of the path that matches `{id}` or a `*` at the end of the endpoint's path. */
  pathParam: string
  /** The server's own origin, for links and media files. */
  origin: string
  /** Writes a line to the server's log. */
  log(line: string): void
}

export type Handler<T = unknown> = (call: Call) => T | Promise<T>

export interface UnsignedHandler {
  unsigned: Handler
}

export interface RawHandler {
  /**
   * Receives the HTTP request itself. `authenticate` is for fields that are sent in a form of their own: it checks their
   * signature and token as for any other call, and returns that call.
   */
  raw: (request: Request, call: Call, authenticate: (fields: Call['fields']) => Call) => Response | Promise<Response>
}

/**
 * `T` with all optional fields required, but allowed to be `undefined`. With it the mock server can't forget a field by
 * accident, which would leave that field untested.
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
 * Defines the handlers of some endpoints. It has to be the default export of a file `<subject>/<name>.endpoints.ts`, which the
 * server finds by itself.
 *
 * Endpoints of the app go by their name in `src/apis`, and the types check the response. What a handler returns is sent as
 * `data`; `rejectRequest` sends an error instead. Anything else goes by its path: `{ unsigned }` for calls without a signature, `{ raw }`
 * for HTTP requests such as uploads and web pages.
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
