import { expect } from 'vitest'
import { REPLY_TYPE } from '@/apis/records/circle'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { FORUM } from '../../server/database/circle/forums'
import { publishPost } from '../../server/database/circle/posts'
import { createApiClient } from '../support/apiClient'

export const AUTHOR = 'learner'
export const READER = 'customer'
export const MODERATOR = 'teacher'

/** The code of rejections without a special meaning. */
export const REJECTED = 1

/** The mock server never sends more rows at once. */
export const ALL_ROWS = { currentPage: 1, pageSize: 50 }

export const expectRejection = (call: Promise<unknown>, code: number) => expect(call).rejects.toMatchObject({ code })

/** Creates a mock server's database with a new post by the author, and functions that use it. */
export function createServerWithPost() {
  const db = new Database()
  const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
  const newPost = { userId: getUserId(AUTHOR), forumId: FORUM.DAILY_LIFE, content: '今天很顺利' }
  const { postId } = publishPost(db, newPost)
  /** By default, the user has an Android phone. */
  const callAs = (user: SeedUserKey, platform?: 'A' | 'I') => createApiClient(user, db, platform)

  const loadFeed = async (viewer: SeedUserKey = READER) => {
    const { circlePostVoList } = await callAs(viewer)('getNewestPostsList', ALL_ROWS)
    return circlePostVoList
  }
  /** The row of the new post in the feed. The feed also contains hidden and deleted posts, which the app leaves out. */
  const loadPostRow = async (viewer?: SeedUserKey) => (await loadFeed(viewer)).find((post) => post.postId === postId)
  const loadPostPage = () => callAs(READER)('postDetails', { postId, ...ALL_ROWS })

  /** The reader comments on the new post, and the author replies. */
  async function addDiscussion() {
    await callAs(READER)('postComment', { postId, content: '真好' })
    const [{ commentId }] = (await loadPostPage()).circleCommentList!
    await callAs(AUTHOR)('replyComment', { postId, commentId, type: REPLY_TYPE.TO_COMMENT, content: '谢谢' })
    const [{ replyId }] = (await callAs(READER)('commentDetail', { postId, commentId, ...ALL_ROWS })).list!
    return { commentId, replyId }
  }

  return { db, postId, getUserId, callAs, loadFeed, loadPostRow, loadPostPage, addDiscussion }
}
