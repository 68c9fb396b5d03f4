import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Database } from './database'
import { signMediaUrls } from './mediaUrls'

/** An HTTP response that a handler has produced. */
export interface HttpResponse {
  status: number
  type: string
  body: string | Buffer
  headers?: Headers
}

/** An HTTP request whose body has been read. */
export interface ReceivedRequest {
  method: string
  url: URL
  /** The path of the URL, decoded. */
  path: string
  headers: IncomingMessage['headers']
  /** The fields of a submitted form. For all other requests, the parameters in the URL's query. */
  fields: Record<string, string>
  body: Buffer
}

/** The app and the mock server can run on different origins, such as in tests of a built app. */
export const CORS_HEADERS = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*',
  'access-control-allow-methods': '*',
  'cross-origin-resource-policy': 'cross-origin',
}

/**
 * Reads the body of a request. The caller has already parsed its URL, to find out whether the request is for the API.
 */
export async function readRequest(request: IncomingMessage, url: URL, path: string): Promise<ReceivedRequest> {
  const { method = 'GET', headers } = request
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const body = Buffer.concat(chunks)
  const isForm = headers['content-type']?.startsWith('application/x-www-form-urlencoded')
  const fields = isForm ? new URLSearchParams(body.toString('utf8')) : url.searchParams
  return { method, url, path, headers, fields: Object.fromEntries(fields), body }
}

/** Converts a request to a standard `Request`, whose method `formData` can read uploads. */
export const toWebRequest = ({ method, url, headers, body }: ReceivedRequest) =>
  new Request(url, {
    method,
    headers: headers as HeadersInit,
    body: body.length > 0 ? new Uint8Array(body) : undefined,
  })

/** Matches the types of responses that can contain the URLs of media files. */
const TYPES_WITH_URLS = /json|html|mpegurl/

/** Sends a response, with signatures for all media files that it mentions. */
export function sendResponse(response: ServerResponse, { status, type, body, headers }: HttpResponse, db: Database) {
  headers?.forEach((value, name) => response.setHeader(name, signMediaUrls(value, db)))
  const signedBody = TYPES_WITH_URLS.test(type) ? signMediaUrls(String(body), db) : body
  response.writeHead(status, { ...CORS_HEADERS, 'content-type': type }).end(signedBody)
}

/**
 * Breaks the connection in the middle of a response. If it broke before the start of the response, browsers would send
 * the request again by themselves.
 */
export function abortResponse(response: ServerResponse) {
  // Only one of these 1000 bytes is sent, so the browser notices that the rest is missing.
  response.writeHead(200, { ...CORS_HEADERS, 'content-length': 1000 })
  response.write('{', () => response.destroy())
}
