import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError, type Fields } from '@/apis/http'
import { usePaper } from '@/features/exams/questions/usePaper'
import { usePractice } from '@/features/exams/questions/usePractice'
import { TAKING_IN } from '@/habits'
import { currentRoute } from '@/navigation'
import { feedback } from '@/platform/feedback'
import type { Call, Handler } from '../../server/core/family'
import { seeded } from '../../server/core/members'
import { World } from '../../server/core/world'
import { changeBank } from '../../server/world/exams/bank'
import papers from '../../server/exams/papers.endpoints'
import { pass } from '../support/clock'
import { onPage } from '../support/onPage'

/** The calls go to the stand-in; `before` may hold one up or fail it. */
const line = vi.hoisted(() => ({ call: (_name: string, _fields?: object): unknown => undefined }))
vi.mock('@/apis/certificate', async (original) =>
  Object.fromEntries(
    Object.keys(await original<object>()).map((name) => [name, (fields?: object) => line.call(name, fields)]),
  ),
)

let world: World
let sent: Array<{ name: string; fields?: Fields }>
let before: Record<string, (() => unknown) | undefined>
const sentTo = (name: string) => sent.filter((one) => one.name === name).map(({ fields }) => fields)
const offline = () => Promise.reject(new RequestError('网络异常'))

/** `askAs` finds its handlers on disk, which a test with a page can't. */
function standIn(name: string, given: Fields = {}) {
  const fields = Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)]))
  return (papers[name as keyof typeof papers] as Handler)({ world, fields, me: () => seeded(world, 1) } as Call)
}

beforeEach(() => {
  world = new World()
  sent = []
  before = {}
  line.call = async (name, given) => {
    const fields = given as Fields
    sent.push({ name, fields })
    await before[name]?.()
    return standIn(name, fields)
  }
})
afterEach(() => vi.useRealTimers())

async function open<T>(setup: () => T, query = {}) {
  vi.useFakeTimers()
  const opening = onPage(setup, { query })
  await pass()
  await pass(TAKING_IN)
  return opening
}

test('two quick taps send one answer, and its verdict stays with its question after a jump', async () => {
  const { record, bank, locked, choose, jump } = await open(usePractice)
  let answer = () => {}
  before.practiceCertUserAnswer = () => new Promise<void>((done) => (answer = done))
  choose('A')
  await pass(200)
  choose('B')
  await pass(300)
  expect(locked.value).toBe(true)
  choose('C')
  jump(3)
  await pass(300)
  answer()
  await pass()

  expect(sentTo('practiceCertUserAnswer')).toEqual([
    { questionId: 501, userAnswer: '[{"id":5011,"label":"10至13小时"}]' },
  ])
  expect(record.data.value).toMatchObject({ position: 3, verdict: undefined })
  expect(bank).toMatchObject({ right: 1, wrong: 0 })
  jump(1)
  await pass()
  expect(record.data.value).toMatchObject({ verdict: 'right', question: { chosen: ['B'] } })
})

test('choosing again takes the wrong answer off the tally', async () => {
  const { bank, choose, reselect } = await open(usePractice)
  choose('A')
  await pass(300)
  expect(bank.wrong).toBe(1)
  reselect()
  expect(bank).toMatchObject({ wrong: 0, entries: { 0: { status: 0 } } })
  choose('A') // the second tap on "重新选择", which is no longer there
  await pass(TAKING_IN)
  choose('B')
  await pass(300)
  expect(bank).toMatchObject({ right: 1, wrong: 0 })
})

test('the second tap on “确定” leaves the verdict to be read', async () => {
  const { record, label, choose, next } = await open(usePractice)
  choose('B')
  await pass(300)
  next() // a single choice has no “确定”, and nobody waits after its verdict
  await pass(TAKING_IN)
  choose('A')
  next()
  await pass(200)
  next()
  await pass()
  expect(record.data.value).toMatchObject({ position: 2, verdict: 'wrong' })
  await pass(TAKING_IN)
  expect(label.value).toBe('下一题')
  next()
  await pass()
  expect(record.data.value?.position).toBe(3)
})

