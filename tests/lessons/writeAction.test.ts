import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { useWriteAction } from '@/features/lessons/board/useWriteAction'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { endSession, setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/member', () => ({ writeHomeworkBlacklistCheck: vi.fn() }))
const check = vi.mocked(writeHomeworkBlacklistCheck)
const open = vi.fn()
beforeEach(() => {
  vi.clearAllMocks()
})

test.each<[who: string, before: () => void, asked: boolean, sees: () => unknown]>([
  [
    'a guest is sent to the login',
    () => endSession('logout'),
    false,
    () => !phonePrompt.isShown && !feedback.dialogs.length,
  ],
  ['without a phone the prompt asks for one', () => setBindTel(false), false, () => phonePrompt.isShown],
  [
    'a barred member reads why',
    () => check.mockResolvedValueOnce(true),
    true,
    () => feedback.dialogs[0]?.text?.includes('拉黑'),
  ],
  [
    'a check that the server refuses is told',
    () => check.mockRejectedValueOnce(new RequestError('请稍后再试', 'rejected', { code: 1, isSilent: true })),
    true,
    () => feedback.toast?.text === '请稍后再试' && !feedback.dialogs.length,
  ],
  [
    'without a network it says so, and nobody is called barred',
    () => check.mockRejectedValueOnce(new RequestError('网络异常')),
    true,
    () => feedback.toast?.text === '网络异常' && !feedback.dialogs.length,
  ],
])('%s, and no page opens', async (_, before, asked, sees) => {
  const write = await runInPage(() => useWriteAction({ title: '写作业', openPage: open }))
  feedback.toast = undefined
  before()
  const done = write()
  await vi.waitFor(() => expect(sees()).toBe(true))
  feedback.dialogs[0]?.close({ confirmed: true, value: '' })
  await done
  expect([check.mock.calls.length > 0, open.mock.calls.length, storage.get('messageTitle')]).toEqual([
    asked,
    0,
    '写作业',
  ])
})

test('everybody else writes, unless the lesson itself bars them', async () => {
  let black = true
  const write = await runInPage(() => useWriteAction({ title: '写留言', isBlacklisted: () => black, openPage: open }))
  const barred = write()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await barred
  expect(open).not.toHaveBeenCalled()
  black = false
  await Promise.all([write(), write()])
  expect(open).toHaveBeenCalledOnce()
})
