// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { CirclePost, CirclePostPage } from '@/apis/records/circle'
import { members } from '../../server/core/members'
import { expectedSign } from '../../server/core/signature'
import { listen } from '../../server/core/standIn'

/**
 * Calls the circle's endpoints over real HTTP, with signed form posts to one server that all the
 * tests share. Likes, pins and shielded posts therefore last from one test to the next, and each
 * test picks its posts by their place in the newest feed instead of by fixed ids. The same
 * settings go to the server and into each signature.
 */
const settings = { salt: 's', digest: 'sha256' }
let server: Awaited<ReturnType<typeof listen>>
beforeAll(async () => {
  server = await listen(settings)
})
afterAll(() => server.close())

/** Calls an endpoint of the circle as the n-th member. */
async function call<T = unknown>(
  who: number,
  path: string,
  fields: Record<string, string | number> = {},
): Promise<{ code: number; data: T }> {
  const { all, tokens } = members(server.world)
  const token = `t${who}`
  // Registering the token in the server's own map replaces a login, so member 7 simply calls with
  // `t7`.
  tokens.set(token, all[who].userId)
  const body: Record<string, string> = {
    ...Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)])),
    token,
  }
  // The signature covers the token and all fields, already as strings, but not `sign` itself.
  const answer = await fetch(`${server.url}/vlmr/learning/circle/${path}`, {
    method: 'POST',
    body: new URLSearchParams({ ...body, sign: expectedSign(body, settings) }),
  })
  return answer.json() as Promise<{ code: number; data: T }>
}
const feed = async (who = 0, path = 'getNewestPostsList', fields = {}): Promise<CirclePost[]> =>
  (await call<CirclePostPage>(who, `4.1.200/${path}`, { currentPage: 1, pageSize: 100, ...fields })).data
    .circlePostVoList

const MODERATOR = 7

test('a like counts once, and is taken back once', async () => {
  const { postId, praiseCount } = (await feed())[1]
  const like = async (isPraise: number) => (await call(0, 'postLike', { postId, isPraise })).code
  expect([await like(1), await like(1)]).toEqual([0, 30006])
  // `praiseCount` rises by 1 in spite of two requests, and `isPraise` depends on who loads the
  // feed: 1 for member 0, 0 for member 1.
  expect([(await feed())[1].praiseCount, (await feed())[1].isPraise, (await feed(1))[1].isPraise]).toEqual([
    praiseCount + 1,
    1,
    0,
  ])
  expect([await like(2), await like(2)]).toEqual([0, 30007])
})

test('one post stands in front of the circle, and one in each forum', async () => {
  const [first, second] = await feed()
  expect([first.postStatus, (await call(MODERATOR, 'whetherExistTop', { forumId: '' })).data]).toEqual([4, true])
  // Pinning the second post must also unpin the first: status 4 may occur only once.
  await call(MODERATOR, 'operationTop', { postId: second.postId, forumId: '', type: 1 })
  const after = await feed()
  expect([after[0].postId, after.filter(({ postStatus }) => postStatus === 4).length]).toEqual([second.postId, 1])
  expect((await feed(0, 'getForumPostsList', { forumId: 2 }))[0].postStatus).toBe(2)
})

test('only moderators shield posts, and a shielded post is gone for all', async () => {
  const { postId } = (await feed())[3]
  // The calls run in this order, so the post is still there when the moderator's turn comes.
  expect([
    (await call(1, 'operationPost', { postId })).code,
    (await call(MODERATOR, 'operationPost', { postId })).code,
  ]).toEqual([1, 0])
  expect((await feed()).some((post) => post.postId === postId)).toBe(false)
  expect((await call(0, 'postLike', { postId, isPraise: 1 })).code).toBe(30003)
})
