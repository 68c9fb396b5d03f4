import { beforeEach, describe, expect, test } from 'vitest'
import { conduct } from '../../server/database/circle/conduct'
import { addMedalProgress, awardCertificate } from '../../server/database/circle/honors'
import { countUnreadMessages } from '../../server/database/circle/messages'
import { publishPost } from '../../server/database/circle/posts'
import { users, type SeedUserKey } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { orders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

const [WRITER, READER, MODERATOR, MUTED] = [3, 4, 7, 14]
const WELCOME = 80_001
const ALL = { currentPage: 1, pageSize: 200 }

let db: Database
let postId: number
const as = (who: SeedUserKey, platform?: 'I') => createApiClient(who, db, platform)
const member = (who: number) => users(db).all[who]
const codeOf = (call: Promise<unknown>) =>
  call.then(
    () => 0,
    ({ code }: { code: number }) => code,
  )
const feed = async (who = READER) => (await as(who)('getNewestPostsList', ALL)).circlePostVoList
const row = async (who = READER) => (await feed(who)).find((post) => post.postId === postId)
const details = (who = READER) => as(who)('postDetails', { postId, ...ALL })

async function discuss() {
  await as(READER)('postComment', { postId, content: '真好' })
  const [{ commentId }] = (await details()).circleCommentList!
  await as(WRITER)('replyComment', { postId, commentId, type: 1, content: '谢谢' })
  const [{ replyId }] = (await as(READER)('commentDetail', { postId, commentId, ...ALL })).list!
  return { commentId, replyId }
}

beforeEach(() => {
  db = new Database()
  postId = publishPost(db, { userId: member(WRITER).userId, forumId: 1, content: '今天很顺利' }).postId
})

describe('posts', () => {
  test('a user can like a post once, and take the like back once', async () => {
    const like = (isPraise: number) => codeOf(as(READER)('postLike', { postId, isPraise }))
    expect([await like(1), await like(1)]).toEqual([0, 30006])
    expect([await row(), await row(WRITER)]).toMatchObject([{ praiseCount: 1, isPraise: 1 }, { isPraise: 0 }])
    expect([await like(2), await like(2)]).toEqual([0, 30007])
  })

  test('the circle has one pinned post, and so has each forum', async () => {
    expect([(await feed())[0].postId, await as(MODERATOR)('whetherExistTop', { forumId: '' })]).toEqual([WELCOME, true])
    await as(MODERATOR)('operationTop', { postId, forumId: '', type: 1 })
    expect((await feed()).filter(({ postStatus }) => postStatus === 4)).toMatchObject([{ postId }])
    expect((await as(READER)('getForumPostsList', { forumId: 2, ...ALL })).circlePostVoList[0].postStatus).toBe(2)
  })

  test('only moderators can shield posts, and then nobody sees them', async () => {
    const shield = (who: number) => codeOf(as(who)('operationPost', { postId }))
    expect([await shield(READER), await shield(MODERATOR)]).toEqual([1, 0])
    expect(await row()).toMatchObject({ postStatus: 0 })
    expect(await codeOf(as(READER)('postLike', { postId, isPraise: 1 }))).toBe(30003)
  })

  test('only the author can delete a post', async () => {
    expect(await as(READER)('deleteCirclePost', { postId })).toEqual({ permission: false })
    expect(await row()).toMatchObject({ postStatus: 1 })
    expect(await as(WRITER)('deleteCirclePost', { postId })).toEqual({ permission: true })
    expect(await row()).toMatchObject({ postStatus: 0 })
  })

  test('a rejected text is stored with its forbidden words until a corrected one is published', async () => {
    const publish = (content: string) => codeOf(as(WRITER)('saveLearningCircle', { state: true, forumId: 1, content }))
    const draft = (who: number) => as(who)('getLearningCircleDraft')
    expect(await publish('想要的加微信')).toBe(370042)
    expect([await draft(WRITER), await draft(READER)]).toMatchObject([{ sensitiveWord: ['加微信'] }, null])
    expect([await publish('想要的留言'), await draft(WRITER)]).toEqual([0, null])
  })

  test('muted and banned users cannot write', async () => {
    const { commentId } = await discuss()
    conduct(db).blacklist.set(member(READER).userId, '')
    const fields = { state: true, forumId: 1, postId, commentId, type: 1, content: '你好' }
    for (const who of [MUTED, READER])
      for (const name of ['saveLearningCircle', 'postComment', 'replyComment'] as const)
        expect(await codeOf(as(who)(name, fields)), `${name} by ${who}`).toBe(1)
  })
})

describe('comments', () => {
  test('are counted with their replies, and are deleted with them', async () => {
    const { commentId, replyId } = await discuss()
    expect(await row()).toMatchObject({ replyCount: 2, commentCount: 1 })
    const remove = (who: number, type: number) => codeOf(as(who)('deleteCircleReply', { commentId, type }))
    expect([await remove(WRITER, 0), await remove(WRITER, 1), await remove(MODERATOR, 1)]).toEqual([1, 1, 0])
    expect(await row()).toMatchObject({ replyCount: 0 })
    expect([
      await codeOf(as(READER)('postDetails', { postId: 5 })),
      await codeOf(as(READER)('commentLike', { postId, commentId, state: true })),
      await codeOf(as(WRITER)('deleteSecondComment', { postId, replyId, type: 0 })),
    ]).toEqual([30002, 30004, 30005])
  })

  test('messages reach the user whom they concern, but nobody gets one about their own actions', async () => {
    const news = async (who: number, type?: number) =>
      (await as(who)('messageList', { ...ALL, type }))
        .filter((message) => message.postId === postId)
        .map(({ contentType }) => contentType)
        .sort()
    const unread = countUnreadMessages(db, member(WRITER).userId)
    const { commentId, replyId } = await discuss()
    for (const who of [READER, WRITER]) {
      await as(who)('postLike', { postId, isPraise: 1 })
      await as(who)('commentLike', { postId, commentId, state: true })
      await as(who)('commentLike', { postId, commentId, replyId, state: true })
    }
    await as(MODERATOR)('postChoicenessOperate', { postId, type: 1 })
    expect(countUnreadMessages(db, member(WRITER).userId)).toBe(unread + 4)
    expect([await news(WRITER), await news(READER)]).toEqual([
      [1, 2, 4, 6],
      [3, 5],
    ])
    expect(await Promise.all([1, 2, 3, 4].map((type) => news(WRITER, type)))).toEqual([[2], [5], [1, 4], [6]])
    expect(countUnreadMessages(db, member(WRITER).userId)).toBe(0)
  })

  test('the first user has all kinds of messages, and those about a video open it', async () => {
    const all = await as('main')('messageList', ALL)
    expect(new Set(all.map(({ contentType }) => contentType)).size).toBe(9)
    const reply = all.find(({ contentType }) => contentType === 9)!
    expect(reply).toMatchObject({ type: 1, fromId: 7001, commentId: reply.postId })
  })
})

describe('tips', () => {
  const tip = (platform?: 'I', more = {}) =>
    as(READER, platform)('createGratitudeOrder', { resourceType: 1, resourceId: postId, reward: 6.6, ...more })

  test('count as soon as they are paid', async () => {
    await tip()
    expect(await details()).toMatchObject({ alreadyGratitude: false, gratitudeVOList: [] })
    payOrder(db, orders(db).at(-1)!)
    expect(await details()).toMatchObject({ alreadyGratitude: true })
    expect(await as(WRITER)('getCountGratitude', { gratitudeType: 2, ...ALL })).toMatchObject([
      { postId, resourceType: 1, gratitudeNum: 1 },
    ])
  })

  test('can cost the last coin, and are rejected for a wrong amount, too many tips or a low balance', async () => {
    expect([await codeOf(tip('I', { reward: 0.01 })), await codeOf(tip('I', { resourceId: WELCOME }))]).toEqual([1, 1])
    member(READER).coins = 660
    expect([await codeOf(tip('I')), member(READER).coins, await codeOf(tip('I'))]).toEqual([0, 0, 2])
    expect((await details()).gratitudeVOList).toHaveLength(1)
  })
})

describe('members', () => {
  test('the next page of followed users is complete after the last one was unfollowed', async () => {
    const page = async (lastId?: number) => (await as('main')('focusList', { lastId, pageSize: 20 })).focusList!
    const last = (await page()).at(-1)!
    const second = await page(last.id)
    const ended = await as('main')('focusAndCancelUser', { attentionUserId: last.userId, type: 2 })
    expect([last.focusState, ended.type, second.length]).toEqual([2, 3, 3])
    expect(await page(ended.id)).toEqual(second)
  })

  test('the profile and the rankings change with what a user does', async () => {
    const searchUserId = member(WRITER).userId
    const figures = async () => {
      const profile = await as(READER)('learningCircleUserInfo', { searchUserId })
      const { likeList } = await as(READER)('newLearningCircleRankList', { type: 1, listType: 1 })
      const ranked = Number(likeList!.find(({ userId }) => userId === searchUserId)!.quantity)
      return [profile.postPraiseNum, profile.attentionMyNum, profile.honorNum, profile.medalImgNum, ranked]
    }
    const before = await figures()
    await as(READER)('postLike', { postId, isPraise: 1 })
    await as(READER)('focusAndCancelUser', { attentionUserId: searchUserId, type: 1 })
    addMedalProgress(db, searchUserId, 'homework')
    for (const title of ['结业证书', '结业证书']) awardCertificate(db, searchUserId, { title, activity: '第1期' })
    expect(await figures()).toEqual(before.map((figure) => Number(figure) + 1))
  })
})
