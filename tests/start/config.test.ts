import { expect, test } from 'vitest'
import { buildConfig } from '@/config'
import { appendVlmrSourceAttribution } from '@/utils/vlmrAi'

const APP_ORIGIN = 'https://app.example'

test('removes the slash at the end of an address to which paths are appended', () => {
  const { iosAppLinks } = buildConfig('prod', { VITE_URL: 'https://site.example/' }, APP_ORIGIN)
  expect(iosAppLinks).toBe('https://site.example/pages/appDown/AppDown')
})

test('keeps the slash at the end of an address that is complete', () => {
  const { ossUpload } = buildConfig('prod', { VITE_OSS_UPLOAD: 'https://store.example/upload/' }, APP_ORIGIN)
  expect(ossUpload).toBe('https://store.example/upload/')
})

test('takes the website of Vlmr AI from the settings of the build', () => {
  const { vlmrAi } = buildConfig('prod', { VITE_AI_WEB_HOST: 'ai.example' }, APP_ORIGIN)
  const url = 'https://ai.example/x'
  expect(appendVlmrSourceAttribution(url, 'app', url, vlmrAi)).toBe(`${url}?source_platform=vlmr&source_type=app`)
  expect(appendVlmrSourceAttribution('/pages/a', 'app', { url: '/pages/a' }, vlmrAi)).toBe('/pages/a')
})
