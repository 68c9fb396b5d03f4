/** Tests the list of messages below a lesson: likes, and the actions of moderators. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { moderateMessage, loadMessages, praiseLesson, saveZarvicMessageLike } from '@/apis/lessons'
import { MESSAGE_SOURCE, MODERATION_TYPE, type LessonMessage } from '@/apis/records/lessonMessages'
import { fulfilTask } from '@/apis/reports'
import { getMessageActions } from '@/features/lessons/board/messageActions'
import { useMessageBoard } from '@/features/lessons/board/useMessageBoard'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { NewDaysTaskType, setCurrentCampaign, storeTaskCodes } from '@/services/campaign'
import { setHasPhone } from '@/store/session'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

// Vitest moves these mocks above the imports, so the board gets the fakes too. The factory
// replaces the whole module: a function of it that the board calls but that isn't listed here
// would make the test fail.
vi.mock('@/apis/lessons', () => ({
  moderateMessage: vi.fn(),
  loadMessages: vi.fn(),
  praiseLesson: vi.fn(),
  saveZarvicMessageLike: vi.fn(),
}))
vi.mock('@/apis/reports', () => ({ fulfilTask: vi.fn() }))

const LESSON = { pkId: '7', type: 'course' }
const MESSAGE_ID = 1
const LIKED_MESSAGE_ID = 2

/** How many users like each message at first. */
const LIKE_COUNT = 3

/** The server rejects a like if there already is one, but also for other reasons. */
const rejection = new RequestError('请勿重复操作', 'rejected', { code: 1 })

/**
 * `messageUserIfBePraised` is left out by default, so a message counts as not yet liked. `fields`
 * is spread last and therefore wins over the defaults.
 */
const createMessage = (homeworkId: number, fields: Partial<LessonMessage> = {}): LessonMessage => ({
  homeworkId,
  messageUserId: 5,
  messageUserBePraisedCount: LIKE_COUNT,
  ...fields,
})
/**
 * Sets the answer to every later load until the next call. An answer queued with a `Once` method
 * is used up first.
 */
const setServerMessages = (...userMessageList: LessonMessage[]) =>
  vi.mocked(loadMessages).mockResolvedValue({ userMessageList })

/**
 * Waits until the first load is done, because `getMessage` finds nothing in an empty list. Answers
 * meant for a second load must be set after this function, or the first load would take them.
 */
async function openBoard({ isProgrammeLesson = false } = {}) {
  const board = await runInPage(() => useMessageBoard({ ...LESSON, isProgrammeLesson }))
  await vi.waitFor(() => expect(board.list.isFetching.value).toBe(false))
  // Looks in the current rows on each call, so assertions see a list that has been loaded again or
  // changed in the meantime. For an id that isn't in the list, the result is undefined despite the
  // type.
  const getMessage = (id: number) => board.list.rows.value.find(({ homeworkId }) => homeworkId === id)!
  return { ...board, getMessage }
}

/** Makes the user take part in a campaign, to which the app then reports likes. */
function joinCampaign() {
  setCurrentCampaign('1')
  storeTaskCodes()
}

// The reset also removes the answers of the mocks, so the default messages have to be set after
// it. The toast is cleared because one test expects that none appears.
beforeEach(() => {
  vi.resetAllMocks()
  storage.clear()
  feedback.toast = undefined
  setServerMessages(createMessage(MESSAGE_ID), createMessage(LIKED_MESSAGE_ID, { messageUserIfBePraised: true }))
})

