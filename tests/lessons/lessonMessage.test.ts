import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson } from '@/apis/lessons'
import { topPage, usePage, type Query } from '@/navigation'
import { useLessonMessage } from '@/pages/home/replyMessage/useLessonMessage'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/services/posts/ownPosts', () => ({ loadOwnHomework: async () => [] }))
vi.mock('@/apis/lessons', () => ({
  getUserLeaveMessage: vi.fn(),
  saveOrUpdateHomeworkStaging: vi.fn(),
  selectHomeworkStaging: vi.fn(),
  submitLesson: vi.fn(),
}))

const WRITE_PAGE = 'pages/home/replyMessage/replyMessage'
const TEACHER_COURSE: Query = { id: '2041', type: 'course', teacher: '102' }
/** Long enough for the course of a teacher. */
const MESSAGE = '孩子今天自己收拾了书包，我在旁边数到了一百。'

const openWritePage = (query: Query) => runInPage(() => useLessonMessage(usePage().query), { path: WRITE_PAGE, query })
const getToast = () => feedback.toast?.text
const rejection = (msg: string, code: number) => new RequestError(msg, 'rejected', { code, isSilent: true })

beforeEach(() => {
  for (const request of [saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson]) {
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
  minLength: number
  /** What the app sends besides the text. */
  fields: object
}
test.each<LessonCase>([
  {
    lesson: 'an article',
    query: { id: '1', type: 'article' },
    minLength: 100,
    fields: { pkId: '1', type: 'article', postRight: 1 },
  },
  {
    lesson: 'the course of a teacher',
    query: { id: '1', type: 'course', teacher: '7' },
    minLength: 15,
    fields: { pkId: '1', type: 'course', postRight: 1 },
  },
  {
    lesson: 'a course of the platform',
    query: { id: '1', type: 'course', teacher: '1' },
    minLength: 100,
    fields: { pkId: '1', type: 'course', postRight: 1 },
  },
  {
    lesson: 'a team course',
    query: { id: '1', type: 'team' },
    minLength: 100,
    fields: { pkId: '1', type: 'team', postRight: 0 },
  },
  {
    lesson: 'a camp lesson',
    query: { id: '1', type: 'course', types: 'zarvic' },
    minLength: 100,
    fields: { pkId: '1', type: 'zarvic', postRight: 1 },
  },
])('a message about $lesson needs $minLength characters', async ({ query, minLength, fields }) => {
  const { text, submit } = (await openWritePage(query)).submission
  const tooShort = '字'.repeat(minLength - 1)
  const spaceBefore = '  '
  const lineBreakAfter = '\n '

  text.value = spaceBefore + tooShort + lineBreakAfter
  await submit()
  expect(getToast()).toBe(`留言不能少于${minLength}字`)
  expect(submitLesson).not.toHaveBeenCalled()

  text.value += '字'
  await submit()
  expect(getToast()).toBe('提交成功')
  expect(text.value).toBe('')
  expect(vi.mocked(submitLesson).mock.calls.map(([sentFields]) => sentFields)).toEqual([
    { ...fields, content: `${tooShort}${lineBreakAfter}字` },
  ])
})

describe('a draft from the server', () => {
  test('is offered after a failed request was repeated, and keeps what the user has typed', async () => {
    vi.mocked(selectHomeworkStaging).mockRejectedValueOnce(new RequestError('网络异常'))
    const { submission } = await openWritePage(TEACHER_COURSE)
    expect(submission.serverDraft.error.value?.msg).toBe('网络异常')

    submission.text.value = '孩'
    vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: MESSAGE })
    await submission.serverDraft.reload()
    expect(submission.text.value).toBe('孩')
    expect(submission.otherDraft.value).toBe(MESSAGE)

    const reopenedPage = await openWritePage(TEACHER_COURSE)
    expect(reopenedPage.submission.otherDraft.value).toBe(MESSAGE)
  })

  test('is deleted when the user saves an empty text', async () => {
    vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: MESSAGE })
    const { submission, canSaveDraft, saveDraft } = await openWritePage(TEACHER_COURSE)
    submission.text.value = ''
    expect(canSaveDraft()).toBe(true)
    await saveDraft()
    expect(getToast()).toBe('草稿已清空')
    expect(vi.mocked(saveOrUpdateHomeworkStaging).mock.lastCall).toMatchObject([{ content: '' }])
  })
})

describe('a rejected message', () => {
  test('stays in the form, with the words that the server has rejected', async () => {
    const { text, rejectedText, submit, otherDraft } = (await openWritePage(TEACHER_COURSE)).submission
    text.value = `${MESSAGE}加微信`
    vi.mocked(submitLesson).mockRejectedValueOnce(rejection('内容不合适', RESPONSE_CODE.SENSITIVE_WORDS))
    vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: text.value, sensitiveWord: ['加微信'] })
    await submit()
    expect(rejectedText.value?.sensitiveWords).toEqual(['加微信'])
    expect(text.value).toBe(`${MESSAGE}加微信`)
    expect(otherDraft.value).toBeUndefined()
  })

  test('stays in the form if the server rejects it for another reason', async () => {
    const { text, submit } = (await openWritePage(TEACHER_COURSE)).submission
    text.value = MESSAGE
    vi.mocked(submitLesson).mockRejectedValueOnce(rejection('课程不存在', 1))
    await submit()
    expect(getToast()).toBe('提交失败')
    expect(text.value).toBe(MESSAGE)
  })
})

describe('saving a draft', () => {
  test('is impossible without a text', async () => {
    const { canSaveDraft } = await openWritePage(TEACHER_COURSE)
    expect(canSaveDraft()).toBe(false)
  })

  test('shows a message if the server rejects the draft', async () => {
    const { submission, saveDraft } = await openWritePage(TEACHER_COURSE)
    submission.text.value = MESSAGE
    vi.mocked(saveOrUpdateHomeworkStaging).mockRejectedValueOnce(rejection('不行', 1))
    await saveDraft()
    expect(getToast()).toBe('保存失败')
  })

  test('leaves the page open if the user goes on writing, and keeps the new text', async () => {
    const { submission, saveDraft } = await openWritePage(TEACHER_COURSE)
    submission.text.value = MESSAGE
    vi.mocked(saveOrUpdateHomeworkStaging).mockReturnValueOnce(new Promise((resolve) => setTimeout(resolve, 3000)))
    void saveDraft()
    submission.text.value += '后来'
    await advanceTime(3000)
    expect(getToast()).toBe('草稿保存成功，之后写的内容还没有保存')
    await advanceTime(3000)
    expect(topPage.value?.path).toBe(WRITE_PAGE)

    vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: MESSAGE })
    const reopenedPage = await openWritePage(TEACHER_COURSE)
    expect(reopenedPage.submission.text.value).toBe(`${MESSAGE}后来`)
  })
})
