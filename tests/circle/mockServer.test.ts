/*
 * Calls the mock server's API as different seed users, and checks the answers, the codes of
 * rejections and the effects that a later read shows. All state lives in `db`, which is replaced
 * before each test, so tests don't see each other's changes. Small helpers bind a user to that
 * database, and `addDiscussion` builds the comment and the reply from which several tests start.
 * Some steps change the database directly instead, such as the blacklist, coins, payments and
 * medals. The order of calls within a test matters, because loading messages also marks them as
 * read.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { CIRCLE_ERROR, POST_STATUS } from '@/apis/records/circle'
import { MESSAGE_EVENT, MESSAGE_FILTER, MESSAGE_SOURCE } from '@/apis/records/circleMessages'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getModeration } from '../../server/database/circle/conduct'
import { FORUM } from '../../server/database/circle/forums'
import { addMedalProgress, awardCertificate } from '../../server/database/circle/honors'
import { countUnreadMessages } from '../../server/database/circle/messages'
import { publishPost } from '../../server/database/circle/posts'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'
import { WELCOME_POST_ID } from './seedPosts'

/** What the mock server does with posts, comments, tips and follows. Each test has a new post by the user `learner`. */

const AUTHOR = 'learner'
/**
 * Writes the comment in `addDiscussion` and sends the tips, so this user must not be the author of
 * the post.
 */
const READER = 'customer'
const MODERATOR = 'teacher'

/** The code of rejections without a special meaning. */
const REJECTED = 1

/**
 * Large enough to get a whole list in one page. A list with more than 200 rows would be cut off,
 * and searches in it could miss their row.
 */
const ALL_ROWS = { currentPage: 1, pageSize: 200 }

let db: Database
let postId: number
// The database has to be assigned first, because `getUserId` and `publishPost` both read from it.
beforeEach(() => {
  db = new Database()
  const post = { userId: getUserId(AUTHOR), forumId: FORUM.DAILY_LIFE, content: '今天很顺利' }
  postId = publishPost(db, post).postId
})

/**
 * Binds the client to the current `db`, so it has to be called inside a test and its result not
 * kept for the next one. The platform 'I' matters for tips, which are then paid with coins at
 * once.
 */
const callAs = (user: SeedUserKey, platform?: 'I') => createApiClient(user, db, platform)
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId

/**
 * Rows depend on the viewer: `isPraise` tells whether this viewer likes the post, while
 * `praiseCount` is the same for everyone.
 */
const loadFeed = async (viewer: SeedUserKey = READER) =>
  (await callAs(viewer)('getNewestPostsList', ALL_ROWS)).circlePostVoList
/** The post as a row of the feed. */
const loadPostRow = async (viewer?: SeedUserKey) => (await loadFeed(viewer)).find((post) => post.postId === postId)
const loadPostPage = () => callAs(READER)('postDetails', { postId, ...ALL_ROWS })

/** The reader comments on the post, and the author replies. */
async function addDiscussion() {
  await callAs(READER)('postComment', { postId, content: '真好' })
  // The ids are read back from the pages. The post is new in each test, so its only comment is the
  // first row, and the same holds for the reply below.
  const [{ commentId }] = (await loadPostPage()).circleCommentList!
  await callAs(AUTHOR)('replyComment', { postId, commentId, type: 1, content: '谢谢' })
  const [{ replyId }] = (await callAs(READER)('commentDetail', { postId, commentId, ...ALL_ROWS })).list!
  return { commentId, replyId }
}

/**
 * Compares only the code, not the text of the message. Callers have to await the result, or a
 * failed expectation would come too late for the test.
 */
const expectRejection = (call: Promise<unknown>, code: number) => expect(call).rejects.toMatchObject({ code })

