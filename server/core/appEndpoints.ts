/**
 * The endpoints that the app declares in `src/apis`. The mock server uses their names, paths and types, so that app and
 * server can't differ.
 */

import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Envelope } from '@/apis/http'

type AppEndpoints = typeof import('./apis')

type EndpointFunction<T> = (...args: never[]) => Promise<T>

export type EndpointName = {
  [N in keyof AppEndpoints]: AppEndpoints[N] extends EndpointFunction<unknown> ? N : never
}[keyof AppEndpoints]

/**
 * The type of `data` in an endpoint's response. Most functions in `src/apis` resolve with `data`, but some resolve with
 * the whole envelope.
 */
export type ResponseData<N extends EndpointName> =
  AppEndpoints[N] extends EndpointFunction<infer T> ? (T extends Envelope<infer Data> ? Data : T) : never

const APIS_FOLDER = join(import.meta.dirname, '../../src/apis')

/** Finds the name and the path in a declaration such as `export const getPosts = endpoint<Post[]>('/path')`. */
const ENDPOINT_DECLARATION = /^export const (\w+) =\s*endpoint[^]*?\(\s*'(\/[^']*)'/gm

/**
 * Maps the name of each endpoint to its path. Read from the source code, because `src/apis` can only run in a browser.
 */
export const endpointPaths = new Map(
  readdirSync(APIS_FOLDER)
    .filter((file) => file.endsWith('.ts'))
    .flatMap((file) => [...readFileSync(join(APIS_FOLDER, file), 'utf8').matchAll(ENDPOINT_DECLARATION)])
    .map(([, name, path]) => [name, path]),
)
