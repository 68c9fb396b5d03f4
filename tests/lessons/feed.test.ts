/*
 * Checks the message board below a lesson: liking, moderating and drawing messages. Most tests
 * call `useMessageFeed` directly and compare its rows with the requests it sent, while two mount
 * `MessageFeed` and read the page. The requests are mocked, and `getUserLeaveMessage` decides
 * which messages a load or reload finds. The toast is shared state, so tests that expect no new
 * message clear it first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { fulfilTask } from '@/apis/campaign'
import type { FeedMessage } from '@/apis/records/lessons'
import { RequestError } from '@/apis/http'
import { getTeamHomeworkFunction, getUserLeaveMessage, praiseLesson, saveZarvicMessageLike } from '@/apis/study'
import { getMessageActions } from '@/features/lessons/board/messageActions'
import MessageFeed from '@/features/lessons/board/MessageFeed.vue'
import { useMessageFeed } from '@/features/lessons/board/useMessageFeed'
import { feedback } from '@/platform/feedback'
import { storeTaskCodes, setCurrentCampaign } from '@/services/campaign'
import { setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/study', () => ({
  getTeamHomeworkFunction: vi.fn(),
  getUserLeaveMessage: vi.fn(),
  praiseLesson: vi.fn(),
  saveZarvicMessageLike: vi.fn(),
  addHomeworkBlacklist: vi.fn(),
}))
vi.mock('@/apis/campaign', () => ({ fulfilTask: vi.fn() }))
/**
 * Three likes are the starting point for the counts below, so a successful like shows 4. The date
 * is built in local time, where month 0 is January, so the drawn time is the same in every time
 * zone.
 */
const message = (homeworkId: number, more: Partial<FeedMessage> = {}): FeedMessage => ({
  homeworkId,
  messageUserId: 5,
  nickName: '小鹿',
  writeTime: new Date(2026, 0, 2, 3, 4, 5).getTime(),
  homeworkContent: '学了就用',
  messageUserBePraisedCount: 3,
  ...more,
})
const answer = vi.mocked(getUserLeaveMessage)
const like = vi.mocked(praiseLesson)
const said = () => feedback.toast?.text
const open = async (isProgrammeLesson = false) => {
  const feed = await runInPage(() => useMessageFeed({ pkId: '7', type: 'course', isProgrammeLesson }))
  await vi.waitFor(() => expect(feed.list.isFetching.value).toBe(false))
  // Looks the row up anew on each call, because a reload can replace the rows. A row kept in a
  // variable could show an outdated count.
  return { ...feed, row: (id: number) => feed.list.rows.value.find(({ homeworkId }) => homeworkId === id)! }
}

beforeEach(() => {
  vi.clearAllMocks()
  // Message 1 can still be liked; message 2 has been liked already.
  answer.mockResolvedValue({ userMessageList: [message(1), message(2, { messageUserIfBePraised: true })] })
})

test('a like counts once, one at a time, and is never taken back', async () => {
  const feed = await open()
  let arrive = () => {}
  // Keeps the first like waiting until `arrive` is called. The second like of the same row happens
  // in between and has to finish without a request of its own.
  like.mockReturnValueOnce(
    new Promise((done) => {
      arrive = () => done(true)
    }),
  )
  const first = feed.like(feed.row(1))
  await feed.like(feed.row(1))
  arrive()
  await first
  // One request for two taps, and the count goes from 3 to 4. The lesson id was given as the text
  // `7` but is sent as a number.
  expect([like.mock.calls, feed.row(1).messageUserBePraisedCount, feed.row(1).messageUserIfBePraised]).toEqual([
    [[{ pkId: 7, homeworkId: 1 }]],
    4,
    1,
  ])
  await feed.like(feed.row(2))
  expect([like.mock.calls.length, feedback.toast?.text]).toEqual([1, '你已经点过赞了!'])
  // Without a bound phone, the like leads to the prompt to bind one, and no further request is
  // sent.
  setBindTel(false)
  await feed.like(message(3))
  await vi.waitFor(() => expect(document.body.textContent).toContain('去绑定'))
  expect(like).toHaveBeenCalledOnce()
})

test('a refused like says so, unless the message turns out to be liked already; the programme has likes of its own', async () => {
  const feed = await open(true)
  // The answers are used in order: a refusal, an empty answer, and then the refusal of a repeated
  // like for every later call. The first two fill the loop below, where both count as failures and
  // leave the count at 3.
  vi.mocked(saveZarvicMessageLike)
    .mockRejectedValueOnce(new RequestError('操作太频繁', 'rejected', { code: 1 }))
    .mockResolvedValueOnce(null)
    .mockRejectedValue(new RequestError('请勿重复操作', 'rejected', { code: 1 }))
  for (const answered of ['a refusal', 'nothing']) {
    feedback.toast = undefined
    await feed.like(feed.row(1))
    expect([said(), feed.row(1).messageUserBePraisedCount], answered).toEqual(['点赞失败', 3])
  }
  // After a refusal the feed asks for the messages again to see whether the like exists. Here that
  // request fails too, so the user sees the network error instead of a failed like.
  answer.mockRejectedValueOnce(new RequestError('网络异常'))
  await feed.like(feed.row(1))
  expect(said(), 'nobody knows').toBe('网络异常')
  // Now the reloaded message is already liked. The row takes over the count of 4 from the server,
  // and no toast appears.
  answer.mockResolvedValue({
    userMessageList: [message(1, { messageUserIfBePraised: 1, messageUserBePraisedCount: 4 })],
  })
  feedback.toast = undefined
  await feed.like(feed.row(1))
  expect([
    vi.mocked(saveZarvicMessageLike).mock.lastCall,
    feed.row(1).messageUserBePraisedCount,
    feed.row(1).messageUserIfBePraised,
    said(),
  ]).toEqual([[{ messageId: 1 }], 4, 1, undefined])
})

