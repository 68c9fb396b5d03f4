/*
 * Tests the form in which users write messages and comments, from typing to sending, with mocks in
 * place of the requests. A test opens the form with a query, changes the returned refs as a user
 * would, and reads the toast, the calls and the stored text. The storage connects two openings of
 * the same query within a test, and is cleared before the next test. The requests succeed with
 * `null` by default. Many tests let one call fail and then try again, which shows that nothing was
 * lost.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { RequestError } from '@/apis/http'
import { getTeamHomeworkFunction, saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson } from '@/apis/study'
import { pages, usePage, type Query } from '@/navigation'
import { useMessage } from '@/pages/home/replyMessage/useMessage'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { onPage } from '../support/onPage'

vi.mock('@/apis/study', () => ({
  getTeamHomeworkFunction: vi.fn(),
  saveOrUpdateHomeworkStaging: vi.fn(),
  selectHomeworkStaging: vi.fn(),
  submitLesson: vi.fn(),
}))
const PATH = 'pages/home/replyMessage/replyMessage'
/**
 * The query decides what is written: with `id` and `type` it is a message about a lesson, with
 * `homeworkId` a comment on homework.
 */
const open = (query: Query) => onPage(() => useMessage(usePage().query), { path: PATH, query })
const said = () => feedback.toast?.text

beforeEach(() => {
  // The reset also removes failures that were meant for one call, so they can't reach the next
  // test.
  for (const call of [getTeamHomeworkFunction, saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson])
    vi.mocked(call).mockReset().mockResolvedValue(null)
  vi.useFakeTimers()
  storage.clear()
})
afterEach(() => vi.useRealTimers())

// The columns are the name, the query, the minimum length, the refusal that the user reads, and
// the fields that are sent besides the text.
test.each([
  [
    'another lesson',
    { id: '1', type: 'article' },
    100,
    '留言不能少于100字',
    { pkId: '1', type: 'article', postRight: 1 },
  ],
  [
    'a teacher’s course',
    { id: '1', type: 'course', teacher: '7' },
    15,
    '留言不能少于15字',
    { pkId: '1', type: 'course', postRight: 1 },
  ],
  [
    'the platform’s course',
    { id: '1', type: 'course', teacher: '1' },
    100,
    '留言不能少于100字',
    { pkId: '1', type: 'course', postRight: 1 },
  ],
  ['a team', { id: '1', type: 'team' }, 100, '留言不能少于100字', { pkId: '1', type: 'team', postRight: 0 }],
  [
    'the programme',
    { id: '1', type: 'course', types: 'zarvic' },
    100,
    '留言不能少于100字',
    { pkId: '1', type: 'zarvic', postRight: 1 },
  ],
])('a message about %s is long enough, without the blanks around it', async (_, query, least, words, body) => {
  const { text, submit } = await open(query as unknown as Query)
  // For a teacher’s course, these are 14 characters and 4 blanks. The total of 18 would pass the
  // minimum of 15 if the blanks counted.
  text.value = `  ${'字'.repeat(least - 1)}\n `
  await submit()
  expect([said(), vi.mocked(submitLesson).mock.calls.length]).toEqual([words, 0])
  // The new character comes after the line break and the blank, which now lie inside the text and
  // are kept. For a teacher’s course, 17 characters are sent. The form still contains them
  // afterwards, so the expectation can use its text.
  text.value += '字'
  await submit()
  expect(said()).toBe('提交成功')
  expect(submitLesson).toHaveBeenCalledWith({ ...body, content: text.value.trim() })
})

const words = '孩子今天自己收拾了书包，我在旁边数到了一百。'
const teachers: Query = { id: '2041', type: 'course', teacher: '102' }

test('what was typed stays until it is sent, and nothing stored takes its place', async () => {
  const first = await open(teachers)
  first.text.value = words
  // The old draft appears on the server after the first opening, so the second opening has to
  // choose between it and the typed text.
  vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: '很久以前存的草稿' })
  const again = await open(teachers)
  await nextTick()
  expect(again.text.value).toBe(words)

  vi.mocked(submitLesson).mockRejectedValueOnce(new RequestError('网络异常'))
  await again.submit()
  expect([said(), again.sent.value, again.text.value]).toEqual(['提交失败', false, words])
  // The failure applied to one call, so the same text is sent successfully now. After that, the
  // phone must have forgotten it.
  await again.submit()
  expect((await open(teachers)).text.value).not.toBe(words)
})