test('a second tap on an answer that did not get through sends it again', async () => {
  const { record, choose } = await open(usePractice)
  before.practiceCertUserAnswer = offline
  choose('B')
  await pass(300)
  before = {}
  choose('B')
  await pass(300)
  expect(record.data.value).toMatchObject({ verdict: 'right', question: { chosen: ['B'] } })
})

test('a failed move keeps position and question together; a changed bank is told, and practice goes on in it', async () => {
  const { record, bank, bankChanged, choose, jump } = await open(usePractice)
  choose('B')
  await pass(300)
  before.practiceCertQuestionDetail = offline
  jump(2)
  await pass()
  expect(record.data.value).toMatchObject({ position: 1, question: { id: 501 } })

  before = {}
  changeBank(world)
  jump(2)
  await pass()
  expect(bankChanged.value).toBe(true)
  expect(record.data.value).toMatchObject({ position: 1, question: { id: 530 }, verdict: undefined })
  expect(bank).toMatchObject({ id: 2, right: 0 })
})

test('practice that has reached the end starts at the first question', async () => {
  await standIn('practiceCertUserAnswer', { questionId: 530, userAnswer: '[]' })
  const { record } = await open(usePractice)
  expect(sentTo('practiceCertQuestionDetail')).toMatchObject([{ index: 31 }, { index: 1 }])
  expect(record.data.value?.position).toBe(1)
})

test('a second tap neither takes a paper’s answer back nor answers the next question; a confirmed one outlasts a failed hand-in', async () => {
  const ask = line.call
  line.call = async (name, fields) => {
    const answer = (await ask(name, fields)) as { titleList?: unknown[] }
    return answer?.titleList ? { ...answer, titleList: answer.titleList.slice(0, 2) } : answer
  }
  const { position, question, label, choose, next } = await open(usePaper, { type: 1 })
  choose('A')
  await pass(200)
  choose('A')
  await pass(500)
  choose('A')
  await pass(TAKING_IN)
  expect([position.value, question.value?.chosen]).toEqual([2, []])

  choose('B')
  next()
  next()
  expect(sentTo('practiceCertSubmitExamPaper')).toEqual([])
  await pass(TAKING_IN)
  choose('C')
  expect([label.value, question.value?.chosen]).toEqual(['提交', ['B']])
  before.practiceCertSubmitExamPaper = offline
  next()
  next()
  await pass(TAKING_IN)
  choose('C')
  expect([label.value, question.value?.chosen]).toEqual(['确定', ['B']])
  const answers = [
    { questionTitleId: 501, userAnswers: [{ id: 5010, label: '7至8小时' }] },
    { questionTitleId: 502, userAnswers: [{ id: 5021, label: '睡前调暗灯光' }] },
  ]
  expect(sentTo('practiceCertSubmitExamPaper')).toEqual([{ type: 1, userSubmitExamList: JSON.stringify(answers) }])
})

test('a formal paper that was passed at the second try has arrived, though its answer was lost', async () => {
  const ask = line.call
  line.call = async (name, fields) => {
    const answer = await ask(name, fields)
    if (name === 'practiceCertSubmitExamPaper') throw new RequestError('', { lost: true })
    return answer
  }
  const { question, position, choose, next } = await open(usePaper, { type: 2, reStartExam: 1 })
  for (const place of Array(10).keys()) {
    expect(position.value).toBe(place + 1)
    const { right } = question.value!
    right.forEach(choose)
    if (right.length > 1) next()
    await pass(300 + TAKING_IN)
  }
  next()
  await pass(100)
  expect([currentRoute(), feedback.dialogs]).toEqual(['pages/profile/exam/result', []])
})
