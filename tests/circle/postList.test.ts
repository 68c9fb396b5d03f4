/** A list of posts: what the user, who is a moderator here, does with a post, and how its row changes. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR, OPERATION, POST_STATUS } from '@/apis/records/circle'
import PostList from '@/components/posts/PostList.vue'
import { usePostActions } from '@/components/posts/usePostActions'
import { usePosts, type Posts } from '@/components/posts/usePosts'
import { getCurrentPath } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { notifyPostChange } from '@/services/posts/changes'
import { moderatePost } from '@/services/posts/moderation'
import { deletePost, setPostLiked } from '@/services/posts/operations'
import { phonePrompt } from '@/store/gate'
import { setHasPhone } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { createPost } from './createPost'

// Only these four functions exist in the mocked module, and Vitest throws an error when code uses
// another export. Add a function here once the list or its actions need it. Without a prepared
// answer each returns undefined, which the code under test takes as success.
vi.mock('@/apis/circle', () => ({
  deleteCirclePost: vi.fn(),
  postLike: vi.fn(),
  hidePost: vi.fn(),
  setPostFeatured: vi.fn(),
}))
/**
 * Renamed because `hidePost` is also the name of helpers below, which go through the dialog before
 * any request is sent.
 */
const { deleteCirclePost, postLike, hidePost: sendHideRequest } = vi.mocked(circleApi)

const createRejection = (code: number) => new RequestError('', 'rejected', { code, needsNoMessage: true })

/** The code of rejections without a special meaning. */
const OTHER_ERROR = 1

// Every post by `createPost` has this many likes and comments.
const LIKE_COUNT = createPost(1).praiseCount
const REPLY_COUNT = createPost(1).replyCount

/**
 * Returns the same two posts on every call, even after one was hidden, so tests recognize a reload
 * by the number of calls.
 */
const loadPosts = vi.fn(async () => ({
  circlePostVoList: [createPost(1), createPost(2)],
  circleUserInfoVo: { adminIdentity: 1 },
}))
let posts: Posts
let actions: ReturnType<typeof usePostActions>
/**
 * Looks the row up anew on each call, so the result reflects the latest change. In spite of the
 * `!`, it is undefined once the post has left the list.
 */
const getPost = (postId: number) => posts.rows.value.find((post) => post.postId === postId)!

/** Each test starts with a list of two posts, with the ids 1 and 2. */
beforeEach(async () => {
  // Clears the recorded calls but keeps the implementation of `loadPosts`, which the setup below
  // needs.
  vi.clearAllMocks()
  const setup = () => {
    posts = usePosts(loadPosts)
    actions = usePostActions(posts)
  }
  await runInPage(setup, {
    path: 'pages/circle/Circle',
    // The component gets the same `posts` that the tests change through `actions`, so clicks in
    // the document and direct calls work on one list.
    component: () => h(PostList, { list: posts, variant: 'circle' }),
  })
  // The first load is one call of `loadPosts`. Tests that expect exactly one call thereby say that
  // nothing was loaded afterwards.
  await vi.waitFor(() => expect(posts.rows.value).toHaveLength(2))
})

/** Starts to hide a post, answers the question whether to do so, and waits until `hidePost` has finished. */
async function hideAndAnswerDialog(hidePost: () => Promise<unknown>, { confirmed = true } = {}) {
  // Not awaited yet, since the operation can't finish before the dialog below is answered.
  const operation = hidePost()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('屏蔽后'))
  feedback.dialogs[0].close({ confirmed, value: '' })
  await operation
}

/** Returns the last post's button whose label starts with `labelStart`. */
const getButtonOfLastPost = (labelStart: string) =>
  [...document.querySelectorAll<HTMLElement>(`[aria-label^="${labelStart}"]`)].at(-1)!

describe('liking a post', () => {
  // The server sends 0 or 1, but the app sets a boolean after the user's tap.
  const LIKED = { isPraise: true, praiseCount: LIKE_COUNT + 1 }
  const UNLIKED = { isPraise: false, praiseCount: LIKE_COUNT - 1 }
  // In the two cases with `ALREADY_LIKED` and `NOT_LIKED`, the server already has the state the
  // user wants. The row therefore changes as after a success, whereas `OTHER_ERROR` leaves even
  // the original `isPraise: 0` in place.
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
      error: OTHER_ERROR,
      expected: { isPraise: 0, praiseCount: LIKE_COUNT },
    },
  ])('a tap on the like button $title', async ({ wasLiked, error, expected }) => {
    // Sets only the flag and leaves the count at `LIKE_COUNT`, so taking the like back has to end
    // at `LIKE_COUNT - 1`.
    if (wasLiked) posts.updateRow(1, { isPraise: 1 })
    if (error) postLike.mockRejectedValueOnce(createRejection(error))
    await actions.toggleLike(getPost(1))
    const { userId, forumId } = createPost(1)
    const request = { postId: 1, isPraise: wasLiked ? OPERATION.UNDO : OPERATION.DO, byPraiseId: userId, forumId }
    expect(postLike.mock.calls).toEqual([[request]])
    expect(getPost(1)).toMatchObject(expected)
    expect(loadPosts, 'the list is not loaded again').toHaveBeenCalledTimes(1)
  })

  test('the second of two quick taps on the like button sends nothing', async () => {
    // Both calls start before the first one has finished. If the second weren't dropped, it would
    // send another request.
    await Promise.all([actions.toggleLike(getPost(1)), actions.toggleLike(getPost(1))])
    expect(postLike).toHaveBeenCalledOnce()
    expect(getPost(1)).toMatchObject(LIKED)
  })
})