describe('posts', () => {
  test('a user can like a post once, and take the like back once', async () => {
    const LIKE = 1
    const TAKE_LIKE_BACK = 2
    // The promise is returned without being awaited, so the same helper serves for calls that
    // succeed and calls that are rejected.
    const setLike = (isPraise: 1 | 2) => callAs(READER)('postLike', { postId, isPraise })
    await setLike(LIKE)
    await expectRejection(setLike(LIKE), CIRCLE_ERROR.ALREADY_LIKED)
    expect(await loadPostRow(READER)).toMatchObject({ praiseCount: 1, isPraise: 1 })
    // The author sees the reader's like in the count, but not as a like of their own.
    expect(await loadPostRow(AUTHOR)).toMatchObject({ praiseCount: 1, isPraise: 0 })
    await setLike(TAKE_LIKE_BACK)
    await expectRejection(setLike(TAKE_LIKE_BACK), CIRCLE_ERROR.NOT_LIKED)
  })

  test('a post that is pinned in the circle replaces the earlier pinned post, but not the pinned post of a forum', async () => {
    const moderator = callAs(MODERATOR)
    // The seed data already has a post pinned in the circle. Without it, the test could not show
    // that a pinned post is replaced.
    expect((await loadFeed())[0].postId).toBe(WELCOME_POST_ID)
    expect(await moderator('whetherExistTop', { forumId: '' })).toBe(true)

    await moderator('operationTop', { postId, forumId: '', type: 1 })
    // Filtering the whole feed, rather than looking at its first row, shows that the welcome post
    // has lost its pinned status.
    const pinnedPosts = (await loadFeed()).filter(({ postStatus }) => postStatus === POST_STATUS.PINNED_IN_CIRCLE)
    expect(pinnedPosts.map((post) => post.postId)).toEqual([postId])
    const { circlePostVoList } = await callAs(READER)('getForumPostsList', { forumId: FORUM.SLEEP, ...ALL_ROWS })
    expect(circlePostVoList[0].postStatus).toBe(POST_STATUS.PINNED_IN_FORUM)
  })

  test('only moderators can shield a post, which then can not be liked', async () => {
    await expectRejection(callAs(READER)('operationPost', { postId }), REJECTED)
    await callAs(MODERATOR)('operationPost', { postId })
    // A shielded post stays in the feed as a row with another status, so the test looks for HIDDEN
    // and not for a missing row.
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
    await expectRejection(callAs(READER)('postLike', { postId, isPraise: 1 }), CIRCLE_ERROR.POST_GONE)
  })

  test('only the author can delete a post', async () => {
    // For a stranger this call resolves with `permission: false` instead of being rejected, so the
    // row is read again to show that the post is unchanged.
    expect(await callAs(READER)('deleteCirclePost', { postId })).toEqual({ permission: false })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.NORMAL })
    expect(await callAs(AUTHOR)('deleteCirclePost', { postId })).toEqual({ permission: true })
    expect(await loadPostRow()).toMatchObject({ postStatus: POST_STATUS.HIDDEN })
  })

  test('a text with forbidden words becomes a draft, until the corrected text is published', async () => {
    const FORBIDDEN_WORDS_ERROR = 370042
    const publish = (content: string) =>
      callAs(AUTHOR)('saveLearningCircle', { state: true, forumId: FORUM.DAILY_LIFE, content })
    const loadDraft = (user: SeedUserKey) => callAs(user)('getLearningCircleDraft')

    await expectRejection(publish('想要的加微信'), FORBIDDEN_WORDS_ERROR)
    // The rejected text is kept as a draft, together with the words that were found in it. Only
    // its author gets it.
    expect(await loadDraft(AUTHOR)).toMatchObject({ sensitiveWord: ['加微信'] })
    expect(await loadDraft(READER)).toBeNull()
    await publish('想要的留言')
    expect(await loadDraft(AUTHOR)).toBeNull()
  })

  test('muted and blacklisted users can not write posts, comments or replies', async () => {
    const { commentId } = await addDiscussion()
    // Has to come after `addDiscussion`, in which the reader still needs to be able to comment.
    getModeration(db).blacklist.set(getUserId(READER), '')
    // One object with the fields of all three calls below, so that a rejection doesn't come from a
    // field that is missing.
    const fields = { state: true, forumId: FORUM.DAILY_LIFE, postId, commentId, type: 1, content: '你好' }
    for (const user of ['muted', READER] as const) {
      await expectRejection(callAs(user)('saveLearningCircle', fields), REJECTED)
      await expectRejection(callAs(user)('postComment', fields), REJECTED)
      await expectRejection(callAs(user)('replyComment', fields), REJECTED)
    }
  })
})

describe('comments', () => {
  test('a comment is counted together with its replies, and is deleted together with them', async () => {
    const { commentId, replyId } = await addDiscussion()
    // `replyCount` covers comments and replies, here 1 + 1 = 2, while `commentCount` covers only
    // the comment.
    expect(await loadPostRow()).toMatchObject({ replyCount: 2, commentCount: 1 })

    await callAs(MODERATOR)('deleteCircleReply', { commentId, type: 1 })
    expect(await loadPostRow()).toMatchObject({ replyCount: 0 })
    const likeComment = callAs(READER)('commentLike', { postId, commentId, state: true })
    await expectRejection(likeComment, CIRCLE_ERROR.COMMENT_GONE)
    const deleteReply = callAs(AUTHOR)('deleteSecondComment', { postId, replyId, type: 0 })
    // Only the comment was removed, yet its reply is gone too, even for the user who wrote it.
    await expectRejection(deleteReply, CIRCLE_ERROR.REPLY_GONE)
  })

  test('users can neither delete nor shield the comments of others', async () => {
    const { commentId } = await addDiscussion()
    // The caller wrote the post but not the comment, so owning a post gives no rights over what
    // others write below it. Both values of `type` are tried.
    const removeComment = (type: 0 | 1) => callAs(AUTHOR)('deleteCircleReply', { commentId, type })
    await expectRejection(removeComment(0), REJECTED)
    await expectRejection(removeComment(1), REJECTED)
    expect(await loadPostRow()).toMatchObject({ commentCount: 1 })
  })

  test('a post that never existed is gone for good', async () => {
    const UNKNOWN_POST_ID = 5
    // The code differs from POST_GONE, which a shielded post gives when somebody likes it.
    await expectRejection(callAs(READER)('postDetails', { postId: UNKNOWN_POST_ID }), CIRCLE_ERROR.NOT_FOUND)
  })
})

