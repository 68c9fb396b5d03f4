/** What the mock server does with posts and comments. */

import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { CIRCLE_ERROR, POST_STATUS, REPLY_TYPE } from '@/apis/records/circle'
import { SWITCH } from '@/services/posts/post'
import type { SeedUserKey } from '../../server/core/users'
import { getModeration } from '../../server/database/circle/conduct'
import { FORUM } from '../../server/database/circle/forums'
import { WELCOME_POST_ID } from './seedPosts'
import { ALL_ROWS, AUTHOR, createServerWithPost, expectRejection, MODERATOR, READER, REJECTED } from './serverFixture'

describe('posts', () => {
  test('a user can like a post once, and take the like back once', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    const like = () => callAs(READER)('postLike', { postId, isPraise: SWITCH.ON })
    const takeLikeBack = () => callAs(READER)('postLike', { postId, isPraise: SWITCH.OFF })
    await like()
    await expectRejection(like(), CIRCLE_ERROR.ALREADY_LIKED)
    expect(await loadPostRow(READER)).toMatchObject({ praiseCount: 1, isPraise: 1 })
    expect(await loadPostRow(AUTHOR)).toMatchObject({ praiseCount: 1, isPraise: 0 })
    await takeLikeBack()
    await expectRejection(takeLikeBack(), CIRCLE_ERROR.NOT_LIKED)
  })

  test('a post that is pinned in the circle replaces the earlier pinned post, but not the pinned post of a forum', async () => {
    const { postId, callAs, loadFeed } = createServerWithPost()
    const moderator = callAs(MODERATOR)
    const WHOLE_CIRCLE = { forumId: '' }
    expect((await loadFeed())[0].postId).toBe(WELCOME_POST_ID)
    expect(await moderator('whetherExistTop', WHOLE_CIRCLE)).toBe(true)

    await moderator('operationTop', { ...WHOLE_CIRCLE, postId, type: SWITCH.ON })
    const pinnedPosts = (await loadFeed()).filter(({ postStatus }) => postStatus === POST_STATUS.PINNED_IN_CIRCLE)
    expect(pinnedPosts.map((post) => post.postId)).toEqual([postId])
    const { circlePostVoList } = await callAs(READER)('getForumPostsList', { forumId: FORUM.SLEEP, ...ALL_ROWS })
    expect(circlePostVoList[0].postStatus).toBe(POST_STATUS.PINNED_IN_FORUM)
  })

  test('only moderators can hide a post, which then cannot be liked', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    await expectRejection(callAs(READER)('operationPost', { postId }), REJECTED)
    await callAs(MODERATOR)('operationPost', { postId })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
    await expectRejection(callAs(READER)('postLike', { postId, isPraise: SWITCH.ON }), CIRCLE_ERROR.POST_GONE)
  })

  test('only the author can delete a post', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    expect(await callAs(READER)('deleteCirclePost', { postId })).toEqual({ permission: false })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.NORMAL })
    expect(await callAs(AUTHOR)('deleteCirclePost', { postId })).toEqual({ permission: true })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
  })

  test('a post that never existed is not found', async () => {
    const { callAs } = createServerWithPost()
    const UNKNOWN_POST_ID = 5
    await expectRejection(callAs(READER)('postDetails', { postId: UNKNOWN_POST_ID }), CIRCLE_ERROR.NOT_FOUND)
  })

  test('a text with forbidden words becomes a draft, until the corrected text is published', async () => {
    const { callAs } = createServerWithPost()
    const publish = (content: string) =>
      callAs(AUTHOR)('saveLearningCircle', { state: true, forumId: FORUM.DAILY_LIFE, content })
    const loadDraft = (user: SeedUserKey) => callAs(user)('getLearningCircleDraft')

    await expectRejection(publish('想要的加微信'), RESPONSE_CODE.SENSITIVE_WORDS)
    expect(await loadDraft(AUTHOR)).toMatchObject({ sensitiveWord: ['加微信'] })
    expect(await loadDraft(READER)).toBeNull()
    await publish('想要的留言')
    expect(await loadDraft(AUTHOR)).toBeNull()
  })

  test('muted users and users on the blacklist cannot write posts, comments or replies', async () => {
    const { db, postId, getUserId, callAs, addDiscussion } = createServerWithPost()
    const { commentId } = await addDiscussion()
    getModeration(db).blacklist.set(getUserId(READER), 'the reason')
    const content = '你好'
    for (const user of ['muted', READER] as const) {
      const callApi = callAs(user)
      const newPost = { state: true, forumId: FORUM.DAILY_LIFE, content }
      await expectRejection(callApi('saveLearningCircle', newPost), REJECTED)
      await expectRejection(callApi('postComment', { postId, content }), REJECTED)
      const newReply = { postId, commentId, type: REPLY_TYPE.TO_COMMENT, content }
      await expectRejection(callApi('replyComment', newReply), REJECTED)
    }
  })
})

describe('comments', () => {
  /** The `type` of a request to remove a comment: the user's own one, or any comment as a moderator. */
  const REMOVE_OWN = 0
  const REMOVE_AS_MODERATOR = 1

  test('a comment is counted together with its replies, and removed together with them', async () => {
    const { postId, callAs, loadPostRow, addDiscussion } = createServerWithPost()
    const { commentId, replyId } = await addDiscussion()
    expect(await loadPostRow()).toMatchObject({ replyCount: 2, commentCount: 1 })

    await callAs(MODERATOR)('deleteCircleReply', { commentId, type: REMOVE_AS_MODERATOR })
    expect(await loadPostRow()).toMatchObject({ replyCount: 0 })
    const likeComment = callAs(READER)('commentLike', { postId, commentId, state: true })
    await expectRejection(likeComment, CIRCLE_ERROR.COMMENT_GONE)
    const deleteReply = callAs(AUTHOR)('deleteSecondComment', { postId, replyId, type: REMOVE_OWN })
    await expectRejection(deleteReply, CIRCLE_ERROR.REPLY_GONE)
  })

  test('users who are not moderators cannot remove the comments of others', async () => {
    const { callAs, loadPostRow, addDiscussion } = createServerWithPost()
    const { commentId } = await addDiscussion()
    for (const type of [REMOVE_OWN, REMOVE_AS_MODERATOR]) {
      await expectRejection(callAs(AUTHOR)('deleteCircleReply', { commentId, type }), REJECTED)
    }
    expect(await loadPostRow()).toMatchObject({ commentCount: 1 })
  })

  test('comments and posts that consist only of emoji, which the server drops, are rejected', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    const content = '👍🏽 🇨🇳'
    await expectRejection(callAs(READER)('postComment', { postId, content }), REJECTED)
    const newPost = { state: true, forumId: FORUM.DAILY_LIFE, content }
    await expectRejection(callAs(READER)('saveLearningCircle', newPost), REJECTED)
    expect(await loadPostRow()).toMatchObject({ commentCount: 0 })
  })
})
