/** What the pages of a post and of a comment do after the error message if something on them no longer exists. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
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
  /** What has failed: something that the user did on the page, or the request that loads the page's list. */
  failure: 'action' | 'list'
  error: keyof typeof CIRCLE_ERROR
  /** The page from which the user has come. Without it, the user has opened the page by a link. */
  previousPath?: string
  reaction: keyof typeof REACTIONS
}

test.each<ErrorCase>([
  { page: 'post', failure: 'action', error: 'NOT_FOUND', reaction: 'makes way for the tab of the circle' },
  { page: 'post', failure: 'list', error: 'POST_GONE', reaction: 'closes' },
  { page: 'post', failure: 'action', error: 'COMMENT_GONE', reaction: 'reloads its list' },
  // The page of a post sends no requests about single replies.
  { page: 'post', failure: 'action', error: 'REPLY_GONE', reaction: 'does nothing else' },
  {
    page: 'comment',
    failure: 'action',
    error: 'POST_GONE',
    previousPath: POST_PAGE,
    reaction: 'closes, and so does the page of the post',
  },
  { page: 'comment', failure: 'action', error: 'POST_GONE', previousPath: MESSAGES_PAGE, reaction: 'closes' },
  { page: 'comment', failure: 'action', error: 'POST_GONE', reaction: 'closes' },
  { page: 'comment', failure: 'list', error: 'COMMENT_GONE', reaction: 'closes' },
  { page: 'comment', failure: 'action', error: 'REPLY_GONE', reaction: 'reloads its list' },
  // The reloaded list could fail in the same way, again and again.
  { page: 'comment', failure: 'list', error: 'REPLY_GONE', reaction: 'does nothing else' },
])(
  'after the error $error of the $failure, the page of a $page $reaction (previous page: $previousPath)',
  async ({ page, failure, error, previousPath, reaction }) => {
    vi.mocked(getPageBelow).mockReturnValue(previousPath ? ({ path: previousPath } as Page) : undefined)
    const reload = vi.fn()
    const listError = shallowRef<RequestError>()
    const contentErrors = await runInPage(() => useContentErrors(page, { error: listError, reload }))
    vi.useFakeTimers()
    vi.mocked(relaunch).mockClear() // `runInPage` has called it to open the page.

    const rejection = new RequestError('不行', 'rejected', { code: CIRCLE_ERROR[error], needsNoMessage: true })
    if (failure === 'list') {
      listError.value = rejection
      await nextTick()
    } else {
      const request = contentErrors.leaveOrReloadIfGone(Promise.reject(rejection))
      await expect(request, 'the caller sees the error too').rejects.toBe(rejection)
    }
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
