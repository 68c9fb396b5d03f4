import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Envelope } from '@/apis/http'

/** The app's own endpoints. The stand-in answers them by name, so a path and its answer's type stand in one place. */
type Catalogue = typeof import('@/apis/account') &
  typeof import('@/apis/activity') &
  typeof import('@/apis/campaign') &
  typeof import('@/apis/certificate') &
  typeof import('@/apis/circle') &
  typeof import('@/apis/common') &
  typeof import('@/apis/distribution') &
  typeof import('@/apis/growth') &
  typeof import('@/apis/honour') &
  typeof import('@/apis/interactLearning') &
  typeof import('@/apis/listening') &
  typeof import('@/apis/login') &
  typeof import('@/apis/meeting') &
  typeof import('@/apis/member') &
  typeof import('@/apis/payment') &
  typeof import('@/apis/practice') &
  typeof import('@/apis/releaseEvent') &
  typeof import('@/apis/share') &
  typeof import('@/apis/shop') &
  typeof import('@/apis/start') &
  typeof import('@/apis/study')

type Call<T> = (...args: never[]) => Promise<T>
export type EndpointName = { [N in keyof Catalogue]: Catalogue[N] extends Call<unknown> ? N : never }[keyof Catalogue]

/** The `data` that an endpoint answers, also where the app is handed the whole envelope. */
export type AnswerOf<N extends EndpointName> =
  Catalogue[N] extends Call<infer T> ? (T extends Envelope<infer Data> ? Data : T) : never

const FOLDER = join(import.meta.dirname, '../../src/apis')
const DECLARATION = /^export const (\w+) =\s*endpoint[^]*?\(\s*'(\/[^']*)'/gm

/** TypeScript can't list a folder, so the types above are kept by hand. */
const listed = readFileSync(import.meta.filename, 'utf8')

/** Read as text: the app's request layer runs only in a browser. */
export const endpointPaths = new Map(
  readdirSync(FOLDER)
    .filter((file) => file.endsWith('.ts'))
    .flatMap((file) => {
      const declared = [...readFileSync(join(FOLDER, file), 'utf8').matchAll(DECLARATION)]
      if (declared.length && !listed.includes(`'@/apis/${file.slice(0, -3)}'`))
        throw new Error(`Add src/apis/${file} to the Catalogue in server/core/catalogue.ts.`)
      return declared
    })
    .map(([, name, path]) => [name, path]),
)
