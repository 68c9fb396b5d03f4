import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { useContentErrors, type ContentPage } from '@/features/circle/comments/useContentErrors'
import { MESSAGE_READING_MS } from '@/features/circle/messageReadingTime'
import { back, getPageBelow, relaunch, type Page } from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/navigation', async (importOriginal) => {
  const original = await importOriginal<typeof import('@/navigation')>()
  return { ...original, back: vi.fn(), getPageBelow: vi.fn(), relaunch: vi.fn(original.relaunch) }
})

const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
const MESSAGES_PAGE = 'pages/cycle/messageCenter/MessageCenter'
const { NOT_FOUND, POST_GONE, COMMENT_GONE, REPLY_GONE } = CIRCLE_ERROR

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
const OPENS_CIRCLE = { ...NO_REACTION, relaunches: 1 }
const RELOADS_LIST = { ...NO_REACTION, reloads: 1 }
const closesPages = (closedPages: number) => ({ ...NO_REACTION, closedPages })

interface ErrorCase {
  page: ContentPage
  /** The function that wraps the failing request: the request is about a row of the list, or about the page itself. */
  wrapper: 'withRowErrorHandling' | 'withPageErrorHandling'
  code: number
  /** The page that is below the current one. */
  pathBelow?: string
  reaction: Reaction
}

test.each<ErrorCase>([
  { page: 'post', wrapper: 'withRowErrorHandling', code: NOT_FOUND, reaction: OPENS_CIRCLE },
  { page: 'post', wrapper: 'withPageErrorHandling', code: POST_GONE, reaction: closesPages(1) },
  { page: 'post', wrapper: 'withRowErrorHandling', code: COMMENT_GONE, reaction: RELOADS_LIST },
  { page: 'post', wrapper: 'withRowErrorHandling', code: REPLY_GONE, reaction: NO_REACTION },
  {
    page: 'comment',
    wrapper: 'withPageErrorHandling',
    code: POST_GONE,
    pathBelow: POST_PAGE,
    reaction: closesPages(2),
  },
  {
    page: 'comment',
    wrapper: 'withPageErrorHandling',
    code: POST_GONE,
    pathBelow: MESSAGES_PAGE,
    reaction: closesPages(1),
  },
  { page: 'comment', wrapper: 'withRowErrorHandling', code: COMMENT_GONE, reaction: closesPages(1) },
  { page: 'comment', wrapper: 'withRowErrorHandling', code: REPLY_GONE, reaction: RELOADS_LIST },
  { page: 'comment', wrapper: 'withPageErrorHandling', code: REPLY_GONE, reaction: NO_REACTION },
])(
  'on the page $page above $pathBelow, the error $code in $wrapper leads to $reaction',
  async ({ page, wrapper, code, pathBelow, reaction }) => {
    vi.mocked(getPageBelow).mockReturnValue({ path: pathBelow } as Page)
    const reload = vi.fn()
    const contentErrors = await runInPage(() => useContentErrors(page, { error: shallowRef(), reload }))
    vi.useFakeTimers()
    vi.mocked(relaunch).mockClear()

    const rejection = new RequestError('不行', 'rejected', { code, isSilent: true })
    const request = contentErrors[wrapper](Promise.reject(rejection))
    await expect(request, 'the caller sees the error too').rejects.toBe(rejection)
    await advanceTime(MESSAGE_READING_MS)

    expect({
      closedPages: vi.mocked(back).mock.calls.reduce((sum, [levels = 1]) => sum + levels, 0),
      reloads: reload.mock.calls.length,
      relaunches: vi.mocked(relaunch).mock.calls.length,
    }).toEqual(reaction)
  },
)
