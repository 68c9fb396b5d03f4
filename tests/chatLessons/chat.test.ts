/** Tests the chat of a lesson, in which the user loads the steps one by one and answers questions. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/apis/chatLessons'
import { RequestError } from '@/apis/http'
import { LINKED_CONTENT_TYPE, STEP_TYPE, type ChatStep, type ChatLessonLock } from '@/apis/records/chatLessons'
import type { ChatLine } from '@/pages/home/mutualDetail/chatLines'
import { useChat } from '@/pages/home/mutualDetail/useChat'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/chatLessons')
const { particulars: loadStep, addCompleteInteractLearning: reportCompletion } = vi.mocked(api)
const shareLesson = vi.fn()

/** How long the lesson shows that it is typing, before its lines appear. */
const TYPING_MS = 500

const QUESTION: ChatStep = {
  dataCode: 1,
  messageType: STEP_TYPE.QUESTION,
  interactionContent: 'Question',
  choiceList: [
    { optionTitle: 'Answer A', choiceContent: 'Response to A' },
    { optionTitle: 'Answer B', choiceContent: 'Response to B' },
  ],
}
const STATEMENT: ChatStep = {
  dataCode: 1,
  messageType: STEP_TYPE.STATEMENT,
  interactionContent: 'Statement',
  relevanceType: LINKED_CONTENT_TYPE.DIET,
}

beforeEach(() => {
  vi.resetAllMocks()
  reportCompletion.mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * Opens the chat of a lesson with these steps. By default, the lesson announces the right number of steps.
 * `processCount` announces another one.
 */
async function openChat(options: { steps?: ChatStep[]; processCount?: number; lock?: ChatLessonLock }) {
  const { steps = [], processCount = steps.length, lock = {} } = options
  loadStep.mockImplementation(async (fields) => steps[Number(fields!.processNumber) - 1] ?? {})
  const lesson = { id: '1', lock, intro: { processCount, title: '课' } }
  const chat = await runInPage(() => useChat(lesson, shareLesson))
  vi.useFakeTimers() // Only now, because opening a page needs real timers.

  /** Taps a line twice, as an impatient user does, and waits for the response. */
  async function doubleTap(line: ChatLine, answerIndex?: number) {
    await Promise.all([chat.tapLine(line, answerIndex), chat.tapLine(line, answerIndex)])
    await advanceTime(TYPING_MS)
  }
  return { ...chat, doubleTap, getLastLine: () => chat.lines.at(-1)! }
}

const getRequestedSteps = () => loadStep.mock.calls.map(([fields]) => fields!.processNumber)
const failNextRequest = () => loadStep.mockRejectedValueOnce(new RequestError('网络异常'))

test('if the next step could not be loaded, another tap on the question loads it, and keeps the first answer', async () => {
  const { lines, chosenAnswers, errorMessage, doubleTap, getLastLine } = await openChat({
    steps: [QUESTION, STATEMENT],
  })
  const startButton = getLastLine()
  await doubleTap(startButton)
  const question = getLastLine()

  failNextRequest()
  await doubleTap(question, 0)
  expect(errorMessage.value).toBe('网络异常')

  await doubleTap(question, 1)
  expect(errorMessage.value).toBe('')
  expect(chosenAnswers.get(question), 'the first answer stays').toBe(0)
  const responses = lines.filter((line) => 'text' in line && line.text?.startsWith('Response'))
  expect(responses).toMatchObject([{ text: 'Response to A' }])
  expect(getRequestedSteps()).toEqual([1, 2, 2])
})

test('a lesson says everything once, and ends when the server has no further step', async () => {
  // The lesson announces three steps, but the server has only two.
  const { lines, doubleTap, getLastLine } = await openChat({ steps: [QUESTION, STATEMENT], processCount: 3 })
  const startButton = getLastLine()
  await doubleTap(startButton)
  const question = getLastLine()
  await doubleTap(question, 0)
  const nextButton = getLastLine()
  failNextRequest()
  await doubleTap(nextButton)
  await doubleTap(nextButton) // Tries again.
  // None of the earlier lines reacts any more.
  for (const line of [...lines]) await doubleTap(line)

  expect(lines.map((line) => ('text' in line ? line.text : line.kind))).toEqual([
    '开始互动，有惊喜', // The start button.
    'stepNumber',
    'Question',
    'Response to A',
    'stepNumber',
    'Statement',
    '下一步', // The button that loads the next step.
    'linkedContent',
    '你是否愿意把课分享帮助更多人', // Asks the user to share the lesson.
    'closing',
  ])
  expect(getRequestedSteps()).toEqual([1, 2, 3, 3])
  expect(reportCompletion).toHaveBeenCalledTimes(1)
})

test('the start button of a locked lesson shares the lesson', async () => {
  // Two friends have to open the lesson, and both are still missing.
  const { lines, doubleTap } = await openChat({ lock: { unlockState: 1, unlockNum: 2, needToShareNum: 2 } })
  const [startButton] = lines
  await doubleTap(startButton)
  expect(shareLesson).toHaveBeenCalledTimes(1)
  expect(loadStep).not.toHaveBeenCalled()
})
