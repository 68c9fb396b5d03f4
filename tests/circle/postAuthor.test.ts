/** Tests the author's avatar on the page of a post, on which moderators open a menu. */

import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { POST_STATUS, type CirclePostDetail } from '@/apis/records/circle'
import PostAuthor from '@/pages/cycle/trendDetail/PostAuthor.vue'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { getButton, renderOnPage } from '../support/renderOnPage'

vi.mock('@/store/gate')

test.each([
  {
    result: 'a moderator, who can open a menu, is asked for a login or phone number',
    isCaretaker: true,
    isAsked: true,
  },
  { result: 'another user, who has no menu, is asked for nothing', isCaretaker: false, isAsked: false },
])('after a long press on the avatar, $result', async ({ isCaretaker, isAsked }) => {
  vi.mocked(requireLoginAndPhoneNumber).mockReset().mockReturnValue(false)
  const post: CirclePostDetail = { forumId: 1, postUserId: 1, picked: 0, postStatus: POST_STATUS.NORMAL, isCaretaker }
  await renderOnPage(() => h(PostAuthor, { postId: 1, post }))
  // With a mouse, a right click does the same as a long press.
  const RIGHT_BUTTON = 2
  getButton('作者的主页').dispatchEvent(new MouseEvent('contextmenu', { button: RIGHT_BUTTON }))
  expect(vi.mocked(requireLoginAndPhoneNumber).mock.calls).toHaveLength(isAsked ? 1 : 0)
})
