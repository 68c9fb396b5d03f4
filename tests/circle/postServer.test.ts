/** What the mock server does with posts and comments. */

import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { CIRCLE_ERROR, OPERATION, POST_STATUS } from '@/apis/records/circle'
import { REPLY_TYPE } from '@/apis/records/circleComments'
import { Database } from '../../server/core/database'
import type { SeedUserKey } from '../../server/core/users'
import { getModeration } from '../../server/database/circle/conduct'
import { FORUM } from '../../server/database/circle/forums'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { WELCOME_POST_ID } from './seedPosts'
import { FIRST_50_ROWS, AUTHOR, createServerWithPost, expectRejection, MODERATOR, READER } from './serverFixture'

/** The `state` with which a post is published. Without it, the text is only saved as a draft. */
const PUBLISH = { state: true }

// Each test builds its own server with one fresh post, so likes, pins and drafts of one test
// cannot affect the next.
describe('posts', () => {
  test('a user can like a post once, and take the like back once', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    // These are functions rather than promises, because each call has to send a new request: the
    // second like must meet the state that the first one left behind.
    const like = () => callAs(READER, 'postLike', { postId, isPraise: OPERATION.DO })
    const takeLikeBack = () => callAs(READER, 'postLike', { postId, isPraise: OPERATION.UNDO })
    await like()
    await expectRejection(like(), CIRCLE_ERROR.ALREADY_LIKED)
    // The row depends on who loads it. `praiseCount` is the same for both users, while `isPraise`
    // tells whether this user has liked the post. The count is still 1, so the rejected second
    // like has not been added.
    expect(await loadPostRow(READER)).toMatchObject({ praiseCount: 1, isPraise: 1 })
    expect(await loadPostRow(AUTHOR)).toMatchObject({ praiseCount: 1, isPraise: 0 })
    await takeLikeBack()
    // This has to follow the successful `takeLikeBack()`, since the rejection is about a like that
    // is no longer there.
    await expectRejection(takeLikeBack(), CIRCLE_ERROR.NOT_LIKED)
  })

  test('a post that is pinned in the circle replaces the earlier pinned post, but not the pinned post of a forum', async () => {
    const { postId, callAs, loadFeed } = createServerWithPost()
    const WHOLE_CIRCLE = { forumId: '' }
    // The seed data must already have a pinned post at the top. Otherwise the pin below would have
    // nothing to replace, and the test would prove nothing.
    expect((await loadFeed())[0].postId).toBe(WELCOME_POST_ID)
    expect(await callAs(MODERATOR, 'whetherExistTop', WHOLE_CIRCLE)).toBe(true)

    await callAs(MODERATOR, 'operationTop', { ...WHOLE_CIRCLE, postId, type: OPERATION.DO })
    // Comparing the whole filtered list, rather than looking for the new post in it, also shows
    // that the welcome post has lost its status.
    const pinnedPosts = (await loadFeed()).filter(({ postStatus }) => postStatus === POST_STATUS.PINNED_IN_CIRCLE)
    expect(pinnedPosts.map((post) => post.postId)).toEqual([postId])
    // The pin in a forum has a status of its own, so the forum's first post must still carry it
    // after the change in the circle.
    const { circlePostVoList } = await callAs(READER, 'getForumPostsList', { forumId: FORUM.SLEEP, ...FIRST_50_ROWS })
    expect(circlePostVoList[0].postStatus).toBe(POST_STATUS.PINNED_IN_FORUM)
  })

  test('only moderators can hide a post, which then cannot be liked', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    await expectRejection(callAs(READER, 'operationPost', { postId }))
    await callAs(MODERATOR, 'operationPost', { postId })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
    // Hiding is checked from the side of an ordinary reader as well: a like now fails with the
    // same kind of error code as for a post that is gone.
    await expectRejection(callAs(READER, 'postLike', { postId, isPraise: OPERATION.DO }), CIRCLE_ERROR.POST_GONE)
  })

  test('only the author can delete a post', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    // Here a refusal is a normal answer with `permission: false`, not a rejected request. Callers
    // therefore have to look at the answer, and the test has to check that the post is still
    // there.
    expect(await callAs(READER, 'deleteCirclePost', { postId })).toEqual({ permission: false })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.NORMAL })
    expect(await callAs(AUTHOR, 'deleteCirclePost', { postId })).toEqual({ permission: true })
    // Deleting keeps the record and gives it the same status as hiding by a moderator, which is
    // why the row can still be loaded.
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
  })

  test('a post that never existed is not found', async () => {
    const { callAs } = createServerWithPost()
    // The test relies on no post of the seed data or of the fixture having this id. It expects
    // `NOT_FOUND`, whereas a hidden post gives `POST_GONE`.
    const UNKNOWN_POST_ID = 5
    await expectRejection(callAs(READER, 'postDetails', { postId: UNKNOWN_POST_ID }), CIRCLE_ERROR.NOT_FOUND)
  })

  test('a link to homework of the class programme works before anybody has opened the programme', async () => {
    // The seed data is the same in every database.
    const [{ post }] = getStudyRecords(new Database()).submittedHomework
    // The post id above comes from a separate database. This server has to find the post under the
    // same id, although the test has not asked for the study records of the server's own database.
    const { callAs } = createServerWithPost()
    expect(await callAs(READER, 'postDetails', { postId: post.postId })).toMatchObject({ postContent: post.content })
  })

  test('a text with forbidden words becomes a draft, until the corrected text is published', async () => {
    const { callAs } = createServerWithPost()
    const publish = (content: string) =>
      callAs(AUTHOR, 'saveLearningCircle', { ...PUBLISH, forumId: FORUM.DAILY_LIFE, content })
    // Drafts belong to one user. The reader gets `null` even while the author has a draft.
    const loadDraft = (user: SeedUserKey) => callAs(user, 'getLearningCircleDraft')

    // The request fails, yet it has an effect: the text is kept as a draft, together with the
    // words that were found in it, here `加微信`.
    await expectRejection(publish('想要的加微信'), RESPONSE_CODE.SENSITIVE_WORDS)
    expect(await loadDraft(AUTHOR)).toMatchObject({ sensitiveWord: ['加微信'] })
    expect(await loadDraft(READER)).toBeNull()
    // A successful publication also removes the draft, so the author is not offered the old text
    // again.
    await publish('想要的留言')
    expect(await loadDraft(AUTHOR)).toBeNull()
  })

  test('muted users and users on the blacklist cannot write posts, comments or replies', async () => {
    const { db, postId, getUserId, callAs, addCommentAndReply } = createServerWithPost()
    // This has to come before the blacklist entry. The comment is by `READER`, who could no longer
    // write it afterwards.
    const { commentId } = await addCommentAndReply()
    // The entry goes straight into the moderation data of the server's database. Its key is the
    // user's id, not the key of the seed user.
    getModeration(db).blacklist.set(getUserId(READER), 'the reason')
    const content = '你好'
    for (const user of ['muted', READER] as const) {
      const newPost = { ...PUBLISH, forumId: FORUM.DAILY_LIFE, content }
      await expectRejection(callAs(user, 'saveLearningCircle', newPost))
      await expectRejection(callAs(user, 'postComment', { postId, content }))
      // The reply refers to an existing comment, so that a missing target cannot be the cause of
      // the rejection.
      const newReply = { postId, commentId, type: REPLY_TYPE.TO_COMMENT, content }
      await expectRejection(callAs(user, 'replyComment', newReply))
    }
  })
})

