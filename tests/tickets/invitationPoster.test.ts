/** The poster with which a user invites others to a class. */

import { expect, test, vi } from 'vitest'
import { drawName } from '@/pages/profile/invitePractical/drawInvitation'

test.each([
  {
    title: 'is complete if it has 13 characters',
    name: '一二三四五六七八九十一二三',
    drawn: '一二三四五六七八九十一二三',
  },
  { title: 'is cut off if it is longer', name: '一二三四五六七八九十一二三四', drawn: '一二三四五六七八九十一二三...' },
])('a wide name on the poster $title', ({ name, drawn }) => {
  const fillText = vi.fn()
  const canvasContext = { measureText: () => ({ width: 500 }), fillText }
  drawName(canvasContext as never, name)
  expect(fillText.mock.calls[0][0]).toBe(drawn)
})
