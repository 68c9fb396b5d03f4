/** How the app chooses the domain on which a live room opens. */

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

/**
 * The app has to skip the blank domains, to remove the slashes at the end, and to remember the domain for longer than
 * the 10 seconds in `ttl`.
 */
const PUBLISHED_DOMAINS = success({
  publishedDomain: '',
  fallbackDomains: [' ', 'https://published.example//'],
  ttl: 10,
})

test('an assigned domain takes precedence over the published ones', async () => {
  // The live service may send a domain without the usual `{ code, data }` around it. The app then ignores the code.
  const assignment = { code: 1, selectedDomain: 'https://assigned.example' }
  const domain = await chooseDomain({ 'domain-dispatch': assignment, 'domain-config': PUBLISHED_DOMAINS })
  expect(domain).toBe('https://assigned.example')
})

test('without an assigned domain, the first published one that is not blank is used', async () => {
  const domain = await chooseDomain({ 'domain-dispatch': 500, 'domain-config': PUBLISHED_DOMAINS })
  expect(domain).toBe('https://published.example')
})

test('if the live service fails, the last domain is used for a minute, and then the configured one', async () => {
  const failure = { 'domain-config': { code: 1 } }
  await chooseDomain({ 'domain-config': PUBLISHED_DOMAINS })
  vi.advanceTimersByTime(MIN_CACHE_MS - 1)
  expect(await chooseDomain(failure)).toBe('https://published.example')

  vi.advanceTimersByTime(1)
  expect(await chooseDomain(failure)).toBe(config.liveDomain)
  expect(storage.get('liveDomainConfigCache')).toBeUndefined()
})

test('the login page of a public Wi-Fi, which is not JSON, leaves the remembered domain in use', async () => {
  await chooseDomain({ 'domain-dispatch': { selectedDomain: 'https://assigned.example' } })
  const statusWithoutJson = 200
  const domain = await chooseDomain({ 'domain-dispatch': statusWithoutJson, 'domain-config': statusWithoutJson })
  expect(domain).toBe('https://assigned.example')
})

test('an entry from WeChat needs an assigned domain', async () => {
  // In a link, the source type `c` means that the user comes from a web page in WeChat.
  const choice = chooseDomain({ 'domain-config': PUBLISHED_DOMAINS }, { sourceType: 'c' })
  await expect(choice).rejects.toThrow('微信安全域名未配置或不可用')
})