test.each([
  {
    event: 'was deleted on another page',
    // `createPost(1)` is a separate object with the id of the first row, like the copy another
    // page would hold. The row can only disappear because the list hears of the change by its id.
    removePost() {
      deleteCirclePost.mockResolvedValueOnce({ permission: true })
      return deletePost(createPost(1))
    },
  },
  {
    event: 'was hidden on another page',
    removePost: () => hideAndAnswerDialog(() => moderatePost('shield', createPost(1), 'forum')),
  },
  {
    event: 'turned out to be gone when the user liked it',
    removePost() {
      postLike.mockRejectedValueOnce(createRejection(CIRCLE_ERROR.POST_GONE))
      return actions.toggleLike(getPost(1))
    },
  },
])('a post disappears from the list, without a reload, after it $event', async ({ removePost }) => {
  await removePost()
  expect(posts.rows.value.map(({ postId }) => postId)).toEqual([2])
  expect(loadPosts, 'the list is not loaded again').toHaveBeenCalledTimes(1)
})

describe('hiding a post', () => {
  // `getPost` runs inside the inner function, so it finds the row as it is when the operation
  // starts.
  const hidePost = (postId: number, answer?: { confirmed: boolean }) =>
    hideAndAnswerDialog(() => actions.moderate('shield', getPost(postId)), answer)

  test('a post is hidden only after a confirmation', async () => {
    await hidePost(1, { confirmed: false })
    expect(sendHideRequest).not.toHaveBeenCalled()
  })

  // The helper awaits the operation, so this also shows that the failure doesn't reach the caller
  // as a rejected promise.
  test('a post stays visible if the request to hide it fails', async () => {
    sendHideRequest.mockRejectedValueOnce(createRejection(OTHER_ERROR))
    await hidePost(1)
    expect(getPost(1).postStatus).toBe(POST_STATUS.NORMAL)
    expect(loadPosts).toHaveBeenCalledTimes(1)
  })

  // After the first post is hidden, one row is left and the initial load remains the only one.
  // Hiding the second empties the list, which triggers the second call.
  test('the list reloads once its last post was hidden', async () => {
    await hidePost(1)
    expect(loadPosts).toHaveBeenCalledTimes(1)
    await hidePost(2)
    expect(loadPosts).toHaveBeenCalledTimes(2)
  })
})

test.each([
  {
    event: 'a new comment on another page',
    changePost: () => notifyPostChange(1, { commentDelta: 1 }),
    expected: { replyCount: REPLY_COUNT + 1 },
  },
  {
    event: 'the removal of more comments than the row has counted',
    // Takes away one comment more than the row has. The plain sum would be -1, but the count stops
    // at 0.
    changePost: () => notifyPostChange(1, { commentDelta: -(REPLY_COUNT + 1) }),
    expected: { replyCount: 0 },
  },
  {
    event: 'a like on another page',
    changePost: () => setPostLiked(createPost(1), true),
    expected: { isPraise: true, praiseCount: LIKE_COUNT + 1 },
  },
  {
    event: 'a moderator who features the post on another page',
    changePost: () => moderatePost('feature', createPost(1), 'forum'),
    expected: { picked: 1 },
  },
])('$event changes the row of the post', async ({ changePost, expected }) => {
  // Copies the rows before the change, because comparing with the row objects themselves would
  // prove nothing if they were updated in place. The second row is compared too, so a change that
  // hits the wrong post fails the test.
  const [firstPost, secondPost] = posts.rows.value.map((post) => ({ ...post }))
  await changePost()
  expect(posts.rows.value).toEqual([{ ...firstPost, ...expected }, secondPost])
})

test('a user without a phone number is asked for it, and the like is not sent', () => {
  setHasPhone(false) // Only for this test: `runInPage` sets it again.
  getButtonOfLastPost('点赞').click()
  expect(phonePrompt.isShown).toBe(true)
  expect(postLike).not.toHaveBeenCalled()
})

test('while the menu of a post is open, a tap beside it only closes the menu', async () => {
  const avatar = getButtonOfLastPost('暖暖的主页')
  // Events created by a script don't bubble by default, so `bubbles` is needed for listeners on
  // elements around the avatar to receive this one.
  avatar.dispatchEvent(new MouseEvent('contextmenu', { button: 2, bubbles: true }))
  // Vue updates the document asynchronously, so the menu can be found only after the next tick.
  await nextTick()
  const menuItems = [...document.querySelectorAll('[role=menuitem]')]
  expect(menuItems.map(({ textContent }) => textContent)).toEqual(['置顶', '精选', '屏蔽'])

  // The avatar normally leads to the page of its author, which makes it a good place to tap: if
  // the tap got through, the path checked below would change.
  avatar.click()
  await vi.waitFor(() => expect(document.querySelector('[role=menu]')).toBeNull())
  expect(getCurrentPath(), 'the page of the author is not opened').toBe('pages/circle/Circle')
  // Now that the menu is closed, taps work again.
  getButtonOfLastPost('点赞').click()
  expect(postLike).toHaveBeenCalledOnce()
})
