import { GET, POST, type Envelope, type Fields, type RequestOptions } from './http'

/** Calls one endpoint of the platform's server, whose response contains `T`. */
export interface Endpoint<T> {
  (fields: Fields | undefined, options: RequestOptions & { isRes: true }): Promise<Envelope<T>>
  (fields?: Fields, options?: RequestOptions): Promise<T>
}

/** Options for all calls of an endpoint. A call can replace them with its own. */
interface EndpointOptions extends RequestOptions {
  /** The default is `POST`. */
  method?: 'GET'
  /** Adds fields to those that the caller passes. */
  fields?(passedFields: Fields): Fields
}

/**
 * Declares an endpoint:
 * `export const getOrder = endpoint<Order>('/order/detail')` is called as `await getOrder({ id })`.
 *
 * The names of endpoints are known to the server's developers as well, so they stay even
 * where they are misspelled or vague.
 */
/* @__NO_SIDE_EFFECTS__ */
export function endpoint<T = unknown>(path: string, endpointOptions: EndpointOptions = {}): Endpoint<T> {
  const { method, fields: addFields, ...defaultOptions } = endpointOptions
  const send = method === 'GET' ? GET : POST
  function callEndpoint(passedFields: Fields = {}, options?: RequestOptions) {
    const fields = addFields ? addFields(passedFields) : passedFields
    return send(path, fields, { ...defaultOptions, ...options })
  }
  return callEndpoint as Endpoint<T>
}

/** Declares an endpoint whose path contains `{id}`. The id is the first argument of each call. */
/* @__NO_SIDE_EFFECTS__ */
export function endpointById<T = unknown>(path: string, endpointOptions?: EndpointOptions) {
  return (id: string | number, fields?: Fields, options?: RequestOptions): Promise<T> =>
    endpoint<T>(path.replace('{id}', encodeURIComponent(id)), endpointOptions)(fields, options)
}
