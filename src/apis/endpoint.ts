/**
 * Functions that declare the endpoints of the platform's server.
 *
 * The names of the endpoints are the platform's, and the mock server uses them, too. They can't change, even where they
 * are misspelled or vague. Those that mislead are also exported under a better name, at the end of their file:
 * `deleteCircleReply as deleteComment`. The app imports them under that name.
 */

import { GET, POST, type Fields, type RequestOptions } from './http'

/** Options for a single call. Whether an endpoint resolves with the whole envelope is part of its declaration. */
type CallOptions = Omit<RequestOptions, 'isRes'>

/** Calls one endpoint, and resolves with the data of the response. */
export type Endpoint<T> = (fields?: Fields, options?: CallOptions) => Promise<T>

/** Options for all calls of an endpoint. Each call can override those of `CallOptions`. */
interface EndpointOptions extends RequestOptions {
  /** The default is `POST`. */
  method?: 'GET'
  /** Receives the fields that the caller passes, and returns those that are sent. */
  prepareFields?: (passedFields: Fields) => Fields
}

/**
 * Declares an endpoint. `getOrder = endpoint<Order>('/order/detail')` is then called as `await getOrder({ id })`.
 *
 * `T` is the type of the response's data. It includes `null` if the server may send a successful response without data.
 * Endpoints without a `T` are those whose data the app doesn't read. At most, it checks whether there is any.
 *
 * A few endpoints resolve with the whole envelope, and `T` is then an `Envelope`: those with the option `isRes`, and
 * those in `RAW_ENVELOPE_URLS` of `http.ts`.
 */
// The build reads this annotation, and leaves out the endpoints that the app doesn't call.
/* @__NO_SIDE_EFFECTS__ */
export function endpoint<T = unknown>(path: string, endpointOptions: EndpointOptions = {}): Endpoint<T> {
  const { method, prepareFields = (passedFields) => passedFields, ...defaultOptions } = endpointOptions
  const send = method === 'GET' ? GET : POST
  return (fields = {}, callOptions = {}) => send<T>(path, prepareFields(fields), { ...defaultOptions, ...callOptions })
}

/** Declares an endpoint whose path contains `{id}`. The id is the first argument of each call. */
/* @__NO_SIDE_EFFECTS__ */
export function endpointById<T = unknown>(path: string, endpointOptions?: EndpointOptions) {
  return (id: string | number, fields?: Fields, options?: CallOptions): Promise<T> => {
    const callEndpoint = endpoint<T>(path.replace('{id}', encodeURIComponent(id)), endpointOptions)
    return callEndpoint(fields, options)
  }
}
