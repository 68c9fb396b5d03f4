import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Envelope } from '@/apis/http'

/** The app's own endpoints. The stand-in answers them by name, so a path and its answer's type stand in one place. */
type Catalogue = typeof import('./apis')

type Call<T> = (...args: never[]) => Promise<T>
export type EndpointName = { [N in keyof Catalogue]: Catalogue[N] extends Call<unknown> ? N : never }[keyof Catalogue]

/** The `data` that an endpoint answers, also where the app is handed the whole envelope. */
export type AnswerOf<N extends EndpointName> =
  Catalogue[N] extends Call<infer T> ? (T extends Envelope<infer Data> ? Data : T) : never

const FOLDER = join(import.meta.dirname, '../../src/apis')
const DECLARATION = /^export const (\w+) =\s*endpoint[^]*?\(\s*'(\/[^']*)'/gm

/** Read as text: the app's request layer runs only in a browser. */
export const endpointPaths = new Map(
  readdirSync(FOLDER)
    .filter((file) => file.endsWith('.ts'))
    .flatMap((file) => [...readFileSync(join(FOLDER, file), 'utf8').matchAll(DECLARATION)])
    .map(([, name, path]) => [name, path]),
)
