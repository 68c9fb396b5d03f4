import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { FORUM_ID } from '@/apis/records/circle'
import { relaunch } from '@/navigation'
import { getMissingInputMessage } from '@/pages/cycle/issueTrends/getMissingInputMessage'
import { useNewPost } from '@/pages/cycle/issueTrends/useNewPost'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/navigation', async (importOriginal) => {
  const original = await importOriginal<typeof import('@/navigation')>()
  return { ...original, relaunch: vi.fn(original.relaunch) }
})
const { saveLearningCircle: sendPost, getLearningCircleDraft: loadDraft, getHomeworkPostList } = vi.mocked(circleApi)

const ORDINARY_FORUM = { forumId: 1 }
/** The page closes this long after the user has saved a draft. */
const LEAVE_DELAY_MS = 1000

beforeEach(() => {
  vi.clearAllMocks()
  sendPost.mockReset()
  loadDraft.mockReset().mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

/** Opens the page for a new post, without a selected forum. */
async function openNewPost() {
  const newPost = await runInPage(useNewPost)
  vi.useFakeTimers()
  vi.mocked(relaunch).mockClear()
  return newPost
}

test('a rejected post keeps its text and marks the forbidden words, and the corrected post is sent once', async () => {
  const { editor, selectedForum } = await openNewPost()
  selectedForum.value = ORDINARY_FORUM
  editor.text.value = '一\n加微信'
  const rejection = new RequestError('不行', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, isSilent: true })
  sendPost.mockRejectedValueOnce(rejection)
  loadDraft.mockResolvedValue({ content: '一\r\n加微信', sensitiveWord: ['加微信'] })
  await editor.submit()
  editor.text.value = '一\n二'
  await advanceTime(500)
  expect(editor.text.value).toBe('一\n二')
  expect(editor.rejectedText.value?.sensitiveWords).toEqual(['加微信'])
  expect(feedback.loadingOverlays).toEqual([])

  await editor.submit()
  await editor.submit()
  expect(sendPost.mock.calls.map(([fields]) => fields)).toEqual([
    { state: true, forumId: 1, content: '一\r\n加微信' },
    { state: true, forumId: 1, content: '一\r\n二' },
  ])
})

test('a photo that was added since stays on the page when the earlier post turns out to have arrived', async () => {
  const { editor, selectedForum } = await openNewPost()
  selectedForum.value = ORDINARY_FORUM
  editor.text.value = '你好'
  sendPost.mockRejectedValue(new RequestError('', 'responseLost'))
  await editor.submit()

  getHomeworkPostList.mockResolvedValue({ circlePostVoList: [{ postId: 4, postContent: '你好' }] } as never)
  const photo = { key: 1, prepare: () => new Promise<never>(() => {}) }
  await withAppInBackground(async () => {
    editor.pictures.items.value = [photo]
  })
  await advanceTime()
  expect(feedback.toast?.text).toBe('上一次已经发布成功')
  expect(editor.pictures.items.value).toEqual([photo])
})

describe('after the user has saved a draft', () => {
  test('the page stays open if the user goes on writing, and an unchanged text is not saved again', async () => {
    const { editor, checkAndSaveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await checkAndSaveDraft()
    await checkAndSaveDraft()
    editor.text.value = '写到一半，又想起一句'
    await advanceTime(LEAVE_DELAY_MS)
    expect(sendPost).toHaveBeenCalledOnce()
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page stays open if the user adds a photo, which the draft would not keep', async () => {
    const { editor, checkAndSaveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await checkAndSaveDraft()
    editor.pictures.items.value = [{ key: 1, prepare: () => new Promise<never>(() => {}) }]
    await advanceTime(LEAVE_DELAY_MS)
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page stays open if the user has gone on writing while the draft was being saved', async () => {
    const { editor, checkAndSaveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    sendPost.mockImplementation(async () => {
      editor.text.value = '写到一半，又想起一句'
    })
    await checkAndSaveDraft()
    await advanceTime(LEAVE_DELAY_MS)
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page closes if the user does nothing', async () => {
    const { editor, checkAndSaveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await checkAndSaveDraft()
    await advanceTime(LEAVE_DELAY_MS)
    // There is no page below this one, so the app opens the home tab.
    expect(relaunch).toHaveBeenCalledOnce()
  })
})

test.each([
  { forum: 'without a selected forum', forumId: undefined, acceptsText: false, acceptsPictures: false },
  { forum: 'in an ordinary forum', forumId: 1, acceptsText: true, acceptsPictures: true },
  { forum: 'in the forum for meals', forumId: FORUM_ID.DIET, acceptsText: false, acceptsPictures: true },
  { forum: 'in the forum for self-checks', forumId: FORUM_ID.SELF_CHECK, acceptsText: true, acceptsPictures: false },
  { forum: 'in the forum for small targets', forumId: FORUM_ID.GOAL, acceptsText: false, acceptsPictures: true },
])(
  '$forum, a post can consist of a text alone: $acceptsText, of pictures alone: $acceptsPictures',
  ({ forumId, acceptsText, acceptsPictures }) => {
    const isComplete = (hasText: boolean, hasPictures: boolean) =>
      getMissingInputMessage(forumId, { hasText, hasPictures }) === undefined
    expect(isComplete(true, false)).toBe(acceptsText)
    expect(isComplete(false, true)).toBe(acceptsPictures)
    expect(isComplete(false, false)).toBe(false)
  },
)
