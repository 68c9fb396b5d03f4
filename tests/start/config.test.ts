/*
 * Builds the configuration from a few variables, and checks how it treats the addresses in them:
 * whether a slash at the end stays, and which links count as the AI website.
 */
import { expect, test } from 'vitest'
import { buildConfig } from '@/config'
import { addTrafficSource } from '@/utils/vlmrAi'

/** Where the app was loaded from. It replaces the addresses that the variables don't name. */
const APP_ORIGIN = 'https://app.example'

test('an address to which paths are appended loses the slash at its end', () => {
  // If the slash stayed, the result would contain `//pages`.
  const { iosAppLinks } = buildConfig('prod', { VITE_URL: 'https://site.example/' }, APP_ORIGIN)
  expect(iosAppLinks).toBe('https://site.example/pages/appDown/AppDown')
})

test('an address that is complete keeps the slash at its end', () => {
  const { ossUpload } = buildConfig('prod', { VITE_OSS_UPLOAD: 'https://store.example/upload/' }, APP_ORIGIN)
  expect(ossUpload).toBe('https://store.example/upload/')
})

test('links to the configured website of Vlmr AI are recognized', () => {
  const { vlmrAi } = buildConfig('prod', { VITE_AI_WEB_HOST: 'ai.example' }, APP_ORIGIN)
  const addSource = (link: string) => addTrafficSource(link, 'app', link, vlmrAi)
  // The variable names a bare host without a protocol, yet the full https link has to match it.
  expect(addSource('https://ai.example/x')).toBe('https://ai.example/x?source_platform=vlmr&source_type=app')
  // A path within the app has no host to match, so it comes back unchanged.
  expect(addSource('/pages/a')).toBe('/pages/a')
})
