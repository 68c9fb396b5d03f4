/** For tests of composables that load data: `useRequest` and `usePagedList`. */

import { afterEach } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { RequestError } from '@/apis/http'
import { startSession } from '@/store/session'

const scopes: EffectScope[] = []
afterEach(() => {
  scopes.splice(0).forEach((scope) => scope.stop())
})

/** Runs a composable as in the setup of a component, which is unmounted at the end of the test or by `unmount`. */
export function runInScope<T>(create: () => T): T {
  const scope = effectScope()
  scopes.push(scope)
  return scope.run(create)!
}
export const unmount = () => scopes.forEach((scope) => scope.stop())

export const logIn = (userId: number) => startSession({ token: `token of ${userId}`, userinfo: { userId } })

interface FailureCase {
  situation: string
  respond: () => Promise<number[] | null | undefined>
  errorMessage: string
  /** Set if the server has rejected the request. */
  code?: number
}
const REJECTION_CODE = 7
export const failures: FailureCase[] = [
  { situation: 'the response is null', respond: async () => null, errorMessage: '加载失败，请稍后再试' },
  { situation: 'the response has no data', respond: async () => undefined, errorMessage: '加载失败，请稍后再试' },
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
