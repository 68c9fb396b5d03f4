import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { buildEntryState } from '@/features/live/entry/liveEntry'
import { storage } from '@/platform/storage'
import { fakeFetch, success, type FakeResponse } from './fakeFetch'

/** The choice of the domain on which a live room opens. */

/** The shortest time for which the app remembers a domain, whatever the server says. */
const MIN_CACHE_MS = 60_000

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => vi.useRealTimers())

/** The response `dispatch` assigns a domain to this user. The response `config` lists the published domains. */
async function getDomain(responses: { dispatch?: FakeResponse; config?: FakeResponse }, options = {}) {
  fakeFetch(responses as Record<string, FakeResponse>)
  const state = await buildEntryState(options, '')
  return state.liveDomain
}

test('the assigned domain is used first', async () => {
  const domain = await getDomain({ dispatch: { code: 500, selectedDomain: 'https://a.example' } })
  expect(domain).toBe('https://a.example')
})

test('without an assigned domain, the first published one is used, and remembered for a minute', async () => {
  const published = success({ publishedDomain: '', fallbackDomains: [' ', 'https://b.example//'], ttl: 10 })
  expect(await getDomain({ dispatch: 500, config: published })).toBe('https://b.example')
  vi.advanceTimersByTime(MIN_CACHE_MS - 1)
  expect(await getDomain({ config: { code: 1 } })).toBe('https://b.example')

  vi.advanceTimersByTime(1)
  expect(await getDomain({})).toBe(config.liveDomain)
  expect(storage.get('liveDomainConfigCache')).toBeUndefined()
})

test('the login page of a public Wi-Fi, which is not JSON, leaves the remembered domain in use', async () => {
  await getDomain({ dispatch: { selectedDomain: 'https://a.example' } })
  const loginPage = 200
  expect(await getDomain({ dispatch: loginPage, config: loginPage })).toBe('https://a.example')
})

test('an entry from WeChat needs an assigned domain', async () => {
  const domain = getDomain({ config: success({}) }, { sourceType: 'c' })
  await expect(domain).rejects.toThrow('微信安全域名未配置或不可用')
})
