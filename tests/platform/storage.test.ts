import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'

test.each([
  { case: 'a list', storedText: '["沟通"]', value: ['沟通'] },
  { case: 'a record that was encoded twice', storedText: String.raw`"{\"code\":\"65\"}"`, value: { code: '65' } },
  { case: 'a string without quotes', storedText: '[推荐] 沟通', value: '[推荐] 沟通' },
  {
    case: 'a number that JavaScript can’t represent, as a string',
    storedText: '20261228190000123456',
    value: '20261228190000123456',
  },
])('reads what older versions of the app have stored: $case', ({ storedText, value }) => {
  localStorage.setItem('old', storedText)
  expect(storage.get('old')).toEqual(value)
})