describe('likes', () => {
  test('a double tap sends one like, and adds it to the message', async () => {
    const response = createDeferred<boolean>()
    vi.mocked(praiseLesson).mockReturnValueOnce(response.promise)
    const { like, getMessage } = await openBoard()
    const firstTap = like(getMessage(MESSAGE_ID))
    // The response to the first tap is still open here. The second call has to return without
    // waiting for it, since the response is only resolved on the next line.
    await like(getMessage(MESSAGE_ID))
    response.resolve(true)
    await firstTap
    expect(praiseLesson).toHaveBeenCalledExactlyOnceWith({ pkId: Number(LESSON.pkId), homeworkId: MESSAGE_ID })
    expect(getMessage(MESSAGE_ID)).toMatchObject({
      messageUserBePraisedCount: LIKE_COUNT + 1,
      messageUserIfBePraised: true,
    })
  })

  test('the app sends no like for a message that the user has already liked', async () => {
    const { like, getMessage } = await openBoard()
    await like(getMessage(LIKED_MESSAGE_ID))
    expect(feedback.toast?.text).toBe('你已经点过赞了!')
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  test('users without a phone number are asked to add one before they can like a message', async () => {
    const { like, getMessage } = await openBoard()
    setHasPhone(false)
    await like(getMessage(MESSAGE_ID))
    // `like` has already returned although nobody has answered the question about the phone
    // number.
    await vi.waitFor(() => expect(document.body.textContent).toContain('去绑定'))
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  // In both cases `loadMessages` still returns the message without a like, so the rejection can't
  // mean that the like exists. The toast has its own text and doesn't repeat that of the
  // rejection.
  test.each([
    { name: 'a rejection', respond: () => Promise.reject(rejection) },
    { name: 'no data', respond: async () => null },
  ])('a message says that the like has failed if the server responds with $name', async ({ respond }) => {
    const { like, getMessage } = await openBoard()
    vi.mocked(praiseLesson).mockImplementationOnce(respond)
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast?.text).toBe('点赞失败')
    expect(getMessage(MESSAGE_ID).messageUserBePraisedCount).toBe(LIKE_COUNT)
  })

  test('no message appears if the server has rejected a like because there already is one', async () => {
    const { like, getMessage } = await openBoard()
    vi.mocked(praiseLesson).mockRejectedValueOnce(rejection)
    // Set after the board has opened with an unliked message. Otherwise `like` would stop at once,
    // as it does for messages that are already liked.
    setServerMessages(
      createMessage(MESSAGE_ID, { messageUserIfBePraised: true, messageUserBePraisedCount: LIKE_COUNT + 1 }),
    )
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast).toBeUndefined()
    // The count of 4 is the one from the server. If the app also added its own like to it, the
    // result would be 5.
    expect(getMessage(MESSAGE_ID)).toMatchObject({
      messageUserBePraisedCount: LIKE_COUNT + 1,
      messageUserIfBePraised: true,
    })
  })

  test('the network error is shown if the app cannot find out whether the server has the like', async () => {
    const { like, getMessage } = await openBoard()
    vi.mocked(praiseLesson).mockRejectedValueOnce(rejection)
    // Queued after `openBoard`, so that it hits the load that follows the rejected like and not
    // the first one.
    vi.mocked(loadMessages).mockRejectedValueOnce(new RequestError('网络异常'))
    await like(getMessage(MESSAGE_ID))
    expect(feedback.toast?.text).toBe('网络异常')
  })

  test('likes in lessons of the class programme are sent to another endpoint', async () => {
    vi.mocked(saveZarvicMessageLike).mockResolvedValueOnce(true)
    const { like, getMessage } = await openBoard({ isProgrammeLesson: true })
    await like(getMessage(MESSAGE_ID))
    expect(saveZarvicMessageLike).toHaveBeenCalledExactlyOnceWith({ messageId: MESSAGE_ID })
    expect(praiseLesson).not.toHaveBeenCalled()
  })

  test('the user can like another message while the app is still reporting the first like to the campaign', async () => {
    joinCampaign()
    // If `like` waited for the report to the campaign, the first `await` below would never end,
    // and the test would time out.
    const neverResolves = new Promise<never>(() => {})
    vi.mocked(fulfilTask).mockReturnValue(neverResolves)
    vi.mocked(praiseLesson).mockResolvedValue(true)
    const OTHER_MESSAGE_ID = 3
    setServerMessages(createMessage(MESSAGE_ID), createMessage(OTHER_MESSAGE_ID))
    const { like, getMessage } = await openBoard()
    await like(getMessage(MESSAGE_ID))
    await like(getMessage(OTHER_MESSAGE_ID))

    // Each like counts for two tasks of the campaign.
    const { thumbs, oneThumbs } = NewDaysTaskType
    const reportedTasks = vi.mocked(fulfilTask).mock.calls.map(([fields]) => fields?.taskType)
    // All reports stay pending, so this order also shows that the second task of a like is
    // reported without waiting for the first.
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
  ])('moderators can choose the actions $actions for $name', ({ fields, actions }) => {
    expect(getMessageActions(createMessage(MESSAGE_ID, fields))).toEqual(actions)
  })

  test('a moderator can feature a message', async () => {
    const { moderate, getMessage } = await openBoard()
    await moderate('feature', getMessage(MESSAGE_ID))
    // The mocked server keeps returning the message without `isRecommend`, so the value must come
    // from the board, which changes its own row.
    expect(getMessage(MESSAGE_ID).isRecommend).toBe(true)
    expect(moderateMessage).toHaveBeenCalledExactlyOnceWith({
      source: MESSAGE_SOURCE.LESSON,
      homeworkId: MESSAGE_ID,
      type: MODERATION_TYPE.FEATURE,
    })
  })

  test('the list is loaded again after a moderator has hidden all messages on screen', async () => {
    const { moderate, getMessage } = await openBoard()
    await moderate('hide', getMessage(MESSAGE_ID))
    // This one call comes from `openBoard`. One of the two messages is still on screen, so there
    // is no reason to load again until that is hidden too.
    expect(loadMessages).toHaveBeenCalledOnce()
    await moderate('hide', getMessage(LIKED_MESSAGE_ID))
    expect(loadMessages).toHaveBeenCalledTimes(2)
  })
})
