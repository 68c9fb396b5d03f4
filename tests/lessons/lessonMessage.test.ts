/** Tests the page on which users write a message or homework about a lesson. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import {
  loadMessages,
  saveOrUpdateHomeworkStaging as saveServerDraft,
  selectHomeworkStaging as loadServerDraft,
  sendMessage,
} from '@/apis/lessons'
import { topPage, usePage, type Query } from '@/navigation'
import { useLessonMessage } from '@/pages/home/replyMessage/useLessonMessage'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

// The app loads the user's earlier messages, so that it can find the new one if the response is lost.
vi.mock('@/services/posts/ownPosts', () => ({ loadOwnHomework: async () => [] }))
// The module is replaced as a whole, and Vitest does this before the imports run. The imported
// names, including the two renamed ones, therefore refer to these mocks.
vi.mock('@/apis/lessons', () => ({
  loadMessages: vi.fn(),
  saveOrUpdateHomeworkStaging: vi.fn(),
  selectHomeworkStaging: vi.fn(),
  sendMessage: vi.fn(),
}))

const WRITE_PAGE = 'pages/home/replyMessage/replyMessage'
/**
 * A teacher other than 1 lowers the minimum from 100 to 15 characters, so the short `MESSAGE` with
 * its 22 characters can be sent.
 */
const TEACHER_COURSE: Query = { id: '2041', type: 'course', teacher: '102' }

/** A text with more than the 15 characters that a message about the course of a teacher needs. */
const MESSAGE = '孩子今天自己收拾了书包，我在旁边数到了一百。'

/**
 * The query is read inside the page, as the app does it. Opening the same query twice within a
 * test stands for a user who comes back: what was typed is still in the storage, which is cleared
 * only between tests.
 */
const openWritePage = (query: Query) => runInPage(() => useLessonMessage(usePage().query), { path: WRITE_PAGE, query })
/**
 * The text is set after the page has opened, so it counts as typed by the user and not as a loaded
 * draft.
 */
async function openPageWithText(text: string) {
  const page = await openWritePage(TEACHER_COURSE)
  page.submission.text.value = text
  return page
}
const getToast = () => feedback.toast?.text
/**
 * Returns the fields of each call in order. Comparing the whole list also reveals a message that
 * was sent twice.
 */
const getSentMessages = () => vi.mocked(sendMessage).mock.calls.map(([fields]) => fields)

/** A code to which the app doesn't react in any special way. */
const ORDINARY_CODE = 1

/**
 * Creates an error for a request that the server rejects. With `needsNoMessage`, the request itself shows no message,
 * so the page has to.
 */
const createRejection = (code: number) => new RequestError('服务器的说明', 'rejected', { code, needsNoMessage: true })

beforeEach(() => {
  // The toast is shared by all tests in this file. Without this, a message from an earlier test
  // could satisfy an expectation.
  feedback.toast = undefined
  for (const request of [loadMessages, saveServerDraft, loadServerDraft, sendMessage]) {
    // A reset also drops responses that were meant for one call and never used. Afterwards, `null`
    // means that sending and saving succeed, and that the server has no draft.
    vi.mocked(request).mockReset().mockResolvedValue(null)
  }
  vi.useFakeTimers()
  storage.clear()
})
afterEach(() => {
  vi.useRealTimers()
})

interface LessonCase {
  lesson: string
  query: Query
  /**
   * The limit is inclusive: one character less is refused, and exactly this number is accepted.
   */
  minLength: number
  /** What the app sends besides the text. With `postRight: 1`, the message also appears in the learning circle. */
  expectedFields: object
}
/**
 * The cases differ in few points. A teacher other than 1 lowers the minimum to 15, a team course
 * sends `postRight: 0`, and for a camp lesson the value of `types` is sent as the `type`.
 */