test('a slow report to the campaign holds up no further like', async () => {
  const feed = await open()
  like.mockResolvedValue(true)
  setCurrentCampaign('1')
  storeTaskCodes()
  // This report never finishes. If `like` waited for it, the next line would hang until the test
  // times out.
  vi.mocked(fulfilTask).mockReturnValue(new Promise(() => {}))
  await feed.like(feed.row(1))
  await feed.like(message(3))
  // Each like reports the task types 5 and 10, so two likes make four reports.
  expect(vi.mocked(fulfilTask).mock.calls.map(([fields]) => fields?.taskType)).toEqual([5, 10, 5, 10])
})

test('a message without text, time or likes is still drawn, and an emoji counts as one letter', async () => {
  // The first message has only its ids. The 40 emojis of the second take up 80 UTF-16 units, so
  // counting with `length` would exceed the limit of 60 and fold the text.
  answer.mockResolvedValue({
    userMessageList: [{ homeworkId: 1, messageUserId: 5 }, message(2, { homeworkContent: '👍'.repeat(40) })],
  })
  await runInPage(() => undefined, { component: () => h(MessageFeed, { title: '热门评论', pkId: 7, type: 'team' }) })
  await vi.waitFor(() => expect(document.querySelectorAll('.message')).toHaveLength(2))
  expect(document.querySelector('.like')!.getAttribute('aria-label')).toBe('点赞 0')
  expect(document.querySelector('.message')!.querySelector('time')).toBeNull()
  expect(document.querySelector('.fold')).toBeNull()
})

test('who looks after the messages may do what fits, and an empty board is loaded afresh', async () => {
  // A message that a teacher has answered can't be commented on again, and a featured one offers
  // to undo that instead of featuring it.
  expect([
    getMessageActions(message(1)),
    getMessageActions(message(1, { teacherReplay: true, isRecommend: true })),
  ]).toEqual([
    ['comment', 'feature', 'shield', 'block'],
    ['unfeature', 'shield', 'block'],
  ])
  const feed = await open()
  await feed.moderate('feature', feed.row(1))
  expect([feed.row(1).isRecommend, vi.mocked(getTeamHomeworkFunction).mock.lastCall]).toEqual([
    true,
    [{ source: 1, homeworkId: 1, type: 2 }],
  ])
  // Hiding message 1 leaves message 2 on the board, so nothing is loaded. Hiding message 2 empties
  // the board, which causes the second load.
  await feed.moderate('shield', feed.row(1))
  expect(answer).toHaveBeenCalledOnce()
  await feed.moderate('shield', feed.row(2))
  expect(answer).toHaveBeenCalledTimes(2)
})

test('long texts and names are cut, hidden messages are left out', async () => {
  // The first two messages sit on either side of the limits: 60 and 61 characters of text, 7 and 8
  // of the name. The third is hidden, so two rows are drawn.
  answer.mockResolvedValue({
    userMessageList: [
      message(1, { homeworkContent: '六'.repeat(60), nickName: '七个字的名字啊' }),
      message(2, { homeworkContent: '长'.repeat(61), nickName: '八个字的名字啊啊' }),
      message(3, { shield: true }),
    ],
  })
  await runInPage(() => undefined, { component: () => h(MessageFeed, { title: '学员作业', pkId: 7, type: 'course' }) })
  const rows = () => [...document.querySelectorAll<HTMLElement>('.message')]
  await vi.waitFor(() => expect(rows()).toHaveLength(2))
  const [whole, cut] = rows()
  expect([
    whole.querySelector('b')!.textContent,
    whole.querySelector('.text')!.textContent,
    whole.querySelector('.fold'),
  ]).toEqual(['七个字的名字啊', '六'.repeat(60), null])
  expect([cut.querySelector('b')!.textContent, cut.querySelector('.text')!.textContent]).toEqual([
    '八个字的名字啊...',
    `${'长'.repeat(60)}...`,
  ])
  cut.querySelector<HTMLElement>('.fold')!.click()
  // Vue updates the page asynchronously, so the full text appears only after this tick.
  await nextTick()
  expect([cut.querySelector('.text')!.textContent, cut.querySelector('time')!.textContent]).toEqual([
    '长'.repeat(61),
    '2026-01-02 03:04:05',
  ])
})
