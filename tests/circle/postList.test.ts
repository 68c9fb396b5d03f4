import { beforeEach, describe, expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR, POST_STATUS } from '@/apis/records/circle'
import PostList from '@/components/posts/PostList.vue'
import { usePostActions } from '@/components/posts/usePostActions'
import { usePosts, type Posts } from '@/components/posts/usePosts'
import { getCurrentRoute } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import { moderatePost } from '@/services/posts/moderation'
import { deletePost, setPostLiked } from '@/services/posts/operations'
import { phonePrompt } from '@/store/gate'
import { setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { createPost } from './createPost'

/** A list of posts, in which the user likes posts and a moderator moderates them. The user is a moderator here. */

vi.mock('@/apis/circle', () => ({
  deleteCirclePost: vi.fn(),
  postLike: vi.fn(),
  operationPost: vi.fn(),
  operationTop: vi.fn(),
  postChoicenessOperate: vi.fn(),
  whetherExistTop: vi.fn(),
}))
const { deleteCirclePost, postLike, operationPost, operationTop, whetherExistTop } = vi.mocked(circleApi)

const rejection = (code: number) => new RequestError('', 'rejected', { code, isSilent: true })

/** How many likes a post by `createPost` has. */
const LIKE_COUNT = 5

const loadPosts = vi.fn(async () => ({
  circlePostVoList: [createPost(1), createPost(2)],
  circleUserInfoVo: { adminIdentity: 1 },
}))
let posts: Posts
let actions: ReturnType<typeof usePostActions>
const getPost = (postId: number) => posts.rows.value.find((post) => post.postId === postId)!

/** Each test starts with a list of two posts, with the ids 1 and 2. */
beforeEach(async () => {
  vi.clearAllMocks()
  const setup = () => {
    posts = usePosts(loadPosts)
    actions = usePostActions(posts)
  }
  await runInPage(setup, {
    path: 'pages/circle/Circle',
    component: () => h(PostList, { list: posts, variant: 'circle' }),
  })
  await vi.waitFor(() => expect(posts.rows.value).toHaveLength(2))
})

/** Waits for a dialog with this text, and closes it. */
async function answerDialog(text: string, confirmed: boolean) {
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain(text))
  feedback.dialogs[0].close({ confirmed, value: '' })
}
async function answerShieldDialog<T>(operation: Promise<T>, confirmed = true): Promise<T> {
  await answerDialog('屏蔽后', confirmed)
  return operation
}

describe('liking a post', () => {
  const LIKED = { isPraise: true, praiseCount: LIKE_COUNT + 1 }
  const UNLIKED = { isPraise: false, praiseCount: LIKE_COUNT - 1 }
  test.each([
    { title: 'adds a like', wasLiked: false, error: undefined, expected: LIKED },
    { title: 'takes the like back', wasLiked: true, error: undefined, expected: UNLIKED },
    {
      title: 'adds a like that the server already has',
      wasLiked: false,
      error: CIRCLE_ERROR.ALREADY_LIKED,
      expected: LIKED,
    },
    {
      title: 'takes a like back that the server no longer has',
      wasLiked: true,
      error: CIRCLE_ERROR.NOT_LIKED,
      expected: UNLIKED,
    },
    {
      title: 'changes nothing after any other error',
      wasLiked: false,
      error: 1,
      expected: { isPraise: 0, praiseCount: LIKE_COUNT },
    },
  ])('$title', async ({ wasLiked, error, expected }) => {
    if (wasLiked) posts.updateRow(1, { isPraise: 1 })
    if (error) postLike.mockRejectedValueOnce(rejection(error))
    // The second of two quick taps sends nothing.
    await Promise.all([actions.like(getPost(1)), actions.like(getPost(1))])
    const LIKE = 1
    const TAKE_LIKE_BACK = 2
    const { userId, forumId } = createPost(1)
    const request = { postId: 1, isPraise: wasLiked ? TAKE_LIKE_BACK : LIKE, byPraiseId: userId, forumId }
    expect(postLike.mock.calls).toEqual([[request]])
    expect(getPost(1)).toMatchObject(expected)
    expect(loadPosts, 'the list is not loaded again').toHaveBeenCalledTimes(1)
  })
})

