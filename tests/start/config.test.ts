import { expect, test } from 'vitest'
import { buildConfig } from '@/config'
import { addTrafficSource } from '@/utils/vlmrAi'

/** Where the app was loaded from. It replaces the addresses that the variables don't name. */
const APP_ORIGIN = 'https://app.example'

test('removes the slash at the end of an address to which paths are appended', () => {
  const { iosAppLinks } = buildConfig('prod', { VITE_URL: 'https://site.example/' }, APP_ORIGIN)
  expect(iosAppLinks).toBe('https://site.example/pages/appDown/AppDown')
})

test('keeps the slash at the end of an address that is complete', () => {
  const { ossUpload } = buildConfig('prod', { VITE_OSS_UPLOAD: 'https://store.example/upload/' }, APP_ORIGIN)
  expect(ossUpload).toBe('https://store.example/upload/')
})

test('recognizes links to the configured website of Vlmr AI', () => {
  const { vlmrAi } = buildConfig('prod', { VITE_AI_WEB_HOST: 'ai.example' }, APP_ORIGIN)
  const addSource = (link: string) => addTrafficSource(link, 'app', link, vlmrAi)
  expect(addSource('https://ai.example/x')).toBe('https://ai.example/x?source_platform=vlmr&source_type=app')
  expect(addSource('/pages/a')).toBe('/pages/a')
})
