/*
 * Checks that the tip status of a post is reported as unknown when a newer reload overtakes the
 * one that should have told it. `usePost` and `usePostTips` run for real, while the requests and
 * `useTip` are mocked, so the test can call the loader that `usePostTips` hands over.
 */
import { expect, test, vi } from 'vitest'
import { postDetails } from '@/apis/circle'
import type { CirclePostDetail } from '@/apis/records/circle'
import { useTip } from '@/features/circle/tips/useTip'
import { usePost } from '@/pages/cycle/trendDetail/usePost'
import { usePostTips } from '@/pages/cycle/trendDetail/usePostTips'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/features/circle/tips/useTip')

const POST = { kind: 'post', id: 1 }
/**
 * The cast allows a post with just the two fields that this test sets.
 */
const createPost = (alreadyGratitude: boolean) =>
  ({ alreadyGratitude, circleCommentList: [] }) as unknown as CirclePostDetail

test('if another reload replaces the one that loads the tip status, the status stays unknown', async () => {
  vi.mocked(postDetails).mockResolvedValue(createPost(false))
  const { comments } = await runInPage(() => {
    const postState = usePost()
    usePostTips(postState)
    return postState
  })
  // The loader is in the second argument of the first `useTip` call, so `usePostTips` must have
  // run before this line.
  const { loadTipStatus } = vi.mocked(useTip).mock.calls[0][1]
  expect(await loadTipStatus!(POST)).toBe('notTipped')

  // Not awaited yet: this load must still be under way when the next reload starts. That reload
  // never settles, so its answer cannot supply the status.
  const tipStatus = loadTipStatus!(POST)
  vi.mocked(postDetails).mockReturnValue(new Promise(() => {}))
  void comments.reload()
  expect(await tipStatus).toBe('unknown')
})
