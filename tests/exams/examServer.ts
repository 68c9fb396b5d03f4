/**
 * Connects the app's endpoint functions for exams with the mock server, without HTTP. All requests come from a user who
 * has registered for the exam. Each test file that uses this has to replace the module with these functions, because
 * `vi.mock` only works in the test file itself:
 *
 *     vi.mock('@/apis/certificate', async (importOriginal) => {
 *       const { connectEndpoints } = await import('./examServer')
 *       return connectEndpoints(await importOriginal<object>())
 *     })
 *     beforeEach(resetServer)
 */

import { RequestError, type Fields } from '@/apis/http'
import type { Call, Handler } from '../../server/core/endpoints'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import paperEndpoints from '../../server/exams/papers.endpoints'
import practiceEndpoints from '../../server/exams/practice.endpoints'
import { advanceTime } from '../support/clock'
import { createDeferred } from '../support/deferred'

const endpoints = { ...paperEndpoints, ...practiceEndpoints }
type EndpointName = keyof typeof endpoints

/** This user has registered and paid, but not taken the exam yet. */
const EXAMINEE = 'teamLeader'

let requests: Array<{ name: EndpointName; fields: Fields }> = []

/** By endpoint: a function that runs before the server handles a request. Each endpoint has at most one. */
let requestHooks: Partial<Record<EndpointName, () => Promise<unknown>>> = {}
let endpointsWithLostResponses: EndpointName[] = []

/** An object, so that tests see the new database after `resetServer`. */
export const server = { db: new Database() }

export function resetServer() {
  server.db = new Database()
  requests = []
  requestHooks = {}
  endpointsWithLostResponses = []
}

/**
 * Calls an endpoint directly from a test, for example to prepare what the app will find. `getSentFields` doesn't list
 * this call, and `failRequests` and the other functions below don't affect it.
 */
export function callServer(name: EndpointName, fields: Fields = {}) {
  if (!(name in endpoints)) throw new Error(`examServer.ts doesn't import the endpoint ${name}.`)
  // Like the app, sends all values as text, and leaves out undefined ones.
  const definedFields = Object.entries(fields).filter(([, value]) => value !== undefined)
  const sentFields = Object.fromEntries(definedFields.map(([key, value]) => [key, String(value)]))
  const call = { db: server.db, fields: sentFields, requireUser: () => getSeedUser(server.db, EXAMINEE) }
  return (endpoints[name] as Handler)(call as Call) // These endpoints use only this part of a `Call`.
}

/** Returns a replacement for each endpoint function of the module. */
export function connectEndpoints(originalModule: object) {
  const replacements: Record<string, (fields?: Fields) => Promise<unknown>> = {}
  for (const name of Object.keys(originalModule)) {
    replacements[name] = (fields) => handleAppRequest(name as EndpointName, fields)
  }
  return replacements
}

async function handleAppRequest(name: EndpointName, fields: Fields = {}) {
  requests.push({ name, fields })
  await requestHooks[name]?.()
  const response = await callServer(name, fields)
  if (endpointsWithLostResponses.includes(name)) throw new RequestError('', 'responseLost')
  return response
}

/** Returns the fields of all requests that the app has sent to an endpoint. */
export const getSentFields = (name: EndpointName) =>
  requests.filter((request) => request.name === name).map(({ fields }) => fields)

/** Lets the app's requests finish, without moving the clock. The test has to use fake timers. */
export const finishRequests = () => advanceTime(0)

/** Makes requests to this endpoint fail before they reach the server, until the returned function is called. */
export function failRequests(name: EndpointName): () => void {
  requestHooks[name] = () => Promise.reject(new RequestError('网络异常'))
  return () => {
    requestHooks[name] = undefined
  }
}

/** Makes requests to this endpoint get lost on the way. To the app, that looks the same as a lost response. */
export function loseRequests(name: EndpointName) {
  requestHooks[name] = () => Promise.reject(new RequestError('', 'responseLost'))
}

/** Makes the responses of this endpoint get lost. The server still handles the requests. */
export function loseResponses(name: EndpointName) {
  endpointsWithLostResponses.push(name)
}

/** Makes requests to this endpoint wait until the returned function is called. */
export function holdRequests(name: EndpointName): () => void {
  const { promise, resolve: release } = createDeferred()
  requestHooks[name] = () => promise
  return release
}
