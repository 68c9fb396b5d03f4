/** How moderators pin a post to the top of a forum, or of the whole circle. */

import { beforeEach, expect, test, vi } from 'vitest'
import { setPostPinned, hasPinnedPost } from '@/apis/circle'
import { OPERATION, POST_STATUS } from '@/apis/records/circle'
import { feedback } from '@/platform/feedback'
import { moderatePost } from '@/services/posts/moderation'
import { createPost } from './createPost'

// Without a factory, Vitest replaces the functions of the module by mocks that return undefined.
// For `setPostPinned` that is enough to count as success.
vi.mock('@/apis/circle')

/**
 * Both tests share this object, so neither may change it. `moderatePost` reports the new status in
 * `changedFields`, which is where the tests look for it.
 */
const post = createPost(1)

// Resets the answers of `hasPinnedPost` as well as the recorded calls, so no test inherits the
// answer of the one before.
beforeEach(() => {
  vi.resetAllMocks()
})

test('pinning a post needs no confirmation if no other post is pinned', async () => {
  vi.mocked(hasPinnedPost).mockResolvedValue(false)
  const result = await moderatePost('pin', post, 'forum')
  expect(result).toEqual({ changedFields: { postStatus: POST_STATUS.PINNED_IN_FORUM }, hasReplacedPost: false })
  const request = { forumId: post.forumId, type: OPERATION.DO, postId: post.postId }
  expect(setPostPinned).toHaveBeenCalledExactlyOnceWith(request)
})

test('the moderator is asked before a post replaces another pinned post', async () => {
  vi.mocked(hasPinnedPost).mockResolvedValue(true)
  // The result must not be awaited before the dialog is closed, because `moderatePost` finishes
  // only after the answer and the test would hang.
  async function pinAndAnswerDialog({ confirmed }: { confirmed: boolean }) {
    const result = moderatePost('pin', post, 'circle')
    await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('全局置顶'))
    feedback.dialogs[0].close({ confirmed, value: '' })
    return result
  }
  expect(await pinAndAnswerDialog({ confirmed: false })).toEqual({}) // Nothing has changed.
  // This has to stand before the second answer. The mock isn't cleared in between, so the single
  // call expected at the end covers both rounds: none after the refusal and one after the
  // confirmation.
  expect(setPostPinned).not.toHaveBeenCalled()

  expect(await pinAndAnswerDialog({ confirmed: true })).toEqual({
    changedFields: { postStatus: POST_STATUS.PINNED_IN_CIRCLE },
    hasReplacedPost: true,
  })
  // Without a forum, the server pins the post in the whole circle.
  const request = { forumId: '', type: OPERATION.DO, postId: post.postId }
  expect(setPostPinned).toHaveBeenCalledExactlyOnceWith(request)
})
