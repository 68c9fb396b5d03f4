import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import {
  getTeamHomeworkFunction,
  getUserLeaveMessage,
  saveOrUpdateHomeworkStaging,
  selectHomeworkStaging,
  submitLesson,
} from '@/apis/study'
import { getOpenPages, usePage, type Query } from '@/navigation'
import { useLessonMessage } from '@/pages/home/replyMessage/useLessonMessage'
import { useTeacherComment } from '@/pages/home/replyMessage/useTeacherComment'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { runInPage } from '../support/runInPage'

vi.mock('@/services/posts/ownPosts', () => ({ loadOwnHomework: async () => [] }))
vi.mock('@/apis/study', () => ({
  getTeamHomeworkFunction: vi.fn(),
  getUserLeaveMessage: vi.fn(),
  saveOrUpdateHomeworkStaging: vi.fn(),
  selectHomeworkStaging: vi.fn(),
  submitLesson: vi.fn(),
}))
const PATH = 'pages/home/replyMessage/replyMessage'
const open = (query: Query, use: typeof useLessonMessage | typeof useTeacherComment = useLessonMessage) =>
  runInPage(() => use(usePage().query), { path: PATH, query })
const said = () => feedback.toast?.text

beforeEach(() => {
  for (const call of [saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson])
    vi.mocked(call).mockReset().mockResolvedValue(null)
  vi.useFakeTimers()
  storage.clear()
})
afterEach(() => vi.useRealTimers())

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
  const { text, submit } = (await open(query as unknown as Query)).writer
  text.value = `  ${'字'.repeat(least - 1)}\n `
  await submit()
  expect([said(), vi.mocked(submitLesson).mock.calls.length]).toEqual([words, 0])
  text.value += '字'
  await submit()
  expect([said(), text.value]).toEqual(['提交成功', ''])
  const sent = vi.mocked(submitLesson).mock.calls.map(([fields]) => fields)
  expect(sent).toEqual([{ ...body, content: `${'字'.repeat(least - 1)}\n 字` }])
})

const words = '孩子今天自己收拾了书包，我在旁边数到了一百。'
const teachers: Query = { id: '2041', type: 'course', teacher: '102' }

test('the draft of another phone is offered, whatever was typed before it came', async () => {
  vi.mocked(selectHomeworkStaging).mockRejectedValueOnce(new RequestError('网络异常'))
  const { writer } = await open(teachers)
  expect(writer.serverDraft.error.value?.msg).toBe('网络异常')
  writer.text.value = '孩'
  vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: words })
  await writer.serverDraft.reload()
  expect([writer.text.value, writer.otherDraft.value]).toEqual(['孩', words])
  expect((await open(teachers)).writer.otherDraft.value).toBe(words)
})

test('refused words are shown, and the text stays for mending; any other refusal is a failure', async () => {
  const { text, rejectedText, submit, otherDraft } = (await open(teachers)).writer
  text.value = `${words}加微信`
  vi.mocked(submitLesson)
    .mockRejectedValueOnce(new RequestError('内容不合适', 'rejected', { code: 370042, isSilent: true }))
    .mockRejectedValueOnce(new RequestError('课程不存在', 'rejected', { code: 1, isSilent: true }))
  vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: text.value, sensitiveWord: ['加微信'] })
  await submit()
  expect([rejectedText.value?.words, text.value, otherDraft.value]).toEqual([['加微信'], `${words}加微信`, undefined])
  await submit()
  expect([said(), text.value]).toEqual(['提交失败', `${words}加微信`])
})

test('a saved draft leads back, unless somebody writes on, and an empty one throws it away', async () => {
  const { writer, saveDraft, canSaveDraft } = await open(teachers)
  const { text } = writer
  expect(canSaveDraft()).toBe(false)
  text.value = words
  vi.mocked(saveOrUpdateHomeworkStaging).mockRejectedValueOnce(
    new RequestError('不行', 'rejected', { code: 1, isSilent: true }),
  )
  await saveDraft()
  expect(said()).toBe('保存失败')

  vi.mocked(saveOrUpdateHomeworkStaging).mockReturnValueOnce(new Promise((done) => setTimeout(done, 3000)))
  void saveDraft()
  text.value += '后来'
  await vi.advanceTimersByTimeAsync(6000)
  expect([said(), getOpenPages().at(-1)!.path]).toEqual([undefined, PATH])
  vi.mocked(selectHomeworkStaging).mockResolvedValue({ homeworkContent: words })
  expect((await open(teachers)).writer.text.value).toBe(`${words}后来`)

  const again = await open(teachers)
  again.writer.text.value = ''
  expect(again.canSaveDraft()).toBe(true)
  await again.saveDraft()
  expect([said(), vi.mocked(saveOrUpdateHomeworkStaging).mock.lastCall]).toMatchObject([
    '草稿已清空',
    [{ content: '' }],
  ])
})

test('a remark has no draft on the server, and after a lost answer its message tells whether it stands', async () => {
  const { writer, saveDraft } = await open(
    { homeworkId: '9', zarvic: '2', id: '7102', type: 'team' },
    useTeacherComment,
  )
  const { text, submit } = writer
  await submit()
  expect(said()).toBe('点评内容不能为空')
  text.value = '写得真好'
  await saveDraft()
  expect([said(), vi.mocked(saveOrUpdateHomeworkStaging).mock.calls.length]).toEqual(['点评不支持保存草稿', 0])

  vi.mocked(getTeamHomeworkFunction).mockRejectedValue(new RequestError('网络异常', 'responseLost'))
  const message = { homeworkId: 9, messageUserId: 5, teacherContent: '' }
  vi.mocked(getUserLeaveMessage).mockResolvedValue({ userMessageList: [message] })
  await submit()
  expect([said(), text.value]).toEqual(['网络异常，还没有提交成功，请再试一次', '写得真好'])
  message.teacherContent = '写得真好'
  await submit()
  expect([said(), vi.mocked(getTeamHomeworkFunction).mock.calls.length]).toEqual(['提交成功', 1])
  expect(vi.mocked(getTeamHomeworkFunction).mock.lastCall?.[0]).toEqual({
    type: 1,
    homeworkId: '9',
    content: '写得真好',
    source: 2,
  })
})
