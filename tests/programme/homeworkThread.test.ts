/** The page of homework, where the user likes, features or removes something while other requests are running. */

import { describe, expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { createRejection } from '@/apis/http'
import * as programme from '@/apis/programme'
import { CIRCLE_ERROR, type CirclePostDetail } from '@/apis/records/circle'
import { getOpenPages } from '@/navigation'
import { toCommentRow } from '@/pages/zarvic/record/comments'
import RecordPage from '@/pages/zarvic/record/Index.vue'
import { FEATURED, hasTakenEffect } from '@/pages/zarvic/record/management'
import { useCommentSheet } from '@/pages/zarvic/record/useCommentSheet'
import { useLikes } from '@/pages/zarvic/record/useLikes'
import { useManagement } from '@/pages/zarvic/record/useManagement'
import { useThread, type ThreadProps } from '@/pages/zarvic/record/useThread'
import { useThreadActions } from '@/pages/zarvic/record/useThreadActions'
import { onPostChange, type PostChange } from '@/services/posts/changes'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { fakeFetch } from '../support/fakeFetch'
import { getButton } from '../support/renderOnPage'
import { returnToPage, runInPage } from '../support/runInPage'

// The first load delivers picked 0, a reload then hangs, and the local change to FEATURED comes
// before the reload's answer, which still says 0. That late answer must not overwrite the change.
test('a change stays on screen if the response to an earlier request arrives after it', async () => {
  fakeFetch({})
  const createPost = (picked: number) => ({ forumId: 1, picked }) as CirclePostDetail
  const postDetails = vi.spyOn(circle, 'postDetails').mockResolvedValue(createPost(0))
  const homework = { circlePostId: 5 }
  const props = { model: homework, keys: { recordId: 1 }, authorize: async () => homework } as ThreadProps
  const { post, list, updatePost } = await runInPage(() => useThread(props))
  await waitForPromises()

  // The test decides when this promise resolves, so the order of change and response is fixed
  // instead of depending on timing.
  const earlierResponse = createDeferred<CirclePostDetail>()
  postDetails.mockReturnValueOnce(earlierResponse.promise)
  // Not awaited, because the response it asks for is only released after the change below.
  void list.reload()
  await waitForPromises()
  // Set before the change, so any request made from here on already gets the featured post. Only
  // the request under way still answers with the old state.
  postDetails.mockResolvedValue(createPost(FEATURED))
  updatePost({ picked: FEATURED })
  earlierResponse.resolve(createPost(0))
  await waitForPromises()
  expect(post.value?.picked).toBe(FEATURED)
})

describe('changes that all open lists with the homework learn of', () => {
  // Runs the thread and the composables that change it in one page, sharing the same thread and
  // actions. The listener is registered before them and collects each announced change in order.
  // The tests compare the whole array, so a duplicate or an extra announcement fails them as well.
  async function openHomework() {
    fakeFetch({})
    vi.spyOn(circle, 'postDetails').mockResolvedValue({ forumId: 1 } as CirclePostDetail)
    const homework = { circlePostId: 5 }
    const props = { model: homework, keys: { recordId: 1 }, authorize: async () => homework } as ThreadProps
    const changes: PostChange[] = []
    const page = await runInPage(() => {
      onPostChange((_postId, change) => changes.push(change))
      const thread = useThread(props)
      const actions = useThreadActions(thread)
      return {
        likes: useLikes(thread, actions),
        commentSheet: useCommentSheet(props, thread, actions, () => {}),
        management: useManagement(thread, actions, {
          recordType: 'COURSE',
          onHomeworkRemoved() {},
          onRootCommentRemoved() {},
        }),
      }
    })
    // Lets the first load of the post finish, so that the tests act on a loaded thread.
    await waitForPromises()
    return { ...page, changes }
  }

  // No sheet was opened for a comment here, so the action applies to the homework itself.
  test('all open lists learn that the homework was deleted', async () => {
    vi.spyOn(circle, 'deleteCirclePost').mockResolvedValue({ permission: true })
    const { management, changes } = await openHomework()
    await management.submitAction('delete')
    expect(changes).toEqual([{ isRemoved: true }])
  })
  test('all open lists learn that a comment was deleted together with its replies', async () => {
    vi.spyOn(circle, 'deleteComment').mockResolvedValue(true)
    const { management, changes } = await openHomework()
    // The comment has one listed reply, so deleting it lowers the count by 1 + 1 = 2, which gives
    // the commentDelta of -2 below.
    const comment = toCommentRow({ commentId: 7, commentUserId: 1, circleSecondCommentList: [{ replyId: 8 }] })
    // This makes the comment the target of the next action. Without it, the same
    // submitAction('delete') would remove the homework, as in the test above.
    management.openManagementSheet(comment)
    await management.submitAction('delete')
    expect(changes).toEqual([{ commentDelta: -2, removedCommentId: 7 }])
  })
  test('all open lists learn that the user has written a comment', async () => {
    vi.spyOn(circle, 'postComment').mockResolvedValue({ state: true })
    const { commentSheet, changes } = await openHomework()
    // The text has to be set first, because submit() takes no arguments and reads it from this
    // ref.
    commentSheet.submission.text.value = '学到了'
    await commentSheet.submission.submit()
    expect(changes).toEqual([{ commentDelta: 1 }])
  })
  test('all open lists learn that the user likes the homework', async () => {
    vi.spyOn(circle, 'postLike').mockResolvedValue(true)
    const { likes, changes } = await openHomework()
    // The loaded post carries no like, so the toggle switches it on. The call isn't awaited, which
    // is why the test waits for pending promises before it looks at the changes.
    likes.toggleLike()
    await waitForPromises()
    expect(changes).toEqual([{ isLiked: true }])
  })
})

// Looking up the comment fails with COMMENT_GONE. Without its comment the reply can't exist
// either, so this error proves the deletion instead of leaving its result unknown.
test('a reply counts as deleted if its comment was removed in the meantime', async () => {
  vi.spyOn(circle, 'loadCommentWithReplies').mockRejectedValue(
    createRejection({ code: CIRCLE_ERROR.COMMENT_GONE, msg: '' }),
  )
  const deleteReply = { type: 'delete', row: { kind: 'reply', id: 1 } } as const
  expect(await hasTakenEffect(deleteReply, { postId: 5, forumId: 1, rootCommentId: 2 })).toBe(true)
})

/** Opens the page of homework. The returned record is what the server sends, so a test can change it. */
async function openRecordPage(post: Partial<CirclePostDetail>, circlePostId?: number) {
  fakeFetch({})
  vi.spyOn(circle, 'postDetails').mockResolvedValue({ forumId: 1, ...post } as CirclePostDetail)
  const ids = { activityId: 1, studentId: 2, recordId: 3 }
  // Without a circlePostId, the record stands for homework that has no post for comments yet.
  const record = { ...ids, type: 'COURSE', title: '作业', circlePostId }
  vi.spyOn(programme, 'zarvicRecord').mockImplementation(async () => record as never)
  await runInPage(() => {}, { query: { ...ids, recordType: 'COURSE' }, component: RecordPage })
  await waitForPromises()
  return record
}

test('the comments appear on the open page once the server has created the post for them', async () => {
  // No post ID is passed, so the page starts without the comment form.
  const record = await openRecordPage({})
  expect(document.body.textContent).not.toContain('写评论')

  record.circlePostId = 5
  // Changing the record alone doesn't reach the open page. Coming back to it makes it load the
  // record again, now with post 5.
  returnToPage()
  await waitForPromises()
  expect(document.body.textContent).toContain('写评论')
})

test('two taps on the picture of a commenter open the profile once', async () => {
  await openRecordPage({ circleCommentList: [{ commentId: 7, commentUserId: 8, userName: '王芳' }] }, 5)
  // Retries until the button has been rendered.
  const picture = await vi.waitFor(() => getButton('查看王芳个人资料'))
  picture.click()
  await waitForPromises()
  picture.click() // While the profile slides in, the picture is still there.
  await waitForPromises()
  // The homework page and one profile make two. A second profile would make three.
  expect(getOpenPages()).toHaveLength(2)
})
