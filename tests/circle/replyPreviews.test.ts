import { expect, test } from 'vitest'
import { REPLY_TYPE, type ReplyPreview } from '@/apis/records/circleComments'
import { addReplyPreview } from '@/features/circle/comments/replyPreviews'

const fromServer = (comment: string): ReplyPreview => ({ replyId: comment, comment, replyType: REPLY_TYPE.TO_COMMENT })

/** A reply that the user has sent before. The app has added it to the previews, without a `replyType`. */
const fromUser = (comment: string): ReplyPreview => ({ replyId: comment, comment })

/** The server's latest reply stays first. Then come the user's own replies, the newest first. */
test.each([
  { title: 'becomes the only preview', previews: [], expected: ['new'] },
  { title: "follows the server's latest reply", previews: [fromServer('latest')], expected: ['latest', 'new'] },
  {
    title: 'replaces the last of three previews',
    previews: [fromServer('latest'), fromServer('second'), fromServer('third')],
    expected: ['latest', 'new', 'second'],
  },
  {
    title: 'precedes a reply that the user has sent before',
    previews: [fromUser('own'), fromServer('latest')],
    expected: ['new', 'own', 'latest'],
  },
])('a reply that the user has just sent $title', ({ previews, expected }) => {
  expect(addReplyPreview(previews, '我', 'new').map(({ comment }) => comment)).toEqual(expected)
})
