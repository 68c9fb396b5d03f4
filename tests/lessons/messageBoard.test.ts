import { beforeEach, describe, expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { RequestError } from '@/apis/http'
import { getTeamHomeworkFunction, getUserLeaveMessage, praiseLesson, saveZarvicMessageLike } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessons'
import { fulfilTask } from '@/apis/reports'
import MessageBoard from '@/features/lessons/board/MessageBoard.vue'
import { getMessageActions } from '@/features/lessons/board/messageActions'
import { useMessageBoard } from '@/features/lessons/board/useMessageBoard'
import { feedback } from '@/platform/feedback'
import { NewDaysTaskType, setCurrentCampaign, storeTaskCodes } from '@/services/campaign'
import { setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/lessons', () => ({
  getTeamHomeworkFunction: vi.fn(),
  getUserLeaveMessage: vi.fn(),
  praiseLesson: vi.fn(),
  saveZarvicMessageLike: vi.fn(),
}))
vi.mock('@/apis/circle', () => ({
  addHomeworkBlacklist: vi.fn(),
}))
vi.mock('@/apis/reports', () => ({ fulfilTask: vi.fn() }))

const LESSON = { pkId: '7', type: 'course' }
const MESSAGE_ID = 1
const LIKED_MESSAGE_ID = 2
/** How many users like each message at first. */
const LIKE_COUNT = 3

const createMessage = (homeworkId: number, fields: Partial<LessonMessage> = {}): LessonMessage => ({
  homeworkId,
  messageUserId: 5,
  nickName: '小鹿',
  writeTime: new Date(2026, 0, 2, 3, 4, 5).getTime(),
  homeworkContent: '学了就用',
  messageUserBePraisedCount: LIKE_COUNT,
  ...fields,
})
const setServerMessages = (...userMessageList: LessonMessage[]) =>
  vi.mocked(getUserLeaveMessage).mockResolvedValue({ userMessageList })

async function openBoard({ isProgrammeLesson = false } = {}) {
  const board = await runInPage(() => useMessageBoard({ ...LESSON, isProgrammeLesson }))
  await vi.waitFor(() => expect(board.list.isFetching.value).toBe(false))
  const getMessage = (id: number) => board.list.rows.value.find(({ homeworkId }) => homeworkId === id)!
  return { ...board, getMessage }
}

beforeEach(() => {
  vi.clearAllMocks()
  feedback.toast = undefined
  setServerMessages(createMessage(MESSAGE_ID), createMessage(LIKED_MESSAGE_ID, { messageUserIfBePraised: true }))
})

