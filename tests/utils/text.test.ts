import { expect, test } from 'vitest'
import { formatText } from '@/utils/text'

test('formatText removes emoji and whitespace, but keeps digits and signs', () => {
  expect(formatText(' 张\u3000三😀\r\n#1*\u00a0🇨🇳❤')).toBe('张三#1*')
})
