import { GET, POST, type Envelope, type Fields, type RequestOptions } from './http'

/** One call of the platform's server, which answers `T`. */
export interface Endpoint<T> {
  (fields: Fields | undefined, options: RequestOptions & { isRes: true }): Promise<Envelope<T>>
  (fields?: Fields, options?: RequestOptions): Promise<T>
}

/** What holds for every call of an endpoint; a caller's own options count over it. */
interface Manner extends RequestOptions {
  method?: 'GET'
  /** Completes what the caller sends. */
  fields?(given: Fields): Fields
}

/* @__NO_SIDE_EFFECTS__ */
export function endpoint<T = unknown>(path: string, manner: Manner = {}): Endpoint<T> {
  const { method, fields: complete, ...always } = manner
  const call = (fields: Fields = {}, options?: RequestOptions) =>
    (method === 'GET' ? GET : POST)(path, complete?.(fields) ?? fields, { ...always, ...options })
  return call as Endpoint<T>
}

/** An endpoint whose path holds an `{id}`. */
/* @__NO_SIDE_EFFECTS__ */
export function endpointById<T = unknown>(path: string, manner?: Manner) {
  return (id: string | number, fields?: Fields, options?: RequestOptions): Promise<T> =>
    endpoint<T>(path.replace('{id}', encodeURIComponent(id)), manner)(fields, options)
}