const LESSON_CASES: LessonCase[] = [
  {
    lesson: 'an article',
    query: { id: '1', type: 'article' },
    minLength: 100,
    expectedFields: { pkId: '1', type: 'article', postRight: 1 },
  },
  {
    lesson: 'the course of a teacher',
    query: { id: '1', type: 'course', teacher: '7' },
    minLength: 15,
    expectedFields: { pkId: '1', type: 'course', postRight: 1 },
  },
  {
    lesson: 'a course of the platform',
    query: { id: '1', type: 'course', teacher: '1' }, // 1 stands for the platform.
    minLength: 100,
    expectedFields: { pkId: '1', type: 'course', postRight: 1 },
  },
  {
    lesson: 'a team course',
    query: { id: '1', type: 'team' },
    minLength: 100,
    expectedFields: { pkId: '1', type: 'team', postRight: 0 },
  },
  {
    lesson: 'a camp lesson',
    query: { id: '1', type: 'course', types: 'zarvic' }, // Only camp lessons have `types`.
    minLength: 100,
    expectedFields: { pkId: '1', type: 'zarvic', postRight: 1 },
  },
]

test.each(LESSON_CASES)('a message about $lesson needs $minLength characters', async ({ query, minLength }) => {
  const { submission } = await openWritePage(query)
  // One character is missing, so this is 14 for the course of a teacher and 99 for the other
  // lessons.
  submission.text.value = '字'.repeat(minLength - 1)
  await submission.submit()
  expect(getToast()).toBe(`留言不能少于${minLength}字`)
  expect(sendMessage).not.toHaveBeenCalled()
})

test.each(LESSON_CASES)(
  'a message about $lesson is sent with the fields of this kind of lesson',
  async (lessonCase) => {
    const { query, minLength, expectedFields } = lessonCase
    const content = '字'.repeat(minLength)
    const { submission } = await openWritePage(query)
    submission.text.value = content
    await submission.submit()
    expect(getToast()).toBe('提交成功')
    expect(submission.text.value).toBe('')
    // The list must have one entry with exactly these fields, so a second request or an additional
    // field makes the test fail.
    expect(getSentMessages()).toEqual([{ ...expectedFields, content }])
  },
)

test('spaces around a message do not count as characters, and are not sent', async () => {
  const { submission } = await openWritePage(TEACHER_COURSE)
  // With the spaces and the line break, this text has 18 characters. It would pass the limit of 15
  // if they counted, but 14 remain without them.
  submission.text.value = `  ${'字'.repeat(14)}\n `
  await submission.submit()
  expect(sendMessage).not.toHaveBeenCalled()

  submission.text.value = `  ${MESSAGE}\n ${MESSAGE}\n `
  await submission.submit()
  // Only the ends are trimmed. The line break and the space between the two sentences belong to
  // the message and are sent.
  expect(getSentMessages()).toMatchObject([{ content: `${MESSAGE}\n ${MESSAGE}` }])
})

describe('drafts from the server', () => {
  test('a draft from the server does not replace what the user has typed, but is offered as well', async () => {
    // The first request fails while the page opens, so the form starts empty and the draft can be
    // requested again.
    vi.mocked(loadServerDraft).mockRejectedValueOnce(new RequestError('网络异常'))
    const { submission } = await openWritePage(TEACHER_COURSE)
    expect(submission.serverDraft.error.value?.msg).toBe('网络异常')

    // The user starts to write, and then the draft is requested again.
    submission.text.value = '孩'
    vi.mocked(loadServerDraft).mockResolvedValue({ homeworkContent: MESSAGE })
    await submission.serverDraft.reload()
    expect(submission.text.value).toBe('孩')
    // The form isn't empty any more, so the draft goes to `otherDraft` instead of `text`. A single
    // typed character is enough for that.
    expect(submission.otherDraft.value).toBe(MESSAGE)

    // The typed text comes back from the storage when the page opens again, so the draft must
    // still be offered separately.
    const reopenedPage = await openWritePage(TEACHER_COURSE)
    expect(reopenedPage.submission.otherDraft.value).toBe(MESSAGE)
  })

  test('the draft on the server is deleted when the user saves an empty text', async () => {
    vi.mocked(loadServerDraft).mockResolvedValue({ homeworkContent: MESSAGE })
    const { submission, canSaveDraft, saveDraft } = await openWritePage(TEACHER_COURSE)
    // Nothing has been typed or stored, so the draft goes directly into the form.
    expect(submission.text.value).toBe(MESSAGE)
    submission.text.value = ''
    // An empty text can be saved here because the server still has a draft to clear. Without one,
    // `canSaveDraft` returns false, as a later test shows.
    expect(canSaveDraft()).toBe(true)
    await saveDraft()
    expect(getToast()).toBe('草稿已清空')
    expect(vi.mocked(saveServerDraft).mock.lastCall).toMatchObject([{ content: '' }])
  })
})

