/** Tests the messages that web pages in a frame send to the app. */

import { expect, test, vi } from 'vitest'
import { createMessageHandler } from '@/components/web/messages'

test.each([{ callback: '__proto__' }, { callback: '__defineGetter__' }, { callback: ['setTitle'] }, {}])(
  'the app ignores the message %j, which names no operation',
  (message) => {
    const setTitle = vi.fn()
    createMessageHandler({ setTitle })(message)
    expect(setTitle).not.toHaveBeenCalled()
  },
)

test('the app calls the named operation, with an empty object if there are no parameters', () => {
  const setTitle = vi.fn()
  createMessageHandler({ setTitle })({ callback: 'setTitle', params: null })
  expect(setTitle.mock.calls).toEqual([[{}]])
})
