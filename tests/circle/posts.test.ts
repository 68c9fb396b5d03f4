/*
 * Checks how a list of posts follows likes, moderation and deletions, both from its own rows and
 * from other pages. Before each test, `setup` creates the list and its actions inside a page that
 * also shows them in a `PostList`, and the rows arrive through `ask`. The tests then call the
 * actions, or the operations that other pages use, and compare the rows. The calls of `ask` are
 * counted as well, because a change should normally update the rows in place instead of loading
 * the list again. Requests are mocked, and dialogs are answered through `feedback.dialogs`.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { deleteCirclePost, operationPost, operationTop, postLike, whetherExistTop } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import type { CirclePost } from '@/apis/records/circle'
import PostList from '@/components/posts/PostList.vue'
import { usePostActions } from '@/components/posts/usePostActions'
import { usePosts, type Posts } from '@/components/posts/usePosts'
import { getCurrentRoute } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import { deletePost, likePost, moderatePost, getRowModerationActions } from '@/services/posts/operations'
import { postsFromResponse } from '@/services/posts/post'
import { phonePrompt } from '@/store/gate'
import { setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

// Vitest moves this call above the imports, so the modules under test get these functions too.
// Without a result set by a test, they return `undefined`.
vi.mock('@/apis/circle', () => ({
  deleteCirclePost: vi.fn(),
  postLike: vi.fn(),
  operationPost: vi.fn(),
  operationTop: vi.fn(),
  postChoicenessOperate: vi.fn(),
  whetherExistTop: vi.fn(),
}))

/**
 * The counts are starting points for the expectations below: 5 likes become 6 or 4, and
 * `replyCount` starts at 1.
 */
const post = (postId: number, more: Partial<CirclePost> = {}): CirclePost => ({
  postId,
  userId: 9,
  postUserName: '暖暖',
  postHeadUrl: '/a.png',
  publishDate: '刚刚',
  postContent: `第${postId}帖`,
  forumId: 1,
  picked: 0,
  postStatus: 1,
  isPraise: 0,
  praiseCount: 5,
  replyCount: 1,
  shareCount: 0,
  commentCount: 1,
  ...more,
})
/**
 * Builds new posts for every call, so changes to the rows of one test do not reach the next.
 * `adminIdentity` is set because the last test opens the moderators' menu.
 */
const ask = vi.fn(async () => ({ circlePostVoList: [post(1), post(2)], circleUserInfoVo: { adminIdentity: 1 } }))
let posts: Posts
let actions: ReturnType<typeof usePostActions>
/**
 * Looks the row up anew each time, so that a check sees the current row even if an update has
 * replaced the object.
 */
const row = (postId: number) => posts.rows.value.find((one) => one.postId === postId)!

function setup() {
  posts = usePosts(ask)
  actions = usePostActions(posts)
}

// Clearing forgets the recorded calls but keeps results set with `mockResolvedValue` or
// `mockRejectedValue`. A test that sets a lasting rejection therefore has to reset it itself.
beforeEach(async () => {
  vi.clearAllMocks()
  await runInPage(setup, {
    path: 'pages/circle/Circle',
    component: () => h(PostList, { list: posts, variant: 'circle' }),
  })
  // The list loads asynchronously. Without this wait, `row(1)` could be `undefined` at the start
  // of a test.
  await vi.waitFor(() => expect(posts.rows.value).toHaveLength(2))
})