describe('messages', () => {
  test('the authors learn what others have done, but not what they have done themselves', async () => {
    // Without a `type` the messages are not filtered. Messages from the seed data are dropped by
    // the id of the post. `sort()` compares the codes as text, and the expected lists have to
    // follow that order.
    const loadEvents = async (user: SeedUserKey, type?: number) => {
      const messages = await callAs(user)('messageList', { ...ALL_ROWS, type })
      const aboutPost = messages.filter((message) => message.postId === postId)
      return aboutPost.map(({ contentType }) => contentType).sort()
    }
    const countUnread = () => countUnreadMessages(db, getUserId(AUTHOR))
    // The author may have unread messages from the seed data, so the test compares with this
    // number and not with 0.
    const unreadBefore = countUnread()

    const { commentId, replyId } = await addDiscussion()
    // Both users like everything, including their own post, comment or reply. Those likes of their
    // own must not lead to messages.
    for (const user of [READER, AUTHOR] as const) {
      await callAs(user)('postLike', { postId, isPraise: 1 })
      await callAs(user)('commentLike', { postId, commentId, state: true })
      await callAs(user)('commentLike', { postId, commentId, replyId, state: true })
    }
    await callAs(MODERATOR)('postChoicenessOperate', { postId, type: 1 })

    const { POST_LIKED, POST_COMMENTED, COMMENT_LIKED, REPLY_LIKED, COMMENT_REPLIED, POST_FEATURED } = MESSAGE_EVENT
    const eventsOfAuthor = [POST_LIKED, POST_COMMENTED, REPLY_LIKED, POST_FEATURED]
    // Has to be checked before the first `loadEvents(AUTHOR)`, which marks the messages as read.
    expect(countUnread()).toBe(unreadBefore + eventsOfAuthor.length)
    expect(await loadEvents(AUTHOR)).toEqual(eventsOfAuthor)
    expect(await loadEvents(READER)).toEqual([COMMENT_LIKED, COMMENT_REPLIED])

    expect(await loadEvents(AUTHOR, MESSAGE_FILTER.RECEIVED_COMMENTS)).toEqual([POST_COMMENTED])
    // The author's own reply appears only under this filter. The unfiltered list above doesn't
    // contain it.
    expect(await loadEvents(AUTHOR, MESSAGE_FILTER.SENT_COMMENTS)).toEqual([COMMENT_REPLIED])
    expect(await loadEvents(AUTHOR, MESSAGE_FILTER.LIKES)).toEqual([POST_LIKED, REPLY_LIKED])
    expect(await loadEvents(AUTHOR, MESSAGE_FILTER.FEATURED_POSTS)).toEqual([POST_FEATURED])
    // Loading the list has also marked the messages from the seed data as read, so the result is 0
    // and not `unreadBefore`.
    expect(countUnread()).toBe(0)
  })

  test('the main user has all kinds of messages', async () => {
    const messages = await callAs('main')('messageList', ALL_ROWS)
    const events = new Set(messages.map(({ contentType }) => contentType))
    // The set removes duplicates. The sorted codes are compared with the values in the order of
    // their declaration, so a new event has to be declared in its sorted place and needs a message
    // in the seed data.
    expect([...events].sort()).toEqual(Object.values(MESSAGE_EVENT))
  })

  test('a message about a comment on a short video leads to the video', async () => {
    const VIDEO_ID = 7001
    const messages = await callAs('main')('messageList', ALL_ROWS)
    const message = messages.find(({ contentType }) => contentType === MESSAGE_EVENT.VIDEO_COMMENT_REPLIED)!
    // The message carries the same id as `postId` and `commentId`, and the id of the video in
    // `fromId`.
    expect(message).toMatchObject({ type: MESSAGE_SOURCE.VIDEO, fromId: VIDEO_ID, commentId: message.postId })
  })
})

