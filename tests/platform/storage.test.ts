import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'

test.each([
  ['a list', '["沟通"]', ['沟通']],
  ['a record in a text', '"{\\"countryCode\\":\\"65\\"}"', { countryCode: '65' }],
  ['a plain text', '[推荐] 沟通', '[推荐] 沟通'],
  ['a text of digits', '20261228190000123456', '20261228190000123456'],
])('%s of an older build is read as it was meant', (_, stored, meant) => {
  localStorage.setItem('old', stored)
  expect(storage.get('old')).toEqual(meant)
})