describe('likes', () => {
  test('sends one like after a double tap, and adds it to the message', async () => {
    let acceptLike = () => {}
    vi.mocked(praiseLesson).mockReturnValueOnce(
      new Promise((resolve) => {
        acceptLike = () => resolve(true)
      }),
    )
    const { like, getMessage } = await openBoard()
    const firstTap = like(getMessage(MESSAGE_ID))
    await like(getMessage(MESSAGE_ID))
    acceptLike()
    await firstTap
    expect(praiseLesson).toHaveBeenCalledExactlyOnceWith({ pkId: Number(LESSON.pkId), homeworkId: MESSAGE_ID })
    expect(getMessage(MESSAGE_ID)).toMatchObject({
      messageUserBePraisedCount: LIKE_COUNT + 1,
      messageUserIfBePraised: 1,
    })
  })

  test('sends no like for a message that the user has already liked', async () => {
    const { like, getMessage } = await openBoard()
    await like(getMessage(LIKED_MESSAGE_ID))
    expect(feedback.toast?.text).toBe('你已经点过赞了!')
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  test('asks users without a phone number to add one first', async () => {
    const { like, getMessage } = await openBoard()
    setBindTel(false)
    await like(getMessage(MESSAGE_ID))
    await vi.waitFor(() => expect(document.body.textContent).toContain('去绑定'))
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  const rejection = new RequestError('请勿重复操作', 'rejected', { code: 1 })
  test.each([
    { response: 'a rejection', mockResponse: () => vi.mocked(praiseLesson).mockRejectedValueOnce(rejection) },
    { response: 'no data', mockResponse: () => vi.mocked(praiseLesson).mockResolvedValueOnce(null) },
  ])('reports a failure if the server responds with $response', async ({ mockResponse }) => {
    const { like, getMessage } = await openBoard()
    mockResponse()
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast?.text).toBe('点赞失败')
    expect(getMessage(MESSAGE_ID).messageUserBePraisedCount).toBe(LIKE_COUNT)
  })

  test('reports no failure if the server has rejected a like because there already is one', async () => {
    const { like, getMessage } = await openBoard()
    vi.mocked(praiseLesson).mockRejectedValueOnce(rejection)
    setServerMessages(
      createMessage(MESSAGE_ID, { messageUserIfBePraised: 1, messageUserBePraisedCount: LIKE_COUNT + 1 }),
    )
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast).toBeUndefined()
    expect(getMessage(MESSAGE_ID)).toMatchObject({
      messageUserBePraisedCount: LIKE_COUNT + 1,
      messageUserIfBePraised: 1,
    })
  })

  test('shows the network error if it remains unknown whether there is a like', async () => {
    const { like, getMessage } = await openBoard()
    vi.mocked(praiseLesson).mockRejectedValueOnce(rejection)
    vi.mocked(getUserLeaveMessage).mockRejectedValueOnce(new RequestError('网络异常'))
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast?.text).toBe('网络异常')
  })

  test('uses another endpoint for lessons of the branded programme', async () => {
    vi.mocked(saveZarvicMessageLike).mockResolvedValueOnce(true)
    const { like, getMessage } = await openBoard({ isProgrammeLesson: true })
    await like(getMessage(MESSAGE_ID))
    expect(saveZarvicMessageLike).toHaveBeenCalledExactlyOnceWith({ messageId: MESSAGE_ID })
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  test('can be given while the app is still reporting an earlier like to the campaign', async () => {
    setCurrentCampaign('1')
    storeTaskCodes()
    vi.mocked(fulfilTask).mockReturnValue(new Promise(() => {}))
    vi.mocked(praiseLesson).mockResolvedValue(true)
    const { like, getMessage } = await openBoard()
    await like(getMessage(MESSAGE_ID))
    await like(createMessage(3))
    const reportedTasks = vi.mocked(fulfilTask).mock.calls.map(([fields]) => fields?.taskType)
    const { thumbs, oneThumbs } = NewDaysTaskType
    expect(reportedTasks).toEqual([thumbs, oneThumbs, thumbs, oneThumbs])
  })
})

describe('moderation', () => {
  test.each([
    { name: 'a new message', fields: {}, actions: ['comment', 'feature', 'hide', 'block'] },
    {
      name: 'a featured message with a comment',
      fields: { teacherReplay: true, isRecommend: true },
      actions: ['unfeature', 'hide', 'block'],
    },
  ])('offers $actions for $name', ({ fields, actions }) => {
    expect(getMessageActions(createMessage(MESSAGE_ID, fields))).toEqual(actions)
  })

  test('features a message', async () => {
    const { moderate, getMessage } = await openBoard()
    await moderate('feature', getMessage(MESSAGE_ID))
    expect(getMessage(MESSAGE_ID).isRecommend).toBe(true)
    const FEATURE_CODE = 2
    const ABOUT_LESSON = 1
    expect(getTeamHomeworkFunction).toHaveBeenCalledExactlyOnceWith({
      source: ABOUT_LESSON,
      homeworkId: MESSAGE_ID,
      type: FEATURE_CODE,
    })
  })

  test('loads the list again after all messages on screen have been hidden', async () => {
    const { moderate, getMessage } = await openBoard()
    await moderate('hide', getMessage(MESSAGE_ID))
    expect(getUserLeaveMessage).toHaveBeenCalledOnce()
    await moderate('hide', getMessage(LIKED_MESSAGE_ID))
    expect(getUserLeaveMessage).toHaveBeenCalledTimes(2)
  })
})

describe('rows', () => {
  async function renderRows(...messages: LessonMessage[]) {
    setServerMessages(...messages)
    await runInPage(() => undefined, { component: () => h(MessageBoard, { title: '学员作业', ...LESSON }) })
    await vi.waitFor(() => expect(document.querySelector('.message')).not.toBeNull())
    return [...document.querySelectorAll<HTMLElement>('.message')]
  }
  const getText = (row: HTMLElement, selector: string) => row.querySelector(selector)?.textContent

  test('show a message without text, time and likes', async () => {
    const [row] = await renderRows({ homeworkId: MESSAGE_ID, messageUserId: 5 })
    expect(row.querySelector('.like')!.getAttribute('aria-label')).toBe('点赞 0')
    expect(row.querySelector('time')).toBeNull()
  })

  test('show the time', async () => {
    const [row] = await renderRows(createMessage(MESSAGE_ID))
    expect(getText(row, 'time')).toBe('2026-01-02 03:04:05')
  })

  test('leave out hidden messages', async () => {
    const rows = await renderRows(createMessage(1), createMessage(2, { shield: true }))
    expect(rows).toHaveLength(1)
  })

  test.each([
    { name: 'seven characters', nickName: '七个字的名字啊', shownName: '七个字的名字啊' },
    { name: 'eight characters', nickName: '八个字的名字啊啊', shownName: '八个字的名字啊...' },
  ])('show a name of $name as "$shownName"', async ({ nickName, shownName }) => {
    const [row] = await renderRows(createMessage(MESSAGE_ID, { nickName }))
    expect(getText(row, 'b')).toBe(shownName)
  })

  test.each([
    { name: '60 characters', homeworkContent: '六'.repeat(60) },
    { name: '40 emoji, each of which has a length of 2', homeworkContent: '👍'.repeat(40) },
  ])('show a text of $name completely', async ({ homeworkContent }) => {
    const [row] = await renderRows(createMessage(MESSAGE_ID, { homeworkContent }))
    expect(getText(row, '.text')).toBe(homeworkContent)
    expect(row.querySelector('.fold')).toBeNull()
  })

  test('collapse a longer text until the user expands it', async () => {
    const homeworkContent = '长'.repeat(61)
    const [row] = await renderRows(createMessage(MESSAGE_ID, { homeworkContent }))
    expect(getText(row, '.text')).toBe(`${'长'.repeat(60)}...`)
    row.querySelector<HTMLElement>('.fold')!.click()
    await nextTick()
    expect(getText(row, '.text')).toBe(homeworkContent)
  })
})
