/** What the pages of a post and of a comment do after the error message if something on them no longer exists. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { useContentErrors, type ContentPage } from '@/features/circle/comments/useContentErrors'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { back, getPageBelow, relaunch, type Page } from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/navigation', async (importOriginal) => {
  const original = await importOriginal<typeof import('@/navigation')>()
  return { ...original, back: vi.fn(), getPageBelow: vi.fn(), relaunch: vi.fn(original.relaunch) }
})

const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
const MESSAGES_PAGE = 'pages/cycle/messageCenter/MessageCenter'

beforeEach(() => {
  vi.clearAllMocks()
})
afterEach(() => {
  vi.useRealTimers()
})

const REACTIONS = {
  'does nothing else': { closedPages: 0, reloads: 0, relaunches: 0 },
  'reloads its list': { closedPages: 0, reloads: 1, relaunches: 0 },
  closes: { closedPages: 1, reloads: 0, relaunches: 0 },
  'closes, and so does the page of the post': { closedPages: 2, reloads: 0, relaunches: 0 },
  'makes way for the tab of the circle': { closedPages: 0, reloads: 0, relaunches: 1 },
}

interface ErrorCase {
  page: ContentPage
  /** The failed request is about the post or comment that the page shows, or about a row of the list on the page. */
  subject: 'page' | 'row'
  error: keyof typeof CIRCLE_ERROR
  /** The page from which the user has come. Without it, the user has opened the page by a link. */
  previousPath?: string
  reaction: keyof typeof REACTIONS
}

test.each<ErrorCase>([
  { page: 'post', subject: 'row', error: 'NOT_FOUND', reaction: 'makes way for the tab of the circle' },
  { page: 'post', subject: 'page', error: 'POST_GONE', reaction: 'closes' },
  { page: 'post', subject: 'row', error: 'COMMENT_GONE', reaction: 'reloads its list' },
  // The page of a post sends no requests about single replies.
  { page: 'post', subject: 'row', error: 'REPLY_GONE', reaction: 'does nothing else' },
  {
    page: 'comment',
    subject: 'page',
    error: 'POST_GONE',
    previousPath: POST_PAGE,
    reaction: 'closes, and so does the page of the post',
  },
  { page: 'comment', subject: 'page', error: 'POST_GONE', previousPath: MESSAGES_PAGE, reaction: 'closes' },
  { page: 'comment', subject: 'page', error: 'POST_GONE', reaction: 'closes' },
  { page: 'comment', subject: 'row', error: 'COMMENT_GONE', reaction: 'closes' },
  { page: 'comment', subject: 'row', error: 'REPLY_GONE', reaction: 'reloads its list' },
  // A reload after an error of the page's own request could fail in the same way, again and again.
  { page: 'comment', subject: 'page', error: 'REPLY_GONE', reaction: 'does nothing else' },
])(
  'after $error for a request about the $subject, the page of a $page $reaction (previous page: $previousPath)',
  async ({ page, subject, error, previousPath, reaction }) => {
    vi.mocked(getPageBelow).mockReturnValue(previousPath ? ({ path: previousPath } as Page) : undefined)
    const reload = vi.fn()
    const { withPageErrorHandling, withRowErrorHandling } = await runInPage(() =>
      useContentErrors(page, { error: shallowRef(), reload }),
    )
    vi.useFakeTimers()
    vi.mocked(relaunch).mockClear() // `runInPage` has called it to open the page.

    const rejection = new RequestError('不行', 'rejected', { code: CIRCLE_ERROR[error], isSilent: true })
    const withErrorHandling = subject === 'page' ? withPageErrorHandling : withRowErrorHandling
    const request = withErrorHandling(Promise.reject(rejection))
    await expect(request, 'the caller sees the error too').rejects.toBe(rejection)
    await advanceTime(MESSAGE_READING_MS)

    // `back()` closes one page, and `back(2)` closes two.
    const closedPages = vi.mocked(back).mock.calls.reduce((sum, [levels = 1]) => sum + levels, 0)
    expect({
      closedPages,
      reloads: reload.mock.calls.length,
      relaunches: vi.mocked(relaunch).mock.calls.length,
    }).toEqual(REACTIONS[reaction])
  },
)
