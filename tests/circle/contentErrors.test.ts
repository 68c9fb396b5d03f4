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

interface Reaction {
  closedPages: number
  reloads: number
  relaunches: number
}
const NO_REACTION: Reaction = { closedPages: 0, reloads: 0, relaunches: 0 }
/** Closes all pages, and opens the tab of the circle. */
const OPENS_CIRCLE = { ...NO_REACTION, relaunches: 1 }
const RELOADS_LIST = { ...NO_REACTION, reloads: 1 }
const closesPages = (closedPages: number) => ({ ...NO_REACTION, closedPages })

interface ErrorCase {
  page: ContentPage
  /** The failed request is about the post or comment that the page shows, or about a row of the list below. */
  subject: 'page' | 'row'
  error: keyof typeof CIRCLE_ERROR
  /** The page below the current one. Only matters for the page of a comment. */
  pathBelow?: string
  reaction: Reaction
}

test.each<ErrorCase>([
  { page: 'post', subject: 'row', error: 'NOT_FOUND', reaction: OPENS_CIRCLE },
  { page: 'post', subject: 'page', error: 'POST_GONE', reaction: closesPages(1) },
  { page: 'post', subject: 'row', error: 'COMMENT_GONE', reaction: RELOADS_LIST },
  { page: 'post', subject: 'row', error: 'REPLY_GONE', reaction: NO_REACTION },
  // The page of the post, if it is below, has nothing to show either.
  { page: 'comment', subject: 'page', error: 'POST_GONE', pathBelow: POST_PAGE, reaction: closesPages(2) },
  { page: 'comment', subject: 'page', error: 'POST_GONE', pathBelow: MESSAGES_PAGE, reaction: closesPages(1) },
  { page: 'comment', subject: 'row', error: 'COMMENT_GONE', reaction: closesPages(1) },
  { page: 'comment', subject: 'row', error: 'REPLY_GONE', reaction: RELOADS_LIST },
  { page: 'comment', subject: 'page', error: 'REPLY_GONE', reaction: NO_REACTION },
])(
  'on the page "$page", $error for a request about the $subject leads to $reaction (page below: $pathBelow)',
  async ({ page, subject, error, pathBelow, reaction }) => {
    vi.mocked(getPageBelow).mockReturnValue({ path: pathBelow } as Page)
    const reload = vi.fn()
    const { withPageErrorHandling, withRowErrorHandling } = await runInPage(() =>
      useContentErrors(page, { error: shallowRef(), reload }),
    )
    vi.useFakeTimers()
    vi.mocked(relaunch).mockClear() // `runInPage` has called it to open the page.

    const rejection = new RequestError('不行', 'rejected', { code: CIRCLE_ERROR[error], isSilent: true })
    const handleErrors = subject === 'page' ? withPageErrorHandling : withRowErrorHandling
    const request = handleErrors(Promise.reject(rejection))
    await expect(request, 'the caller sees the error too').rejects.toBe(rejection)
    await advanceTime(MESSAGE_READING_MS)

    // `back()` closes one page, and `back(2)` closes two.
    const closedPages = vi.mocked(back).mock.calls.reduce((sum, [levels = 1]) => sum + levels, 0)
    expect({
      closedPages,
      reloads: reload.mock.calls.length,
      relaunches: vi.mocked(relaunch).mock.calls.length,
    }).toEqual(reaction)
  },
)
