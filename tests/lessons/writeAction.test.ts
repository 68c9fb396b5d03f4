import { beforeEach, describe, expect, test, vi } from 'vitest'
import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { useWriteAction } from '@/features/lessons/board/useWriteAction'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { endSession, setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle', () => ({ writeHomeworkBlacklistCheck: vi.fn() }))

const openPage = vi.fn()
/** `isBlacklisted` is what the lesson's record says about the user. */
async function createWriteAction(isBlacklisted = false) {
  const write = await runInPage(() => useWriteAction({ title: '写作业', openPage, isBlacklisted: () => isBlacklisted }))
  feedback.toast = undefined
  return write
}

async function closeBlacklistDialog() {
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
}

beforeEach(() => {
  vi.mocked(writeHomeworkBlacklistCheck).mockReset().mockResolvedValue(false)
  openPage.mockReset()
})

test('opens the page once after a double tap, and passes its title', async () => {
  const write = await createWriteAction()
  await Promise.all([write(), write()])
  expect(openPage).toHaveBeenCalledOnce()
  expect(storage.get('messageTitle')).toBe('写作业')
})

describe("doesn't open the page", () => {
  test('for guests', async () => {
    const write = await createWriteAction()
    endSession('logout')
    await write()
    expect(openPage).not.toHaveBeenCalled()
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
    expect(phonePrompt.isShown).toBe(false)
  })

  test('for users without a phone number, who are asked for one', async () => {
    const write = await createWriteAction()
    setBindTel(false)
    await write()
    expect(phonePrompt.isShown).toBe(true)
    expect(openPage).not.toHaveBeenCalled()
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
  })

  test('if the server says that the user is blacklisted', async () => {
    vi.mocked(writeHomeworkBlacklistCheck).mockResolvedValueOnce(true)
    const write = await createWriteAction()
    const writing = write()
    await closeBlacklistDialog()
    await writing
    expect(openPage).not.toHaveBeenCalled()
  })

  test('if the lesson says that the user is blacklisted', async () => {
    const write = await createWriteAction(true)
    const writing = write()
    await closeBlacklistDialog()
    await writing
    expect(openPage).not.toHaveBeenCalled()
  })

  test.each([
    { name: 'a rejection', error: new RequestError('请稍后再试', 'rejected', { code: 1, isSilent: true }) },
    { name: 'a network error', error: new RequestError('网络异常') },
  ])('if the check fails with $name, whose message is shown', async ({ error }) => {
    vi.mocked(writeHomeworkBlacklistCheck).mockRejectedValueOnce(error)
    const write = await createWriteAction()
    await write()
    expect(feedback.toast?.text).toBe(error.message)
    expect(feedback.dialogs).toEqual([])
    expect(openPage).not.toHaveBeenCalled()
  })
})
