import { RequestError, type Fields } from '@/apis/http'
import type { Call, Handler } from '../../server/core/endpoints'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import paperEndpoints from '../../server/exams/papers.endpoints'
import practiceEndpoints from '../../server/exams/practice.endpoints'

/**
 * Connects the app's endpoint functions for exams with the mock server, without HTTP. The user has registered for the
 * exam. Each test file that uses this has to replace the functions:
 *
 *     vi.mock('@/apis/certificate', async (importOriginal) => {
 *       const { connectEndpoints } = await import('./examServer')
 *       return connectEndpoints(await importOriginal<object>())
 *     })
 *     beforeEach(resetServer)
 */

const endpoints = { ...paperEndpoints, ...practiceEndpoints }
type EndpointName = keyof typeof endpoints

let requests: Array<{ name: string; fields: Fields }> = []
/** By endpoint: a function that runs before the server handles a request. */
let requestHooks: Partial<Record<string, () => Promise<unknown>>> = {}
/** The server handles these requests, but the app gets no response. */
let namesWithLostResponse: string[] = []

export const server = { db: new Database() }

export function resetServer() {
  server.db = new Database()
  requests = []
  requestHooks = {}
  namesWithLostResponse = []
}

/** Calls an endpoint as the user who has registered for the exam. */
export function callServer(name: EndpointName, fields: Fields = {}) {
  const sentFields = Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, String(value)]))
  const call = { db: server.db, fields: sentFields, requireUser: () => getSeedUser(server.db, 'teamLeader') }
  return (endpoints[name] as Handler)(call as Call)
}

export const connectEndpoints = (originalModule: object) =>
  Object.fromEntries(
    Object.keys(originalModule).map((name) => [name, (fields?: Fields) => sendRequest(name as EndpointName, fields)]),
  )

async function sendRequest(name: EndpointName, fields: Fields = {}) {
  requests.push({ name, fields })
  await requestHooks[name]?.()
  const response = await callServer(name, fields)
  if (namesWithLostResponse.includes(name)) throw new RequestError('', 'responseLost')
  return response
}

/** Returns the fields of all requests that the app has sent to an endpoint. */
export const getRequests = (name: EndpointName) =>
  requests.filter((request) => request.name === name).map(({ fields }) => fields)

/** Requests to this endpoint fail before they reach the server, until the returned function is called. */
export function failRequests(name: EndpointName): () => void {
  requestHooks[name] = () => Promise.reject(new RequestError('网络异常'))
  return () => {
    requestHooks[name] = undefined
  }
}

/** Requests to this endpoint wait until the returned function is called. */
export function holdRequests(name: EndpointName): () => void {
  let release = () => {}
  const releaseSignal = new Promise<void>((resolve) => {
    release = resolve
  })
  requestHooks[name] = () => releaseSignal
  return release
}

export function loseResponses(name: EndpointName) {
  namesWithLostResponse.push(name)
}
