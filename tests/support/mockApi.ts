/**
 * Connects the app to endpoints of the mock server, without HTTP. Use this in unit tests that need the server's rules
 * and records. If the test should choose the responses itself, use `fakeFetch`.
 */

import { vi } from 'vitest'
import { createCall } from '../../server/core/apiCalls'
import { endpointPaths, type EndpointName } from '../../server/core/appEndpoints'
import type { Database } from '../../server/core/database'
import { ApiError, RESPONSE_CODE, type Call, type EndpointHandlers, type Handler } from '../../server/core/endpoints'
import type { User } from '../../server/core/users'

/** The JSON of a response. */
type ResponseBody = { code: number; msg?: string; data?: unknown }

/**
 * Takes the place of the normal response. `handleRequest` lets the server do what the app has requested, by default
 * with the current database.
 */
export type Fault = (handleRequest: (otherDb?: Database) => Promise<ResponseBody>) => Promise<ResponseBody | Response>

/**
 * Replaces `fetch`. All requests of the app come from this user. To change what happens to the requests to an endpoint,
 * the test adds a function to `faults`.
 */
export function connectToMockServer(db: Database, user: User, handlers: EndpointHandlers) {
  const requests: Array<{ endpoint?: EndpointName; fields: Record<string, string> }> = []
  const faults = new Map<EndpointName, Fault>()

  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }): Promise<Response> => {
    const endpoint = findEndpoint(url)
    const fields = Object.fromEntries(new URLSearchParams(body))
    requests.push({ endpoint, fields })
    const handler = endpoint && (handlers[endpoint] as Handler | undefined)
    const handleRequest = (otherDb = db) =>
      callHandler(handler, createCall({ db: otherDb, fields, user, pathParam: '', origin: '', log() {} }))
    const fault = endpoint && faults.get(endpoint)
    const response = await (fault ? fault(handleRequest) : handleRequest())
    return response instanceof Response ? response : Response.json(response)
  })

  return {
    faults,
    /** Returns the fields of all requests to an endpoint so far, including those that didn't reach the server. */
    getSentFields: (endpoint: EndpointName) =>
      requests.filter((request) => request.endpoint === endpoint).map(({ fields }) => fields),
  }
}

/** A fault: the requests don't reach the server. */
export const dropRequest = async (): Promise<never> => {
  throw new TypeError('Failed to fetch') // The error with which `fetch` rejects if there is no network.
}

/** A fault: the server handles the requests, but its responses don't reach the app. */
export const dropResponse: Fault = async (handleRequest) => {
  await handleRequest()
  return dropRequest()
}

/** Returns the name of the endpoint with this URL, or `undefined` if the app doesn't declare it in `src/apis`. */
export function findEndpoint(url: string): EndpointName | undefined {
  const { pathname } = new URL(url, location.origin)
  const entry = [...endpointPaths].find(([, path]) => path === pathname)
  return entry?.[0] as EndpointName | undefined
}

async function callHandler(handler: Handler | undefined, call: Call): Promise<ResponseBody> {
  // The app also sends requests that have nothing to do with the test.
  if (!handler) return { code: RESPONSE_CODE.SUCCESS, data: null }
  try {
    return { code: RESPONSE_CODE.SUCCESS, data: (await handler(call)) ?? null }
  } catch (error) {
    if (error instanceof ApiError) return { code: error.code, msg: error.msg }
    console.error(error) // A bug in the mock server. Without this line, it would look like a network error.
    throw error
  }
}