describe('rejected messages', () => {
  test('a message with forbidden words stays in the form, together with the words that the server has rejected', async () => {
    const { submission } = await openWritePage(TEACHER_COURSE)
    const { text, rejectedText, submit, otherDraft } = submission
    text.value = `${MESSAGE}加微信`
    vi.mocked(sendMessage).mockRejectedValueOnce(createRejection(RESPONSE_CODE.SENSITIVE_WORDS))
    // The draft is set after the page has opened, so it is the answer to the request that follows
    // the rejection. The rejected words come from this answer, not from the error.
    vi.mocked(loadServerDraft).mockResolvedValue({ homeworkContent: text.value, sensitiveWord: ['加微信'] })
    await submit()
    expect(rejectedText.value?.sensitiveWords).toEqual(['加微信'])
    expect(text.value).toBe(`${MESSAGE}加微信`)
    // The server has saved the rejected text as a draft. It is already in the form, so it isn't offered again.
    expect(otherDraft.value).toBeUndefined()
  })

  test('a message that the server rejects for another reason stays in the form', async () => {
    const { submission } = await openPageWithText(MESSAGE)
    vi.mocked(sendMessage).mockRejectedValueOnce(createRejection(ORDINARY_CODE))
    await submission.submit()
    // The error asks the page to show a message, and the page shows its own words instead of the
    // text in the error.
    expect(getToast()).toBe('提交失败')
    expect(submission.text.value).toBe(MESSAGE)
  })
})

describe('saving a draft', () => {
  /** The page closes within this time after a draft was saved. */
  const CLOSING_TIME_MS = 3000

  // Both requests answer `null` by default, so there is neither a text to save nor a draft to
  // clear.
  test('the user cannot save a draft if neither the form nor the server has a text', async () => {
    const { canSaveDraft } = await openWritePage(TEACHER_COURSE)
    expect(canSaveDraft()).toBe(false)
  })

  test('the page says so if the server rejects the draft', async () => {
    const { saveDraft } = await openPageWithText(MESSAGE)
    vi.mocked(saveServerDraft).mockRejectedValueOnce(createRejection(ORDINARY_CODE))
    await saveDraft()
    expect(getToast()).toBe('保存失败')
  })

  test('the page closes a moment after the draft was saved', async () => {
    const { saveDraft } = await openPageWithText(MESSAGE)
    await saveDraft()
    await advanceTime(CLOSING_TIME_MS)
    expect(topPage.value?.path).not.toBe(WRITE_PAGE)
  })

  test('the page stays open if the user submits the text just after saving it as a draft', async () => {
    const { submission, saveDraft } = await openPageWithText(MESSAGE)
    await saveDraft()
    // This response never arrives, so the message is still on its way when the closing time is
    // over. The page must have given up the closing that the saved draft had started.
    const response = createDeferred<null>()
    vi.mocked(sendMessage).mockReturnValueOnce(response.promise)
    void submission.submit()
    await advanceTime(CLOSING_TIME_MS)
    expect(topPage.value?.path).toBe(WRITE_PAGE)
  })

  test('the page stays open if the user goes on writing while the draft is saved, and the new text is kept', async () => {
    const { submission, saveDraft } = await openPageWithText(MESSAGE)
    const response = createDeferred<null>()
    // The response is held back so that the text can change between the request and its success.
    // What the server has saved is then shorter than what the form contains.
    vi.mocked(saveServerDraft).mockReturnValueOnce(response.promise)
    void saveDraft()
    submission.text.value += '后来'
    response.resolve(null)
    await advanceTime()
    expect(getToast()).toBe('草稿保存成功，之后写的内容还没有保存')
    await advanceTime(CLOSING_TIME_MS)
    expect(topPage.value?.path).toBe(WRITE_PAGE)

    // The server now returns the shorter text. The longer one from the phone must win, or the
    // words that were added during the saving would be lost.
    vi.mocked(loadServerDraft).mockResolvedValue({ homeworkContent: MESSAGE })
    const reopenedPage = await openWritePage(TEACHER_COURSE)
    expect(reopenedPage.submission.text.value).toBe(`${MESSAGE}后来`)
  })
})
