import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { REPLY_TYPE, type CircleDraft } from '@/apis/records/circle'
import { addReplyPreview } from '@/features/circle/comments/replyPreviews'
import { useCommentSheet, type NewComment } from '@/features/circle/comments/useCommentSheet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
const { getPostCommentDraft, getReplyCommentDraft, postComment, writeHomeworkBlacklistCheck } = vi.mocked(circleApi)

const onSent = vi.fn()
const POST: NewComment = { postId: 1, forumId: 2, placeholder: '', onSent }
const COMMENT: NewComment = {
  ...POST,
  reply: { type: REPLY_TYPE.TO_COMMENT, commentId: 5, replyId: 5, toUserId: 9 },
}

beforeEach(() => {
  vi.resetAllMocks()
  getPostCommentDraft.mockResolvedValue(null)
  getReplyCommentDraft.mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

async function createSheet({ isMuted = false } = {}) {
  const sheet = await runInPage(() => useCommentSheet({ isMuted: () => isMuted, onRejected: () => {} }))
  vi.useFakeTimers()
  return sheet
}

test('the sheet keeps a rejected text for its post until the server accepts it, and sends it once', async () => {
  const { openSheet, closeSheet, props } = await createSheet()
  const { text, submit } = props.value.submission
  await openSheet(POST)
  text.value = ' 写了很久 '
  postComment.mockRejectedValueOnce(new RequestError('不行', 'rejected', { code: 1, isSilent: true }))
  await submit()
  expect(props.value.show).toBe(true)
  expect(text.value).toBe(' 写了很久 ')
  expect(onSent).not.toHaveBeenCalled()

  closeSheet()
  await openSheet(COMMENT)
  expect(text.value, 'a comment has a text of its own').toBe('')

  await openSheet(POST)
  expect(text.value).toBe(' 写了很久 ')
  postComment.mockResolvedValue(true)
  await Promise.all([submit(), submit()])
  expect(onSent.mock.calls).toEqual([['写了很久']])
  await openSheet(POST)
  expect(text.value).toBe('')
})

test.each([
  {
    title: 'replaces an empty text',
    draft: '加微信',
    typedText: '',
    expectedText: '加微信',
    areWordsMarked: true,
  },
  {
    title: 'marks its words in the same text',
    draft: '加微信',
    typedText: '加微信',
    expectedText: '加微信',
    areWordsMarked: true,
  },
  {
    title: 'marks its words in the same text with emoji, which the server has removed',
    draft: '加微信',
    typedText: '加微信🌻',
    expectedText: '加微信🌻',
    areWordsMarked: true,
  },
  {
    title: 'changes nothing about another text',
    draft: '加微信',
    typedText: '改过了',
    expectedText: '改过了',
    areWordsMarked: false,
  },
])(
  "the server's draft with forbidden words, loaded after the user began to type, $title",
  async ({ draft, typedText, expectedText, areWordsMarked }) => {
    const { openSheet, props } = await createSheet()
    const { submission } = props.value
    let respond!: (draft: CircleDraft) => void
    getPostCommentDraft.mockReturnValue(new Promise((resolve) => (respond = resolve)))
    await openSheet(POST)
    submission.text.value = typedText
    respond({ content: draft, sensitiveWord: ['加微信'] })
    await advanceTime()
    expect(submission.text.value).toBe(expectedText)
    expect(submission.rejectedText.value !== undefined).toBe(areWordsMarked)
  },
)

test('the sheet does not open for a muted user, and does not ask the server for the blacklist', async () => {
  const { openSheet, props } = await createSheet({ isMuted: true })
  await openSheet(POST)
  expect(props.value.show).toBe(false)
  expect(feedback.toast?.text).toBe('您已被禁言')
  expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
})

test.each([
  { title: 'becomes the first preview', before: [], expected: ['new'] },
  { title: "follows the server's preview", before: ['server1'], expected: ['server1', 'new'] },
  {
    title: 'leaves three previews at most',
    before: ['server1', 'server2', 'server3'],
    expected: ['server1', 'new', 'server2'],
  },
  {
    title: 'precedes a reply that the user has sent before',
    before: ['own', 'server1'],
    expected: ['new', 'own', 'server1'],
  },
])('a reply that the user has just sent $title', ({ before, expected }) => {
  // Previews that the app has added itself have no `replyType`.
  const previews = before.map((comment) => ({
    replyId: comment,
    comment,
    replyType: comment === 'own' ? undefined : REPLY_TYPE.TO_COMMENT,
  }))
  expect(addReplyPreview(previews, '我', 'new').map(({ comment }) => comment)).toEqual(expected)
})
