/** The choice of the domain on which a live room opens. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { buildEntryState } from '@/features/live/entry/liveEntry'
import { storage } from '@/platform/storage'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'

/** The shortest time for which the app remembers a domain, whatever the server says. */
const MIN_CACHE_MS = 60_000

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => vi.useRealTimers())

/**
 * Prepares the entry into a live room, and returns the chosen domain. The response to `domain-dispatch` assigns a
 * domain to this entry. The response to `domain-config` lists the domains that are published for everybody.
 */
async function chooseDomain(
  responses: Partial<Record<'domain-dispatch' | 'domain-config', FakeResponse>>,
  entryOptions = {},
) {
  fakeFetch(responses)
  // Without a login token, no ticket is requested.
  const loginToken = ''
  const { liveDomain } = await buildEntryState(entryOptions, loginToken)
  return liveDomain
}

const PUBLISHED_DOMAINS = success({
  publishedDomain: '',
  fallbackDomains: [' ', 'https://published.example//'],
  ttl: 10,
})

test('an assigned domain takes precedence over the published ones', async () => {
  // A response without an envelope counts if it contains a domain, whatever its code is.
  const assignment = { code: 500, selectedDomain: 'https://assigned.example' }
  const domain = await chooseDomain({ 'domain-dispatch': assignment, 'domain-config': PUBLISHED_DOMAINS })
  expect(domain).toBe('https://assigned.example')
})

test('without an assigned domain, the first published one that is not blank is used', async () => {
  const domain = await chooseDomain({ 'domain-dispatch': 500, 'domain-config': PUBLISHED_DOMAINS })
  expect(domain).toBe('https://published.example')
})

test('if the live service fails, the last domain is used for a minute, and then the configured one', async () => {
  await chooseDomain({ 'domain-config': PUBLISHED_DOMAINS })
  vi.advanceTimersByTime(MIN_CACHE_MS - 1)
  expect(await chooseDomain({ 'domain-config': { code: 1 } })).toBe('https://published.example')

  vi.advanceTimersByTime(1)
  expect(await chooseDomain({})).toBe(config.liveDomain)
  expect(storage.get('liveDomainConfigCache')).toBeUndefined()
})

test('the login page of a public Wi-Fi, which is not JSON, leaves the remembered domain in use', async () => {
  await chooseDomain({ 'domain-dispatch': { selectedDomain: 'https://assigned.example' } })
  // A response with the status 200, but without JSON.
  const loginPage = 200
  const domain = await chooseDomain({ 'domain-dispatch': loginPage, 'domain-config': loginPage })
  expect(domain).toBe('https://assigned.example')
})

test('an entry from WeChat needs an assigned domain', async () => {
  // `c` is one of the names for web pages in WeChat.
  const domain = chooseDomain({ 'domain-config': PUBLISHED_DOMAINS }, { sourceType: 'c' })
  await expect(domain).rejects.toThrow('微信安全域名未配置或不可用')
})