describe('comments', () => {
  /** The `type` of a request to remove a comment. */
  const REMOVAL = { OWN_COMMENT: 0, BY_MODERATOR: 1 }

  test('a comment is counted together with its replies, and removed together with them', async () => {
    const { postId, callAs, loadPostRow, addCommentAndReply } = createServerWithPost()
    const { commentId, replyId } = await addCommentAndReply()
    const replyCount = 2 // In spite of its name, this is the number of comments and replies.
    expect(await loadPostRow()).toMatchObject({ replyCount, commentCount: 1 })

    await callAs(MODERATOR, 'deleteCircleReply', { commentId, type: REMOVAL.BY_MODERATOR })
    // Removing the one comment takes the count from 2 to 0, because its reply goes with it.
    expect(await loadPostRow()).toMatchObject({ replyCount: 0 })
    const likeRequest = callAs(READER, 'commentLike', { postId, commentId, state: true })
    await expectRejection(likeRequest, CIRCLE_ERROR.COMMENT_GONE)
    // The reply has not been removed by a request of its own. That it is reported as gone shows
    // that removing the comment has reached it.
    const removalRequest = callAs(AUTHOR, 'deleteSecondComment', { postId, replyId, type: REMOVAL.OWN_COMMENT })
    await expectRejection(removalRequest, CIRCLE_ERROR.REPLY_GONE)
  })

  test('users who are not moderators cannot remove the comments of others', async () => {
    const { callAs, loadPostRow, addCommentAndReply } = createServerWithPost()
    const { commentId } = await addCommentAndReply() // The comment is by `READER`.
    // Both types are tried, because a user who is not a moderator could also send the type that is
    // meant for moderators.
    for (const type of Object.values(REMOVAL)) {
      await expectRejection(callAs(AUTHOR, 'deleteCircleReply', { commentId, type }))
    }
    expect(await loadPostRow()).toMatchObject({ commentCount: 1 })
  })

  test('comments and posts that consist only of emoji, which the server drops, are rejected', async () => {
    const { postId, callAs, loadPostRow } = createServerWithPost()
    // A skin tone and a flag consist of several code points each, so dropping just a part of them
    // would leave something behind. The space between the emoji must not count as content either.
    const content = '👍🏽 🇨🇳'
    await expectRejection(callAs(READER, 'postComment', { postId, content }))
    const newPost = { ...PUBLISH, forumId: FORUM.DAILY_LIFE, content }
    await expectRejection(callAs(READER, 'saveLearningCircle', newPost))
    expect(await loadPostRow()).toMatchObject({ commentCount: 0 })
  })
})
