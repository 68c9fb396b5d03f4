import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import * as api from '@/apis/interactLearning'
import type { InteractStep, InteractUnlockState } from '@/apis/records/chatLessons'
import { afterOption, afterStatement, startText } from '@/pages/home/mutualDetail/script'
import { useChat } from '@/pages/home/mutualDetail/useChat'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/interactLearning')
const { particulars, addCompleteInteractLearning } = vi.mocked(api)
const share = vi.fn()
beforeEach(() => {
  vi.resetAllMocks()
  addCompleteInteractLearning.mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

const listed = [{ resourceId: 1 }]
test.each([
  ['statement', {}, [], false],
  ['statement', { relevanceType: 1 }, [], false],
  ['statement', { relevanceType: 1, relevanceList: listed, relevanceContent: '听' }, ['text', 'resources'], true],
  ['statement', { relevanceType: 3 }, ['resources'], true],
  ['statement', { relevanceType: 8 }, ['resources'], false],
  ['option', { relevanceType: 7 }, ['resources'], true],
  ['option', { relevanceType: 8, choiceContent: '好' }, ['text'], false],
  ['option', { relevanceType: 8, relevanceList: listed }, ['resources'], true],
])('after the %s %j come %j, and the chat waits: %s', (what, fields, kinds, waits) => {
  const sequel = what === 'option' ? afterOption(fields) : afterStatement(fields)
  expect([sequel.lines.map(({ kind }) => kind), sequel.waits]).toEqual([kinds, waits])
})

test.each([
  [{ unlockNum: 8, needToShareNum: 8 }, '帮助8个好友即可解锁'],
  [{ unlockNum: 8, needToShareNum: 6, alreadyShareInfoList: [{}, {}] }, '再帮助6个好友即可解锁'],
  [{ unlockNum: 2, needToShareNum: 0, alreadyShareInfoList: [{}, {}] }, '开始互动，有惊喜'],
  [{ unlockNum: 8, needToShareNum: 8, lockState: 1 }, '开始互动，有惊喜'],
])('the lock %j reads %s', (lock, text) => {
  expect(startText({ unlockState: 1, ...lock })).toBe(text)
})

async function chatOf(steps: InteractStep[], lock: InteractUnlockState = {}) {
  particulars.mockImplementation(async (fields) => steps[Number(fields!.processNumber) - 1] ?? {})
  const chat = await runInPage(() => useChat({ id: '1', lock, intro: { processCount: 3, title: '课' } }, share))
  vi.useFakeTimers()
  async function tap(line = chat.lines.at(-1), option?: number) {
    await Promise.all([chat.tap(line, option), chat.tap(line, option)])
    await vi.advanceTimersByTimeAsync(500)
  }
  return { ...chat, tap, texts: () => chat.lines.map((line) => ('text' in line ? line.text : line.kind)) }
}

test('a step that fails is asked for again by the same control, and nothing is said twice', async () => {
  const { lines, answers, failed, tap, texts } = await chatOf([
    {
      dataCode: 1,
      messageType: 1,
      interactionContent: '问',
      choiceList: [{ choiceContent: '甲' }, { choiceContent: '乙' }],
    },
    { dataCode: 1, messageType: 0, interactionContent: '说', relevanceType: 7 },
  ])
  const failOnce = () => particulars.mockRejectedValueOnce(new RequestError('网络异常'))
  await tap()
  const question = lines.at(-1)!
  failOnce()
  await tap(question, 0)
  expect(failed.value).toBe('网络异常')
  await tap(question, 1)
  expect([answers.get(question), failed.value]).toEqual([0, ''])

  const next = lines.at(-1)
  failOnce()
  await tap(next)
  await tap(next) // the server has no third step, whatever its introduction counted
  for (const line of [...lines]) await tap(line)
  expect(texts().join(' ')).toBe(
    '开始互动，有惊喜 marker 问 甲 marker 说 下一步 resources 你是否愿意把课分享帮助更多人 closing',
  )
  expect(particulars.mock.calls.map(([fields]) => fields!.processNumber)).toEqual([1, 2, 2, 3, 3])
  expect(addCompleteInteractLearning).toHaveBeenCalledTimes(1)
})

test('a locked lesson shares in place of starting', async () => {
  const { lines, tap } = await chatOf([], { unlockState: 1, unlockNum: 2, needToShareNum: 2 })
  await tap(lines[0])
  expect([share.mock.calls.length, particulars.mock.calls.length]).toEqual([1, 0])
})