test('refused words are shown half a second later, and the text stays for mending', async () => {
  const { text, refused, submit } = await open(teachers)
  text.value = `${words}加微信`
  vi.mocked(submitLesson).mockRejectedValueOnce(new RequestError('内容不合适', { code: 370042, told: true }))
  vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: text.value, sensitiveWord: ['加微信'] })
  await submit()
  // The message of the server is shown at once, but the list of refused words is still empty,
  // because it is loaded separately and later.
  expect([said(), refused.value.words]).toEqual(['内容不合适', []])
  // The user already corrects the text during the half second. The answer that arrives then must
  // fill in the words without bringing the old text back.
  text.value = words
  await vi.advanceTimersByTimeAsync(500)
  expect([refused.value.words, text.value]).toEqual([['加微信'], words])
})

test('a comment has no draft on the server, and one that failed stays', async () => {
  const { text, submit, save } = await open({ homeworkId: '9', zarvic: '2' })
  expect(selectHomeworkStaging).not.toHaveBeenCalled()
  await submit()
  expect(said()).toBe('点评内容不能为空')
  text.value = '写得真好'
  await save()
  // The attempt ends with a toast, and no request for a draft is sent.
  expect([said(), vi.mocked(saveOrUpdateHomeworkStaging).mock.calls.length]).toEqual(['点评不支持保存草稿', 0])
  vi.mocked(getTeamHomeworkFunction).mockRejectedValueOnce(new RequestError('该留言已被删除', { code: 1, told: true }))
  await submit()
  // Two seconds are enough to notice a page that closes by mistake after the failure.
  await vi.advanceTimersByTimeAsync(2000)
  expect([text.value, pages().at(-1)!.path]).toEqual(['写得真好', PATH])
  await submit()
  // The value of `zarvic` in the query arrives as the number 2 in `source`.
  expect(getTeamHomeworkFunction).toHaveBeenLastCalledWith({ type: 1, homeworkId: '9', content: '写得真好', source: 2 })
})

test('a draft that the server keeps needn’t stay on the phone', async () => {
  const { text, save } = await open(teachers)
  text.value = words
  vi.mocked(saveOrUpdateHomeworkStaging).mockRejectedValueOnce(new RequestError('网络异常'))
  await save()
  expect(said()).toBe('保存失败')
  await save()
  // The typed text is kept under keys with this prefix. Once the server has the draft, none of
  // them may remain.
  expect([said(), storage.keys().filter((key) => key.startsWith('writing:'))]).toEqual(['草稿保存成功', []])
})

test('what is typed while a draft is being saved stays, on the page and on the phone', async () => {
  const { text, save, sent } = await open(teachers)
  text.value = words
  // The answer takes 3 seconds, so the text below is added while the request is still running.
  vi.mocked(saveOrUpdateHomeworkStaging).mockReturnValueOnce(new Promise((done) => setTimeout(done, 3000)))
  void save()
  text.value += '后来'
  // This covers the 3 seconds of the request and 2 more in which the page could close.
  await vi.advanceTimersByTimeAsync(5000)
  expect([sent.value, pages().at(-1)!.path]).toEqual([false, PATH])
  expect((await open(teachers)).text.value).toBe(`${words}后来`)
})

test('a draft that didn’t load can be asked for again, and one that the phone has no room for is told', async () => {
  vi.mocked(selectHomeworkStaging)
    .mockRejectedValueOnce(new RequestError('网络异常'))
    .mockResolvedValue({ homeworkContent: words })
  const { text, staged, unkept } = await open(teachers)
  expect(staged.failure.value?.msg).toBe('网络异常')
  await staged.reload()
  // Nothing was typed, so the loaded draft goes into the form, and the earlier failure is cleared.
  expect([text.value, staged.failure.value, unkept.value]).toEqual([words, undefined, false])

  // A result of `false` means that the text couldn't be stored.
  const full = vi.spyOn(storage, 'set').mockReturnValue(false)
  text.value += '又'
  // The text is stored during the assignment itself, so the spy can be removed directly after it.
  full.mockRestore()
  expect(unkept.value).toBe(true)
})