// The columns are the error code of the request, the state before the tap, and the state after it.
// Codes 30006 and 30007 mean that the server already has the wanted state, so the row changes as
// if the request had succeeded: 5 likes become 6, or 4. Another code leaves the row at 5.
test.each([
  ['taken', undefined, {}, { isPraise: true, praiseCount: 6 }],
  ['taken back', undefined, { isPraise: 1 }, { isPraise: false, praiseCount: 4 }],
  ['there before', 30006, {}, { isPraise: true, praiseCount: 6 }],
  ['gone before', 30007, { isPraise: 1 }, { isPraise: false, praiseCount: 4 }],
  ['refused for another reason', 1, {}, { isPraise: 0, praiseCount: 5 }],
])('a like that is %s', async (_, code, before, after) => {
  posts.updateRow(1, before)
  if (code) vi.mocked(postLike).mockRejectedValueOnce(new RequestError('', 'rejected', { code, isSilent: true }))
  // The second tap of a fast finger sends nothing.
  await Promise.all([actions.like(row(1)), actions.like(row(1))])
  // Comparing all calls proves that the second tap was dropped. The request says 1 for a like and
  // 2 for taking it back, unlike the 0 and 1 in the row.
  expect(vi.mocked(postLike).mock.calls).toEqual([
    [{ postId: 1, isPraise: 'isPraise' in before ? 2 : 1, byPraiseId: 9, forumId: 1 }],
  ])
  expect(row(1)).toMatchObject(after)
  expect(ask).toHaveBeenCalledTimes(1)
})

/**
 * Answers the dialog that `run` opens. The promise must not be awaited before the dialog is
 * closed, because the operation waits for that answer and would never finish.
 */
async function shielded(run: () => unknown, confirmed = true) {
  const running = run()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('屏蔽后'))
  feedback.dialogs[0].close({ confirmed, value: '' })
  await running
}

// The first two cases do not touch the list's own actions, so the list must learn of the change
// from the shared operations. In the third, the error code 30003 of a like reveals that the post
// is gone.
test.each<[string, () => Promise<unknown>]>([
  ['deleted on another page', () => deletePost(post(1))],
  ['shielded on another page', () => shielded(() => moderatePost('shield', post(1), 'forum'))],
  ['found gone by a like', () => actions.like(row(1))],
])('a post that is %s leaves the list, and the others keep their place', async (_, remove) => {
  vi.mocked(deleteCirclePost).mockResolvedValue({ permission: true })
  vi.mocked(postLike).mockRejectedValue(new RequestError('', 'rejected', { code: 30003, isSilent: true }))
  await remove()
  // Takes away the lasting rejection, which `clearAllMocks` would leave in place for the following
  // tests.
  vi.mocked(postLike).mockReset()
  expect(posts.rows.value.map(({ postId }) => postId)).toEqual([2])
  expect(ask).toHaveBeenCalledTimes(1)
})

// Four attempts in a row: declined, failed, successful, and successful for the last post. The
// first two leave post 1 in the list, the third removes it without a new request, and the fourth
// empties the list, which makes it load again.
test('shielding asks first; the list asks again once its last post is gone, and not when a call fails', async () => {
  const shield = (postId: number, confirmed?: boolean) =>
    shielded(() => actions.moderate('shield', row(postId)), confirmed)
  await shield(1, false)
  expect(operationPost).not.toHaveBeenCalled()
  vi.mocked(operationPost).mockRejectedValueOnce(new RequestError('', 'rejected', { code: 1, isSilent: true }))
  await shield(1)
  expect(row(1).postStatus).toBe(1)
  await shield(1)
  expect(ask).toHaveBeenCalledTimes(1)
  await shield(2)
  expect(ask).toHaveBeenCalledTimes(2)
})

test("pinning a post asks before it takes another one's place", async () => {
  // The check for an existing pin has no result yet, so no dialog opens and the operation finishes
  // by itself. In a forum, the new status is 2.
  expect(await moderatePost('pin', post(1), 'forum')).toEqual({ newStatus: { postStatus: 2 }, hasReplacedPost: false })
  vi.mocked(whetherExistTop).mockResolvedValue(true)
  for (const confirmed of [false, true]) {
    const pinned = moderatePost('pin', post(1), 'circle')
    await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('全局置顶'))
    feedback.dialogs[0].close({ confirmed, value: '' })
    // A declined dialog gives an empty result, so a caller has no status to apply. A confirmed one
    // gives status 4 and reports that another post has lost its place.
    expect(await pinned).toEqual(confirmed ? { newStatus: { postStatus: 4 }, hasReplacedPost: true } : {})
  }
  // There are two calls for three attempts, as the declined one sends nothing.
  expect(vi.mocked(operationTop).mock.calls).toEqual([
    [{ forumId: 1, type: 1, postId: 1 }],
    [{ forumId: '', type: 1, postId: 1 }],
  ])
})

