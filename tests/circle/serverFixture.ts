/** Creates a mock server with a new post, for tests of the learning circle. */

import { expect } from 'vitest'
import { REPLY_TYPE } from '@/apis/records/circleComments'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { FORUM } from '../../server/database/circle/forums'
import { publishPost } from '../../server/database/circle/posts'
import { createApiClient } from '../support/apiClient'

export const AUTHOR = 'learner'
export const READER = 'customer'
export const MODERATOR = 'teacher'

/** The mock server never sends more than 50 rows in one response. */
export const FIRST_50_ROWS = { currentPage: 1, pageSize: 50 }

/** Expects that the server rejects a request. The default is the code of rejections without a special meaning. */
export const expectRejection = (request: Promise<unknown>, code: number = RESPONSE_CODE.REJECTED) =>
  expect(request).rejects.toMatchObject({ code })

/** Creates a mock server's database with a new post by the author, and functions that use it. */
export function createServerWithPost() {
  const db = new Database()
  const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
  const newPost = { userId: getUserId(AUTHOR), forumId: FORUM.DAILY_LIFE, content: '今天很顺利' }
  const { postId } = publishPost(db, newPost)
  const callAs = <N extends EndpointName>(user: SeedUserKey, endpoint: N, fields?: Record<string, unknown>) =>
    createApiClient(user, db)(endpoint, fields)

  const loadFeed = async (viewer: SeedUserKey = READER) => {
    const { circlePostVoList } = await callAs(viewer, 'getNewestPostsList', FIRST_50_ROWS)
    return circlePostVoList
  }
  /** Returns the new post's row in the feed. The feed also contains hidden posts, because the app removes them itself. */
  const loadPostRow = async (viewer?: SeedUserKey) => (await loadFeed(viewer)).find((post) => post.postId === postId)
  const loadPostPage = () => callAs(READER, 'postDetails', { postId, ...FIRST_50_ROWS })

  /** The reader comments on the new post, and the author replies. */
  async function addCommentAndReply() {
    await callAs(READER, 'postComment', { postId, content: '真好' })
    const { circleCommentList } = await loadPostPage()
    const { commentId } = circleCommentList![0]
    await callAs(AUTHOR, 'replyComment', { postId, commentId, type: REPLY_TYPE.TO_COMMENT, content: '谢谢' })
    const { list: replies } = await callAs(READER, 'commentDetail', { postId, commentId, ...FIRST_50_ROWS })
    const { replyId } = replies![0]
    return { commentId, replyId }
  }

  return { db, postId, getUserId, callAs, loadFeed, loadPostRow, loadPostPage, addCommentAndReply }
}
