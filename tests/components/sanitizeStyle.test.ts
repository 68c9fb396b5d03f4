/*
 * Checks which declarations of an inline style survive sanitizing, and how their units are
 * converted.
 */
import { expect, test } from 'vitest'
import { sanitizeStyle } from '@/components/richText/sanitizeStyle'

test.each([
  { declaration: 'position: fixed', reason: 'the element could cover the app' },
  { declaration: 'background: url(javascript:alert(1))', reason: 'only web pictures are allowed' },
  {
    declaration: "background: url('https://a.example/leaf;1.png')",
    reason: 'the semicolon splits it, and its parts are invalid',
  },
])('`sanitizeStyle` removes "$declaration", because $reason', ({ declaration }) => {
  // The valid declarations on both sides must survive a bad one between them.
  expect(sanitizeStyle(`color: red; ${declaration}; width: 1px`)).toBe('color: red;width: 1px')
})

test('`sanitizeStyle` converts rpx to rem', () => {
  // 100 rpx make 1 rem, so 50 / 100 = 0.5.
  expect(sanitizeStyle('width: 50rpx')).toBe('width: 0.5rem')
})
