/** For tests of composables that load data: `useRequest` and `usePagedList`. */

import { afterEach } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { RequestError } from '@/apis/http'
import { startSession } from '@/store/session'

const scopes: EffectScope[] = []
afterEach(unmountAll)

/** Runs a composable as in the setup of a component, which is unmounted at the end of the test or by `unmountAll`. */
export function runInScope<T>(create: () => T): T {
  const scope = effectScope()
  scopes.push(scope)
  return scope.run(create)!
}
export function unmountAll() {
  for (const scope of scopes) scope.stop()
  scopes.length = 0
}

export const logIn = (userId: number) => startSession({ token: `token of ${userId}`, userinfo: { userId } })

interface FailureCase {
  situation: string
  respond: () => Promise<number[] | null | undefined>
  /** What the user sees. */
  errorMessage: string
  /** Set if the server has rejected the request. */
  code?: number
}
const REJECTION_CODE = 7

/** The app's message for errors without a message of their own. */
const DEFAULT_ERROR_MESSAGE = '加载失败，请稍后再试'

/** Ways in which loading can fail, for `test.each`. */
export const failureCases: FailureCase[] = [
  { situation: 'the response is null', respond: async () => null, errorMessage: DEFAULT_ERROR_MESSAGE },
  { situation: 'the response has no data', respond: async () => undefined, errorMessage: DEFAULT_ERROR_MESSAGE },
  {
    situation: 'the server rejects the request',
    respond: () => Promise.reject(new RequestError('已下架', 'rejected', { code: REJECTION_CODE })),
    errorMessage: '已下架',
    code: REJECTION_CODE,
  },
  {
    situation: 'there is no network',
    respond: () => Promise.reject(new RequestError('网络异常')),
    errorMessage: '网络异常',
  },
]
