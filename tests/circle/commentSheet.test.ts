/** The sheet in which users write comments and replies. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import type { CircleDraft } from '@/apis/records/circle'
import { REPLY_TYPE } from '@/apis/records/circleComments'
import { useCommentSheet, type NewComment } from '@/features/circle/comments/useCommentSheet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

// Vitest moves this call above the imports, so the sheet gets the mocked functions as well.
vi.mock('@/apis/circle')
/**
 * `vi.mocked` changes the types alone. These are the same functions that the sheet calls.
 */
const { getPostCommentDraft, getReplyCommentDraft, postComment, writeHomeworkBlacklistCheck } = vi.mocked(circleApi)

/** The app sends this without the spaces around it. */
const TYPED_TEXT = ' 写了很久 '

const onSent = vi.fn()
const COMMENT_ON_POST: NewComment = { postId: 1, forumId: 2, placeholder: '', onSent }
const REPLY_TO_COMMENT: NewComment = {
  ...COMMENT_ON_POST,
  // For a reply to the comment itself, `replyId` is the id of the comment, too.
  reply: { type: REPLY_TYPE.TO_COMMENT, commentId: 5, replyId: 5, toUserId: 9 },
}

beforeEach(() => {
  // Removes recorded calls and also prepared results, such as an unused `mockRejectedValueOnce`.
  // The defaults below therefore have to be set again after it.
  vi.resetAllMocks()
  // By default, the server has no draft for a comment or a reply, and the user is not on the
  // blacklist.
  getPostCommentDraft.mockResolvedValue(null)
  getReplyCommentDraft.mockResolvedValue(null)
  writeHomeworkBlacklistCheck.mockResolvedValue(false)
})
afterEach(() => {
  // The next test calls `runInPage` again, which would not work with fake timers left over.
  vi.useRealTimers()
})

async function createSheet({ isMuted = false } = {}) {
  const sheet = await runInPage(() => useCommentSheet({ isMuted: () => isMuted, onRejected: () => {} }))
  vi.useFakeTimers() // Only now, because `runInPage` needs real timers.
  // Read once and then used across several openings, so the tests rely on the sheet keeping the
  // same `submission`.
  const { submission } = sheet.boxProps.value
  return { ...sheet, submission }
}

test('a rejected text stays in the sheet', async () => {
  const { openSheet, submission, boxProps } = await createSheet()
  await openSheet(COMMENT_ON_POST)
  submission.text.value = TYPED_TEXT
  postComment.mockRejectedValueOnce(new RequestError('不行', 'rejected', { code: 1, needsNoMessage: true }))
  // The rejection must not come out of `submit`, or this line would fail the test.
  await submission.submit()
  expect(boxProps.value.show).toBe(true)
  // The text stays as typed, including the spaces around it, which are dropped for sending alone.
  expect(submission.text.value).toBe(TYPED_TEXT)
  expect(onSent).not.toHaveBeenCalled()
})

test('each post and each comment has an unsent text of its own', async () => {
  const { openSheet, closeSheet, submission } = await createSheet()
  await openSheet(COMMENT_ON_POST)
  submission.text.value = TYPED_TEXT
  closeSheet()
  await openSheet(REPLY_TO_COMMENT)
  // The reply starts empty although the comment on the same post has an unsent text, so the post's
  // id alone can't be the key.
  expect(submission.text.value).toBe('')
  closeSheet()
  await openSheet(COMMENT_ON_POST)
  expect(submission.text.value).toBe(TYPED_TEXT)
})

test('a double tap sends the trimmed text once, and the sheet is empty afterwards', async () => {
  const { openSheet, submission } = await createSheet()
  await openSheet(COMMENT_ON_POST)
  submission.text.value = TYPED_TEXT
  postComment.mockResolvedValue(true)
  // Both calls start before the first one has a result, as in a double tap. Awaiting them one
  // after the other would not test this.
  await Promise.all([submission.submit(), submission.submit()])
  // Compares the whole list of calls: one call, with the trimmed text as its single argument.
  expect(onSent.mock.calls).toEqual([[TYPED_TEXT.trim()]])
  // Opening the sheet for the same post again shows that no unsent text was kept for it either.
  await openSheet(COMMENT_ON_POST)
  expect(submission.text.value).toBe('')
})

const FORBIDDEN_TEXT = '加微信'

/**
 * The server has stored a text with forbidden words as the user's draft. The draft arrives while the user is typing.
 */
test.each([
  {
    title: "the server's draft replaces an empty text, and its forbidden words are marked",
    typedText: '',
    expectedText: FORBIDDEN_TEXT,
    areWordsMarked: true,
  },
  {
    title: "the forbidden words of the server's draft are marked if the user has typed the same text",
    typedText: FORBIDDEN_TEXT,
    expectedText: FORBIDDEN_TEXT,
    areWordsMarked: true,
  },
  {
    title: 'the forbidden words are also marked if the typed text has emoji, which the server has dropped',
    typedText: `${FORBIDDEN_TEXT}🌻`,
    expectedText: `${FORBIDDEN_TEXT}🌻`,
    areWordsMarked: true,
  },
  {
    title: "the server's draft changes nothing if the user has typed another text",
    typedText: '改过了',
    expectedText: '改过了',
    areWordsMarked: false,
  },
])('$title', async ({ typedText, expectedText, areWordsMarked }) => {
  const { openSheet, submission } = await createSheet()
  const draft: CircleDraft = { content: FORBIDDEN_TEXT, sensitiveWord: [FORBIDDEN_TEXT] }
  const RESPONSE_MS = 100
  // `createSheet` has already installed the fake timers, so this response arrives when the test
  // advances the clock, and not before.
  getPostCommentDraft.mockReturnValue(new Promise((resolve) => setTimeout(() => resolve(draft), RESPONSE_MS)))
  await openSheet(COMMENT_ON_POST) // Doesn't wait for the draft.
  // Has to come before the clock moves, so that the draft meets a text that is already there.
  submission.text.value = typedText
  // Moves the clock by the full 100 ms, after which the draft has arrived.
  await advanceTime(RESPONSE_MS)
  expect(submission.text.value).toBe(expectedText)
  const markedWords = submission.rejectedText.value?.sensitiveWords
  // Without a rejected text, `?.` gives `undefined`, which is what the case with a different text
  // expects.
  expect(markedWords).toEqual(areWordsMarked ? [FORBIDDEN_TEXT] : undefined)
})

test('the sheet does not open for a muted user, and does not ask the server for the blacklist', async () => {
  const { openSheet, boxProps } = await createSheet({ isMuted: true })
  await openSheet(COMMENT_ON_POST)
  expect(boxProps.value.show).toBe(false)
  expect(feedback.toast?.text).toBe('您已被禁言')
  // The check for muted users has to come first, so that no request is sent in vain.
  expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
})
