import type { EndpointName, ResponseData } from './appEndpoints'
import type { Database } from './database'
import type { User } from './users'

/** A request to an endpoint, as its handler receives it. */
export interface Call {
  db: Database
  /**
   * The fields that the app has sent, all as strings. The type leaves out that a field is `undefined` if the app hasn't
   * sent it. Handlers only have to check this for optional fields.
   */
  fields: Record<string, string>
  /** The user who is logged in, or `undefined` for a guest. */
  user?: User
  /** Returns the user who is logged in. Rejects the request of a guest. */
  requireUser(): User
  /** `A` for Android, `I` for iOS. */
  platform: 'A' | 'I'
  /**
   * The part of the path that matches the placeholder in the endpoint's path, which is `{id}`, or a `*` at the end. If
   * the endpoint is `/orders/{id}/payment`, this is `7` for `/orders/7/payment`.
   */
  pathParam: string
  /** The origin of this server, for links and media files. */
  origin: string
  /** Writes a line to the server's log. */
  log(line: string): void
}

export type Handler<T = unknown> = (call: Call) => T | Promise<T>

/**
 * Handles requests without a signature. These don't come from the app, but from another server or from the mock of a
 * payment service.
 */
export interface UnsignedHandler {
  unsigned: Handler
}

/**
 * Handles uploads, web pages and other requests whose response isn't an envelope with data. The server doesn't check
 * the signature of these requests. `call.user` is the user whose token is in the query, or in a form without files.
 */
export interface RawHandler {
  /**
   * To check the signature and the login, the handler reads the fields from `request`, and passes them to
   * `authenticate`. This returns a call with these fields, or throws an `ApiError`, which the handler has to turn into
   * a response.
   */
  raw: (request: Request, call: Call, authenticate: (fields: Call['fields']) => Call) => Response | Promise<Response>
}

/**
 * `T` with all optional fields required, but allowed to be `undefined`. This way, the mock server can't forget a field
 * by accident, which would leave that field untested. `Required<T>` only provides the names of the fields. Their types
 * come from `T`, and so may include `undefined`.
 */
export type Complete<T> = T extends readonly (infer Row)[]
  ? Complete<Row>[]
  : T extends object
    ? { [K in keyof Required<T>]: Complete<T[K]> }
    : T

/** Handlers of the endpoints in `src/apis`, by name. */
type NamedHandlers = { [N in EndpointName]?: Handler<Complete<ResponseData<N>>> | RawHandler }

/** Handlers of all other endpoints, by path. */
type PathHandlers = { [path: `/${string}`]: Handler | UnsignedHandler | RawHandler }
export type EndpointHandlers = NamedHandlers & PathHandlers

/**
 * Defines how the mock server responds to requests for some endpoints. This has to be the default export of a file
 * `<subject>/<name>.endpoints.ts`. The server finds these files by itself.
 *
 * The key of a handler is the endpoint's name in `src/apis`, and TypeScript compares the result with the type there.
 * For endpoints that aren't in `src/apis`, the key is the path. The server sends the result of a handler as `data`. To
 * send an error instead, call `throwRejection`.
 *
 *     export default defineEndpoints({
 *       getForum: ({ db, fields }) => findForum(db, fields.id) ?? throwRejection('版块不存在'),
 *     })
 */
export const defineEndpoints = (handlers: EndpointHandlers): EndpointHandlers => handlers

/** Codes that any endpoint may send. Codes of a single subject are defined where its endpoints are. */
export const RESPONSE_CODE = {
  SUCCESS: 0,
  /** The server has rejected the request, and the message says why. */
  REJECTED: 1,
  /** The user has to bind a phone number first. The app asks for it. */
  PHONE_REQUIRED: 201,
  WRONG_SIGNATURE: 401,
  LOGIN_REQUIRED: 403,
  UNKNOWN_ENDPOINT: 404,
} as const

/** Handlers throw this error to reject a request. The app receives its fields in the response. */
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
 * Rejects a request with a message for the user. This is a function so that it can be used in expressions:
 * `findPost(id) ?? throwRejection('帖子不存在')`.
 */
export function throwRejection(msg: string): never {
  throw new ApiError(RESPONSE_CODE.REJECTED, msg)
}

/** Rejects a request with a code to which the app reacts in a special way. */
export function throwRejectionWithCode(code: number, msg: string, data?: unknown): never {
  throw new ApiError(code, msg, data)
}
