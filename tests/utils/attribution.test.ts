/*
 * Checks how links to the AI product are recognised and marked with the platform and the source
 * they were opened from. `isVlmrAITarget` compares a link with the ids and the host of the
 * product, and `appendVlmrSourceAttribution` adds its two parameters only for such a target. The
 * last test covers two small helpers for mini programs.
 */
import { describe, expect, it } from 'vitest'
import {
  appendVlmrSourceAttribution,
  formatWechatOpenTagPath,
  getMiniProgramType,
  isVlmrAITarget,
} from '@/utils/attribution'

const product = { appId: 'wx1', originalId: 'gh_1', host: 'ai.example.com' }

describe('source attribution', () => {
  // The host must match as a whole, in any case of letters. In the two addresses with `evil.test`,
  // that is the real host: the product's host is only the start of a longer name, or the user name
  // before the `@`.
  it.each([
    [{ target_product: ' Velmora_AI ' }, true],
    [{ appId: 'wx1' }, true],
    [{ miniProgramOriginalId: 'gh_1' }, true],
    ['https://AI.example.com/a', true],
    ['https://ai.example.com.evil.test/a', false],
    ['https://ai.example.com@evil.test/a', false],
    [{ targetProduct: 'shop', url: '/pages/index/Index' }, false],
  ])('recognises the AI product in %j', (link, expected) => expect(isVlmrAITarget(link, product)).toBe(expected))

  it('matches nothing by settings left empty', () => {
    // An empty setting must not count as equal to a field that the link lacks.
    expect(isVlmrAITarget({ url: '/pages/a' }, { appId: '', originalId: '', host: '' })).toBe(false)
  })

  // In the second row, the old marks are replaced, even the one with an encoded underscore, and
  // the empty parameter disappears, but `%`, which can't be decoded, is kept. In the third, only
  // the first `?` starts the query, and a source that isn't known becomes `unknown`.
  it.each([
    [' /a ', 'app', '/a?source_platform=vlmr&source_type=app'],
    ['/a?source_type=h5&id=1&&source%5Fplatform=x&%=2', 'app', '/a?id=1&%=2&source_platform=vlmr&source_type=app'],
    ['/a?to=b?c', 'fax', '/a?to=b?c&source_platform=vlmr&source_type=unknown'],
    ['  ', 'app', ''],
  ])('marks %j', (link, source, marked) => {
    expect(appendVlmrSourceAttribution(link, source, { appId: 'wx1' }, product)).toBe(marked)
  })

  it('leaves other links alone', () => {
    // The target `/a` isn't the product, so only the spaces are trimmed and the old `source_type`
    // survives.
    expect(appendVlmrSourceAttribution(' /a?source_type=h5 ', 'app', '/a', product)).toBe('/a?source_type=h5')
  })

  it('writes paths and editions of mini programs', () => {
    // The slash at the start is dropped, and `.html` goes before the query unless the path already
    // ends with it.
    expect(['/pages/index/index?id=1', 'pages/a.html', ''].map(formatWechatOpenTagPath)).toEqual([
      'pages/index/index.html?id=1',
      'pages/a.html',
      '',
    ])
    // An unknown edition counts as the release, 0.
    expect(['release', 'develop', 'trial', 'beta'].map(getMiniProgramType)).toEqual([0, 1, 2, 0])
  })
})
