/**
 * Functions that declare the endpoints of the platform's server.
 *
 * The server's developers use the same names for the endpoints as the app. So the names can't change, even where they
 * are misspelled or vague. In such a case, a comment says what the endpoint does.
 */

import { GET, POST, type Envelope, type Fields, type RequestOptions } from './http'

/** Calls one endpoint, and resolves with the data of the response. */
export interface Endpoint<T> {
  (fields: Fields | undefined, options: RequestOptions & { isRes: true }): Promise<Envelope<T>>
  (fields?: Fields, options?: RequestOptions): Promise<T>
}

/** Options for all calls of an endpoint. Each call can override those of `RequestOptions`. */
interface EndpointOptions extends RequestOptions {
  /** The default is `POST`. */
  method?: 'GET'
  /** Receives the fields that the caller passes, and returns those that are sent. */
  prepareFields?(passedFields: Fields): Fields
}

/**
 * Declares an endpoint. `getOrder = endpoint<Order>('/order/detail')` is then called as `await getOrder({ id })`.
 *
 * `T` is the type of the response's data, or an `Envelope` if the endpoint always resolves with the whole response.
 * Endpoints without a `T` are those whose data the app doesn't read. At most, it checks whether there is any.
 */
// The build reads this annotation, and leaves out the endpoints that the app doesn't call.
/* @__NO_SIDE_EFFECTS__ */
export function endpoint<T = unknown>(path: string, endpointOptions: EndpointOptions = {}): Endpoint<T> {
  const { method, prepareFields, ...defaultOptions } = endpointOptions
  const send = method === 'GET' ? GET : POST
  function callEndpoint(passedFields: Fields = {}, options?: RequestOptions) {
    const fields = prepareFields ? prepareFields(passedFields) : passedFields
    return send(path, fields, { ...defaultOptions, ...options })
  }
  return callEndpoint as Endpoint<T>
}

/** Declares an endpoint whose path contains `{id}`. The id is the first argument of each call. */
/* @__NO_SIDE_EFFECTS__ */
export function endpointById<T = unknown>(path: string, endpointOptions?: EndpointOptions) {
  return (id: string | number, fields?: Fields, options?: Omit<RequestOptions, 'isRes'>): Promise<T> => {
    const callEndpoint = endpoint<T>(path.replace('{id}', encodeURIComponent(id)), endpointOptions)
    return callEndpoint(fields, options)
  }
}
