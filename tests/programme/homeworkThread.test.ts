/** The page of homework, where the user likes, features or removes something while other requests are running. */

import { expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { createRejection } from '@/apis/http'
import { CIRCLE_ERROR, type CirclePostDetail } from '@/apis/records/circle'
import { FEATURED, hasTakenEffect } from '@/pages/zarvic/record/management'
import { useManagement } from '@/pages/zarvic/record/useManagement'
import { useManagementRights } from '@/pages/zarvic/record/useManagementRights'
import { useThread, type ThreadProps } from '@/pages/zarvic/record/useThread'
import { useThreadActions } from '@/pages/zarvic/record/useThreadActions'
import { onPostChange } from '@/services/posts/changes'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { fakeFetch } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'

test('a change stays on screen if the response to an earlier request arrives after it', async () => {
  fakeFetch({})
  const createPost = (picked: number) => ({ forumId: 1, picked }) as CirclePostDetail
  const postDetails = vi.spyOn(circle, 'postDetails').mockResolvedValue(createPost(0))
  const homework = { circlePostId: 5 }
  const props = { model: homework, keys: { recordId: 1 }, authorize: async () => homework } as ThreadProps
  const { post, list, updatePost } = await runInPage(() => useThread(props))
  await waitForPromises()

  const earlierResponse = createDeferred<CirclePostDetail>()
  postDetails.mockReturnValueOnce(earlierResponse.promise)
  void list.reload()
  await waitForPromises()
  postDetails.mockResolvedValue(createPost(FEATURED))
  updatePost({ picked: FEATURED })
  earlierResponse.resolve(createPost(0))
  await waitForPromises()
  expect(post.value?.picked).toBe(FEATURED)
})

test('when the author deletes the homework, all open lists with it learn of that', async () => {
  fakeFetch({})
  vi.spyOn(circle, 'postDetails').mockResolvedValue({ forumId: 1 } as CirclePostDetail)
  vi.spyOn(circle, 'deleteCirclePost').mockResolvedValue({ permission: true })
  const homework = { circlePostId: 5 }
  const props = { model: homework, keys: { recordId: 1 }, authorize: async () => homework } as ThreadProps
  const onChange = vi.fn()
  const { submitAction } = await runInPage(() => {
    onPostChange(onChange)
    const thread = useThread(props)
    return useManagement(thread, useThreadActions(thread), useManagementRights(thread), {
      recordType: 'COURSE',
      onHomeworkRemoved() {},
      onRootCommentRemoved() {},
    })
  })
  await waitForPromises()
  await submitAction('delete')
  expect(onChange.mock.calls).toEqual([[homework.circlePostId, { isRemoved: true }]])
})

test('a reply counts as deleted if its comment was removed in the meantime', async () => {
  vi.spyOn(circle, 'commentDetail').mockRejectedValue(createRejection({ code: CIRCLE_ERROR.COMMENT_GONE, msg: '' }))
  const deleteReply = { type: 'delete', row: { kind: 'reply', id: 1 } } as const
  expect(await hasTakenEffect(deleteReply, { postId: 5, forumId: 1, rootCommentId: 2 })).toBe(true)
})