// Joining the entries also checks their order. A post that is already pinned keeps `unpin` even
// where pinning is not allowed, and status 3 gets no entries at all.
it.each([
  [{ postStatus: 1, picked: 0 }, true, 'pin feature shield'],
  [{ postStatus: 4, picked: 1 }, true, 'unpin unfeature shield'],
  [{ postStatus: 2, picked: 0 }, false, 'unpin feature shield'],
  [{ postStatus: 1, picked: 1 }, false, 'unfeature shield'],
  [{ postStatus: 2, forumId: 14 }, true, 'shield'],
  [{ postStatus: 3 }, true, ''],
])('offers moderators of %o what fits (may pin: %s)', (how, mayPin, entries) => {
  expect(getRowModerationActions(post(1, how), mayPin).join(' ')).toBe(entries)
})

// The count does not go below zero: the row starts with a `replyCount` of 1, and a change of -3
// gives 0 rather than -2.
test.each<[string, () => unknown, Partial<CirclePost>]>([
  ['a comment', () => notifyPostChange(1, { commentDelta: 1 }), { replyCount: 2 }],
  ['a comment with its replies taken away', () => notifyPostChange(1, { commentDelta: -3 }), { replyCount: 0 }],
  ['a like', () => likePost(post(1), true), { isPraise: true, praiseCount: 6 }],
  ['a mark', () => moderatePost('feature', post(1), 'forum'), { picked: 1 }],
])('%s on another page shows in the row, and changes nothing else', async (_, happens, change) => {
  // Copies the array, so that a later change to the list itself does not alter what the result is
  // compared with.
  const before = [...posts.rows.value]
  await happens()
  expect(posts.rows.value).toEqual([{ ...before[0], ...change }, before[1]])
})

// Posts 2 and 3 have the same lesson and differ in their forum. In the circle, the one in forum 8
// is shared with the lesson's picture and the one in forum 14 with the circle's. Under a lesson,
// both use the lesson's.
test('the picture that a post is shared with', () => {
  const lesson = { resourceType: 1, resourceId: 1, resourceName: '', resourceShareImg: 'lesson' }
  const rows = [
    post(1, { postImageList: ['own'], forumId: 8 }),
    post(2, { forumId: 8, postResourceVo: lesson }),
    post(3, { forumId: 14, postResourceVo: lesson }),
    post(4),
  ]
  const pictures = (underLesson: boolean) =>
    postsFromResponse({ circlePostVoList: rows, circleUserInfoVo: { defaultHeadImage: 'circle' } }, underLesson).map(
      (one) => one.shareMainImgUrl,
    )
  expect(pictures(false)).toEqual(['own', 'lesson', 'circle', 'circle'])
  expect(pictures(true)).toEqual(['own', 'lesson', 'lesson', undefined])
})

test('without a phone number nothing is liked; an open menu swallows the next tap', async () => {
  // Matches the start of the label, since more text may follow, and takes the last match in the
  // document.
  const find = (text: string) => [...document.querySelectorAll<HTMLElement>(`[aria-label^="${text}"]`)].at(-1)!
  setBindTel(false)
  find('点赞').click()
  expect([phonePrompt.isShown, vi.mocked(postLike).mock.calls.length]).toEqual([true, 0])

  setBindTel(true)
  find('暖暖的主页').dispatchEvent(new MouseEvent('contextmenu', { button: 2, bubbles: true }))
  await nextTick()
  // The text of the menu is that of its items without separators: pin, feature and shield.
  expect(document.querySelector('[role=menu]')?.textContent).toBe('置顶精选屏蔽')
  // This click may only close the menu. Normally it would open the author's page, which is why the
  // route is checked afterwards. The like that follows shows that just one tap is swallowed.
  find('暖暖的主页').click()
  await vi.waitFor(() => expect(document.querySelector('[role=menu]')).toBeNull())
  expect(getCurrentRoute()).toBe('pages/circle/Circle')
  find('点赞').click()
  expect(postLike).toHaveBeenCalledOnce()
})
