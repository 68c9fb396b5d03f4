/*
 * Pins how links to Vlmr AI are recognized, and how their URLs get the parameters for the source.
 * One matching field is enough: the product, the app id, the original id or the host.
 * addTrafficSource decides by its third argument, the link, whether it changes the URL or only
 * trims it.
 */
import { expect, test } from 'vitest'
import { addTrafficSource, isVlmrAiLink } from '@/utils/vlmrAi'

const SETTINGS = { appId: 'wx1', originalId: 'gh_1', host: 'ai.example.com' }
const VLMR_AI_LINK = { appId: 'wx1' }

test.each([
  { target: { target_product: ' Velmora_AI ' }, isVlmrAi: true },
  { target: { appId: 'wx1' }, isVlmrAi: true },
  { target: { miniProgramOriginalId: 'gh_1' }, isVlmrAi: true },
  { target: 'https://AI.example.com/a', isVlmrAi: true },
  { target: 'https://ai.example.com.evil.test/a', isVlmrAi: false },
  { target: 'https://ai.example.com@evil.test/a', isVlmrAi: false },
  { target: { targetProduct: 'shop', url: '/pages/index/Index' }, isVlmrAi: false },
])('the link $target leads to Vlmr AI: $isVlmrAi', ({ target, isVlmrAi }) => {
  // Hosts are compared whole and regardless of case, so one that merely begins with ai.example.com
  // doesn't match.
  expect(isVlmrAiLink(target, SETTINGS)).toBe(isVlmrAi)
})

test('no link leads to Vlmr AI if the settings are empty', () => {
  // Compared carelessly, an empty setting would equal a missing field.
  expect(isVlmrAiLink({ url: '/pages/a' }, { appId: '', originalId: '', host: '' })).toBe(false)
})

test.each([
  { url: ' /a ', source: 'app', result: '/a?source_platform=vlmr&source_type=app' },
  {
    url: '/a?source_type=h5&id=1&&source%5Fplatform=x&%=2',
    source: 'app',
    result: '/a?id=1&%=2&source_platform=vlmr&source_type=app',
  },
  { url: '/a?to=b?c', source: 'fax', result: '/a?to=b?c&source_platform=vlmr&source_type=unknown' },
  { url: '  ', source: 'app', result: '' },
])('addTrafficSource replaces the source in "$url"', ({ url, source, result }) => {
  // Decoded, source%5Fplatform is source_platform, so it is replaced. The invalid % must not
  // throw, and stays as it is.
  expect(addTrafficSource(url, source, VLMR_AI_LINK, SETTINGS)).toBe(result)
})

test('addTrafficSource only trims a URL that leads elsewhere', () => {
  const url = '/a?source_type=h5'
  expect(addTrafficSource(` ${url} `, 'app', '/a', SETTINGS)).toBe(url)
})