describe('tips', () => {
  const TIP = { resourceType: 1, reward: 6.6 }
  // `fields` come last and so can replace the amount or the post. Without a platform, the order
  // stays unpaid until `payOrder` is called.
  const createTip = (platform?: 'I', fields = {}) =>
    callAs(READER, platform)('createGratitudeOrder', { ...TIP, resourceId: postId, ...fields })

  test('a tip counts as soon as it is paid', async () => {
    await createTip()
    expect(await loadPostPage()).toMatchObject({ alreadyGratitude: false, gratitudeVOList: [] })
    // The order that was just created is the last one in the list.
    payOrder(db, getOrders(db).at(-1)!)
    expect(await loadPostPage()).toMatchObject({ alreadyGratitude: true })
    const receivedTips = await callAs(AUTHOR)('getCountGratitude', { gratitudeType: 2, ...ALL_ROWS })
    expect(receivedTips).toMatchObject([{ postId, resourceType: 1, gratitudeNum: 1 }])
  })

  test('a tip needs an offered amount, and a post that can still get tips', async () => {
    await expectRejection(createTip('I', { reward: 0.01 }), REJECTED)
    // The amount is the valid one here, so the rejection comes from the post.
    await expectRejection(createTip('I', { resourceId: WELCOME_POST_ID }), REJECTED)
  })

  test('a user can tip with the last coins, but not without coins', async () => {
    const TOO_FEW_COINS = 2
    // This is the object that the server itself changes, so the coins can be set here and read
    // again after the tip.
    const reader = getSeedUser(db, READER)
    reader.coins = 660 // The server counts hundredths of coins, so this is enough for one tip of 6.6.
    await createTip('I')
    expect(reader.coins).toBe(0)
    await expectRejection(createTip('I'), TOO_FEW_COINS)
    // The rejected second attempt has added no tip.
    expect((await loadPostPage()).gratitudeVOList).toHaveLength(1)
  })
})

describe('users', () => {
  test('the second page of followed users stays complete after the last user of the first page was unfollowed', async () => {
    const callApi = callAs('main')
    // `lastId` is the `id` of the last row that was loaded, not a `userId`. Without it, the first
    // page is loaded.
    const loadPage = async (lastId?: number) => (await callApi('focusList', { lastId, pageSize: 20 })).focusList!
    const lastRow = (await loadPage()).at(-1)!
    expect(lastRow.focusState, 'they follow each other').toBe(2)
    const secondPage = await loadPage(lastRow.id)
    expect(secondPage).toHaveLength(3)

    const response = await callApi('focusAndCancelUser', { attentionUserId: lastRow.userId, type: 2 })
    expect(response.type, 'only the other user follows').toBe(3)
    // The response brings an `id` for the unfollowed row. Used as the new `lastId`, it has to lead
    // to the same three users, with none skipped or repeated.
    expect(await loadPage(response.id)).toEqual(secondPage)
  })

  test('a like, a follower, a medal and a certificate each add 1 to the numbers in the profile', async () => {
    const searchUserId = getUserId(AUTHOR)
    // Likes are read from both the profile and the ranking, which have to agree on the change. The
    // author needs a row in the ranking even before the new like, or reading `quantity` would
    // throw. `Number` makes sure that adding 1 is arithmetic: the text '5' + 1 would give '51'.
    async function loadNumbers() {
      const profile = await callAs(READER)('learningCircleUserInfo', { searchUserId })
      const { likeList } = await callAs(READER)('newLearningCircleRankList', { type: 1, listType: 1 })
      const rankRow = likeList!.find(({ userId }) => userId === searchUserId)!
      return {
        likes: profile.postPraiseNum!,
        followers: profile.attentionMyNum!,
        certificates: profile.honorNum!,
        medals: profile.medalImgNum!,
        likesInRanking: Number(rankRow.quantity),
      }
    }
    // The seed data may already give the author some of these, so the test checks differences and
    // not totals.
    const before = await loadNumbers()
    await callAs(READER)('postLike', { postId, isPraise: 1 })
    await callAs(READER)('focusAndCancelUser', { attentionUserId: searchUserId, type: 1 })
    // A single step of progress is enough here to earn one more medal.
    addMedalProgress(db, searchUserId, 'homework')
    awardCertificate(db, searchUserId, { title: '结业证书', activityName: '第1期' })
    // A user can't get the same certificate twice.
    awardCertificate(db, searchUserId, { title: '结业证书', activityName: '第1期' })

    expect(await loadNumbers()).toEqual({
      likes: before.likes + 1,
      followers: before.followers + 1,
      certificates: before.certificates + 1,
      medals: before.medals + 1,
      likesInRanking: before.likesInRanking + 1,
    })
  })
})
