/*
 * Checks that the lock against double taps applies to each reply separately, so that liking one
 * reply does not block the likes of others. The page's real logic runs on top of mocked requests.
 */
import { expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { useComment } from '@/pages/cycle/commentDetail/useComment'
import { useCommentPageActions } from '@/pages/cycle/commentDetail/useCommentPageActions'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
/**
 * The module is mocked as a whole, and this merely adds the mock types to the two functions.
 */
const { commentDetail, commentLike } = vi.mocked(circleApi)

test('likes of several replies are all sent, even in quick succession, but a double tap counts once', async () => {
  const replyIds = [7, 8, 9]
  const list = replyIds.map((replyId) => ({ replyId, fromUserId: 3, isPraise: false }))
  commentDetail.mockResolvedValue({ userId: 2, list })
  commentLike.mockResolvedValue(true)
  const { replies, toggleReplyLike } = await runInPage(() => {
    const comment = useComment()
    const scrollToReply = () => {}
    return { ...comment, ...useCommentPageActions(comment, scrollToReply) }
  })
  await vi.waitFor(() => expect(replies.rows.value).toHaveLength(replyIds.length))
  const [first, second, third] = replies.rows.value
  // The last tap repeats the first one while its request may still be under way.
  const taps = [first, second, third, first]
  await Promise.all(taps.map((reply) => toggleReplyLike(reply)))
  // Four taps lead to three requests, in the order of the taps. Had the repeated tap been sent,
  // the first reply's id would appear twice.
  expect(commentLike.mock.calls.map(([fields]) => fields?.replyId)).toEqual(replyIds)
  expect(replies.rows.value.every(({ isPraise }) => isPraise)).toBe(true)
})
