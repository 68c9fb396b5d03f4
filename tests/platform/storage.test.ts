/** Tests what the app reads from the phone's storage. */

import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'

beforeEach(() => localStorage.clear())

// Text that isn't JSON is returned as it is, and text encoded twice is parsed twice. The long
// number is above 2^53, so parsing it as a number would change its last digits.
test.each([
  { case: 'a list', storedText: '["沟通"]', value: ['沟通'] },
  { case: 'an object that was encoded twice', storedText: String.raw`"{\"code\":\"65\"}"`, value: { code: '65' } },
  { case: 'a string without quotes', storedText: '[推荐] 沟通', value: '[推荐] 沟通' },
  {
    case: 'a number that JavaScript can’t represent, as a string',
    storedText: '20261228190000123456',
    value: '20261228190000123456',
  },
])('the app can read what older versions have stored: $case', ({ storedText, value }) => {
  localStorage.setItem('old', storedText)
  expect(storage.get('old')).toEqual(value)
})

// `JSON.stringify(undefined)` gives no text, and `localStorage` would turn that into the word
// "undefined", which isn't valid JSON.
test('a value that was stored as undefined is read as undefined', () => {
  storage.set('choice', undefined)
  expect(storage.get('choice')).toBeUndefined()
})

test('a draft still counts as one after a restart, even if there was no space when it was first stored', async () => {
  const fullStorage = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('The storage is full.')
  })
  expect(storage.setDraft('comment', '写了一')).toBe(false)
  // From here on writing works, so whatever survives the restart was stored by the second call.
  fullStorage.mockRestore()
  expect(storage.setDraft('comment', '写了一半')).toBe(true)

  // Drops everything the module holds in memory, which leaves `localStorage` as the only source
  // for `isDraft`.
  vi.resetModules()
  const { storage: storageAfterRestart } = await import('@/platform/storage')
  expect(storageAfterRestart.isDraft('comment')).toBe(true)
})
