import type { AnswerOf, EndpointName } from './catalogue'
import type { Member } from './members'
import type { World } from './world'

/** What a handler gets to know of one call. */
export interface Call {
  world: World
  /** The fields as they were sent: all texts. */
  fields: Record<string, string>
  /** Who is logged in, if anybody. */
  member?: Member
  /** The same, where nobody else is let in (code 403). */
  me(): Member
  platform: 'A' | 'I'
  /** What stands in the path for its `{id}`, or for the `*` at its end. */
  rest: string
  /** The server's own address, for links and recordings. */
  origin: string
  /** A line in the server's log. */
  log(line: string): void
}

export type Handler<T = unknown> = (call: Call) => T | Promise<T>
export interface RawHandler {
  /** `signed` checks fields that came in a form of their own like those of any call, and answers the call they make. */
  raw: (request: Request, call: Call, signed: (fields: Call['fields']) => Call) => Response | Promise<Response>
}
export interface Entry {
  unsigned: Handler
}

/** The same with every field named, be it as `undefined`: what the stand-in forgets, no page is ever tried with. */
export type Said<T> = T extends readonly (infer Row)[]
  ? Said<Row>[]
  : T extends object
    ? { [K in keyof Required<T>]: Said<T[K]> }
    : T

/**
 * A family of endpoints: one file `<subject>/<name>.endpoints.ts`, found by itself.
 * An endpoint of the app is answered under its name, and with its type: the answer becomes `data`, and `refuse`
 * answers with another code. What else is served stands under its path: `{ unsigned }` takes calls without a
 * signature, `{ raw }` answers a request as it comes (uploads, web pages).
 */
export type Family = { [N in EndpointName]?: Handler<Said<AnswerOf<N>>> | RawHandler } & {
  [path: `/${string}`]: Handler | Entry | RawHandler
}
export const family = (handlers: Family): Family => handlers

export class Refusal extends Error {
  constructor(
    public code: number,
    public msg: string,
    public data: unknown = null,
  ) {
    super(msg)
  }
}
export function refuse(code: number, msg: string, data?: unknown): never {
  throw new Refusal(code, msg, data)
}

/** The row that a sent field names. Plain indexing would also find what every object inherits, such as `constructor`. */
export const lookUp = <T>(table: Record<string, T>, field: string): T | undefined =>
  Object.hasOwn(table, field) ? table[field] : undefined

/** No answer holds more rows, however many are asked for. */
const MOST_ROWS = 50
/** As many rows as one answer may hold. */
export const rowsAtOnce = (size: string | number | undefined = 10) => Math.min(Number(size) || 10, MOST_ROWS)

/** Cuts a page out of a list: pages count from 1. */
export function pageOf<T>(list: T[], page: string | number | undefined, size?: string | number): T[] {
  const rows = rowsAtOnce(size)
  const from = (Math.max(1, Number(page) || 1) - 1) * rows
  return list.slice(from, from + rows)
}
