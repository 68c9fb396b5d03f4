/** Writing a post: forbidden words, lost responses, and what happens after the user has saved a draft. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { relaunch } from '@/navigation'
import { LEAVE_DELAY_MS, useNewPost } from '@/pages/cycle/issueTrends/useNewPost'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/navigation', async (importOriginal) => {
  const original = await importOriginal<typeof import('@/navigation')>()
  return { ...original, relaunch: vi.fn(original.relaunch) }
})
const {
  saveLearningCircle: savePostOrDraft,
  getLearningCircleDraft: loadDraft,
  getHomeworkPostList,
} = vi.mocked(circleApi)

const ORDINARY_FORUM = { forumId: 1 }

/** A photo that is still being prepared for the upload. */
const UNFINISHED_PHOTO = { key: 1, prepare: () => new Promise<never>(() => {}) }

beforeEach(() => {
  vi.clearAllMocks() // `relaunch` has to keep its implementation, so only the mocks of the API are reset.
  savePostOrDraft.mockReset()
  getHomeworkPostList.mockReset()
  loadDraft.mockReset().mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

/** Opens the page for a new post, without a selected forum. */
async function openNewPost() {
  const newPost = await runInPage(useNewPost)
  vi.useFakeTimers() // Only now, because `runInPage` needs real timers.
  vi.mocked(relaunch).mockClear() // `runInPage` has called it to open the page.
  return newPost
}

/** Submits a post, which the server rejects because of the words 加微信 and stores as the user's draft. */
async function submitForbiddenWords() {
  const newPost = await openNewPost()
  newPost.selectedForum.value = ORDINARY_FORUM
  newPost.editor.text.value = '一\n加微信'
  const rejection = new RequestError('不行', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, needsNoMessage: true })
  savePostOrDraft.mockRejectedValueOnce(rejection)
  loadDraft.mockResolvedValue({ content: '一\r\n加微信', sensitiveWord: ['加微信'] })
  await newPost.editor.submit()
  return newPost
}

test('forbidden words are marked, and the draft from the server does not replace what the user types next', async () => {
  const { editor } = await submitForbiddenWords()
  expect(editor.rejectedText.value?.sensitiveWords).toEqual(['加微信'])
  expect(feedback.loadingOverlays, 'no loading overlay is left').toEqual([])
  editor.text.value = '一\n二'
  await advanceTime(500) // More than enough for anything that still runs after the rejection.
  expect(editor.text.value).toBe('一\n二')
})

test('a corrected post is sent once', async () => {
  const { editor } = await submitForbiddenWords()
  savePostOrDraft.mockClear()
  editor.text.value = '一\n二'
  await editor.submit()
  await editor.submit() // The post has been published, so this sends nothing.
  // The server expects Windows line breaks.
  const correctedPost = { state: true, forumId: ORDINARY_FORUM.forumId, content: '一\r\n二' }
  expect(savePostOrDraft.mock.calls.map(([fields]) => fields)).toEqual([correctedPost])
})

test('a photo added after a lost response stays on the page, even if the post turns out to be published', async () => {
  const { editor, selectedForum } = await openNewPost()
  selectedForum.value = ORDINARY_FORUM
  editor.text.value = '你好'
  savePostOrDraft.mockRejectedValue(new RequestError('', 'responseLost'))
  await editor.submit()

  // The post is in the list of the user's posts, so the server has received it.
  getHomeworkPostList.mockResolvedValue({ circlePostVoList: [{ postId: 4, postContent: '你好' }] } as never)
  // The app looks for the post in that list when the user returns to the app.
  await withAppInBackground(async () => {
    editor.pictures.items.value = [UNFINISHED_PHOTO]
  })
  await advanceTime() // Lets the request for the list finish.
  expect(feedback.toast?.text).toBe('上一次已经发布成功')
  expect(editor.pictures.items.value).toEqual([UNFINISHED_PHOTO])
})

describe('after the user has saved a draft', () => {
  test('the page stays open if the user goes on writing, and an unchanged text is not saved again', async () => {
    const { editor, saveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await saveDraft()
    await saveDraft()
    editor.text.value = '写到一半，又想起一句'
    await advanceTime(LEAVE_DELAY_MS)
    expect(savePostOrDraft).toHaveBeenCalledOnce()
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page stays open if the user adds a photo, which the draft would not keep', async () => {
    const { editor, saveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await saveDraft()
    editor.pictures.items.value = [UNFINISHED_PHOTO]
    await advanceTime(LEAVE_DELAY_MS)
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page stays open if the user has gone on writing while the draft was being saved', async () => {
    const { editor, saveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    savePostOrDraft.mockImplementation(async () => {
      editor.text.value = '写到一半，又想起一句'
    })
    await saveDraft()
    await advanceTime(LEAVE_DELAY_MS)
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('the page closes if the user does nothing', async () => {
    const { editor, saveDraft } = await openNewPost()
    editor.text.value = '写到一半'
    await saveDraft()
    await advanceTime(LEAVE_DELAY_MS)
    // There is no page below this one, so the app opens the home tab.
    expect(relaunch).toHaveBeenCalledOnce()
  })
})