describe('only a single post disappears from the list after it', () => {
  test.each([
    { event: 'was deleted on another page', removePost: () => deletePost(createPost(1)) },
    {
      event: 'was shielded on another page',
      removePost: () => answerShieldDialog(moderatePost('shield', createPost(1), 'forum')),
    },
    { event: 'turned out to be gone when the user liked it', removePost: () => actions.like(getPost(1)) },
  ])('$event', async ({ removePost }) => {
    deleteCirclePost.mockResolvedValue({ permission: true })
    postLike.mockRejectedValue(rejection(CIRCLE_ERROR.POST_GONE))
    await removePost()
    postLike.mockReset()
    expect(posts.rows.value.map(({ postId }) => postId)).toEqual([2])
    expect(loadPosts, 'the list is not loaded again').toHaveBeenCalledTimes(1)
  })
})

describe('shielding a post', () => {
  const shieldPost = (postId: number, confirmed?: boolean) =>
    answerShieldDialog(Promise.resolve(actions.moderate('shield', getPost(postId))), confirmed)

  test('needs a confirmation', async () => {
    await shieldPost(1, false)
    expect(operationPost).not.toHaveBeenCalled()
  })

  test('changes nothing if the request fails', async () => {
    operationPost.mockRejectedValueOnce(rejection(1))
    await shieldPost(1)
    expect(getPost(1).postStatus).toBe(POST_STATUS.NORMAL)
    expect(loadPosts).toHaveBeenCalledTimes(1)
  })

  test('reloads the list once the last post is gone', async () => {
    await shieldPost(1)
    expect(loadPosts).toHaveBeenCalledTimes(1)
    await shieldPost(2)
    expect(loadPosts).toHaveBeenCalledTimes(2)
  })
})

describe('pinning a post', () => {
  test('needs no confirmation if no other post is pinned', async () => {
    const result = await moderatePost('pin', createPost(1), 'forum')
    expect(result).toEqual({ newStatus: { postStatus: POST_STATUS.PINNED_IN_FORUM }, hasReplacedPost: false })
    expect(operationTop.mock.calls).toEqual([[{ forumId: 1, type: 1, postId: 1 }]])
  })

  test('asks before it replaces another post', async () => {
    whetherExistTop.mockResolvedValue(true)
    const canceledRequest = moderatePost('pin', createPost(1), 'circle')
    await answerDialog('全局置顶', false)
    expect(await canceledRequest).toEqual({})
    expect(operationTop).not.toHaveBeenCalled()

    const request = moderatePost('pin', createPost(1), 'circle')
    await answerDialog('全局置顶', true)
    expect(await request).toEqual({
      newStatus: { postStatus: POST_STATUS.PINNED_IN_CIRCLE },
      hasReplacedPost: true,
    })
    expect(operationTop.mock.calls).toEqual([[{ forumId: '', type: 1, postId: 1 }]])
    whetherExistTop.mockReset()
  })
})

describe('the row of a post changes after', () => {
  test.each([
    {
      event: 'a new comment on another page',
      changePost: () => notifyPostChange(1, { commentDelta: 1 }),
      expected: { replyCount: 2 },
    },
    {
      event: 'the removal of more comments than the row has counted',
      changePost: () => notifyPostChange(1, { commentDelta: -3 }),
      expected: { replyCount: 0 },
    },
    {
      event: 'a like on another page',
      changePost: () => setPostLiked(createPost(1), true),
      expected: { isPraise: true, praiseCount: LIKE_COUNT + 1 },
    },
    {
      event: 'a moderator has featured it on another page',
      changePost: () => moderatePost('feature', createPost(1), 'forum'),
      expected: { picked: 1 },
    },
  ])('$event', async ({ changePost, expected }) => {
    const [firstPost, secondPost] = posts.rows.value
    await changePost()
    expect(posts.rows.value).toEqual([{ ...firstPost, ...expected }, secondPost])
  })
})

const getButton = (label: string) => [...document.querySelectorAll<HTMLElement>(`[aria-label^="${label}"]`)].at(-1)!

test('a user without a phone number is asked for it, and the like is not sent', () => {
  setBindTel(false)
  getButton('点赞').click()
  expect(phonePrompt.isShown).toBe(true)
  expect(postLike).not.toHaveBeenCalled()
})

test('while the menu of a post is open, a tap beside it only closes the menu', async () => {
  const avatar = getButton('暖暖的主页')
  avatar.dispatchEvent(new MouseEvent('contextmenu', { button: 2, bubbles: true }))
  await nextTick()
  expect(document.querySelector('[role=menu]')?.textContent).toBe('置顶精选屏蔽')

  avatar.click()
  await vi.waitFor(() => expect(document.querySelector('[role=menu]')).toBeNull())
  expect(getCurrentRoute(), 'the page of the author is not opened').toBe('pages/circle/Circle')
  getButton('点赞').click()
  expect(postLike).toHaveBeenCalledOnce()
})
