/*
 * Tests the logic for answering exam questions, `usePractice` and `usePaper`, against the real
 * handlers of the mock server but without its network. Calls of the certificate API are recorded
 * in `sent`, pass through an optional hook in `before`, and then reach a handler that works on a
 * database created for each test. Time is faked, so the tests can place taps exactly within or
 * after the delays that guard against double taps. A test first has to `open` the logic and then
 * advance the clock for anything to happen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError, type Fields } from '@/apis/http'
import { usePaper } from '@/features/exams/questions/usePaper'
import { usePractice } from '@/features/exams/questions/usePractice'
import { JUST_CHANGED_MS } from '@/composables'
import { getCurrentRoute } from '@/navigation'
import { feedback } from '@/platform/feedback'
import type { Call, Handler } from '../../server/core/endpoints'
import { getSeedUser } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { changeBank } from '../../server/database/exams/bank'
import papers from '../../server/exams/papers.endpoints'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/** The calls go to the mock server; `before` may hold one up or fail it. */
const line = vi.hoisted(() => ({ call: (_name: string, _fields?: object): unknown => undefined }))
// Vitest moves this call above the imports, so `line` has to be hoisted too. Each function looks
// up `line.call` only when it is called, which lets `beforeEach` and single tests replace it
// later.
vi.mock('@/apis/certificate', async (original) =>
  Object.fromEntries(
    Object.keys(await original<object>()).map((name) => [name, (fields?: object) => line.call(name, fields)]),
  ),
)

let db: Database
let sent: Array<{ name: string; fields?: Fields }>
/**
 * Hooks by name of the call. They run after the call is recorded and before its handler, so a
 * rejected call appears in `sent` but changes nothing in the database.
 */
let before: Record<string, (() => unknown) | undefined>
const sentTo = (name: string) => sent.filter((one) => one.name === name).map(({ fields }) => fields)
const offline = () => Promise.reject(new RequestError('网络异常'))

/** `askAs` finds its handlers on disk, which a test with a page can't. */
function standIn(name: string, given: Fields = {}) {
  // The handlers get every field as a string, as from a form: 501 becomes "501". `sent` keeps the
  // original values.
  const fields = Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)]))
  return (papers[name as keyof typeof papers] as Handler)({
    db,
    fields,
    // Every call is made as this one user, without a login.
    requireUser: () => getSeedUser(db, 'teamLeader'),
  } as Call)
}

beforeEach(() => {
  db = new Database()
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

/**
 * Fakes the timers before the setup runs, so that its delays are under control. The clock has to
 * advance before the result is awaited. The second advance passes the time in which taps on a new
 * question are ignored.
 */
async function open<T>(setup: () => T, query = {}) {
  vi.useFakeTimers()
  const opening = runInPage(setup, { query })
  await advanceTime()
  await advanceTime(JUST_CHANGED_MS)
  return opening
}

test('two quick taps send one answer, and its verdict stays with its question after a jump', async () => {
  const { request, bank, isLocked, choose, openQuestion } = await open(usePractice)
  // Replaced by the function that ends the wait once the hook runs. Until then the answer stays
  // under way.
  let answer = () => {}
  before.practiceCertUserAnswer = () => new Promise<void>((done) => (answer = done))
  choose('A')
  // B comes 200 ms after A and starts the delay again, so nothing is sent for A. After another 300
  // ms B is sent, and the question is locked against C.
  await advanceTime(200)
  choose('B')
  await advanceTime(300)
  expect(isLocked.value).toBe(true)
  choose('C')
  openQuestion(3)
  await advanceTime(300)
  answer()
  await advanceTime()

  expect(sentTo('practiceCertUserAnswer')).toEqual([
    { questionId: 501, userAnswer: '[{"id":5011,"label":"10至13小时"}]' },
  ])
  // The verdict for question 1 arrives while question 3 is open. It counts in the tally but must
  // not appear at question 3.
  expect(request.data.value).toMatchObject({ position: 3, verdict: undefined })
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })
  openQuestion(1)
  await advanceTime()
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: ['B'] } })
})

test('choosing again takes the wrong answer off the tally', async () => {
  const { bank, choose, reselect } = await open(usePractice)
  choose('A')
  await advanceTime(300)
  expect(bank.wrongCount).toBe(1)
  reselect()
  // The tally is corrected at once, without waiting for the server.
  expect(bank).toMatchObject({ wrongCount: 0, entries: { 0: { status: 0 } } })
  choose('A') // the second tap on "重新选择", which is no longer there
  await advanceTime(JUST_CHANGED_MS)
  choose('B')
  await advanceTime(300)
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })
})

test('the second tap on “确定” leaves the verdict to be read', async () => {
  const { request, button, choose, proceed } = await open(usePractice)
  choose('B')
  await advanceTime(300)
  proceed() // a single choice has no “确定”, and nobody waits after its verdict
  await advanceTime(JUST_CHANGED_MS)
  choose('A')
  // With several possible answers, "确定" sends the choice. The tap 200 ms later falls into the time
  // after a change and is ignored, so position 2 keeps its verdict on the screen.
  proceed()
  await advanceTime(200)
  proceed()
  await advanceTime()
  expect(request.data.value).toMatchObject({ position: 2, verdict: 'wrong' })
  await advanceTime(JUST_CHANGED_MS)
  expect(button.value?.text).toBe('下一题')
  proceed()
  await advanceTime()
  expect(request.data.value?.position).toBe(3)
})

test('a second tap on an answer that did not get through sends it again', async () => {
  const { request, choose } = await open(usePractice)
  before.practiceCertUserAnswer = offline
  choose('B')
  await advanceTime(300)
  // The hook is looked up at each call, so the new object takes effect immediately.
  before = {}
  choose('B')
  await advanceTime(300)
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: ['B'] } })
})

test('a failed move keeps position and question together; a changed bank is told, and practice goes on in it', async () => {
  const { request, bank, hasBankChanged, choose, openQuestion } = await open(usePractice)
  choose('B')
  await advanceTime(300)
  before.practiceCertQuestionDetail = offline
  openQuestion(2)
  await advanceTime()
  // The position only changes together with a loaded question. After the failure both still belong
  // to question 1.
  expect(request.data.value).toMatchObject({ position: 1, question: { id: 501 } })

  before = {}
  changeBank(db)
  openQuestion(2)
  await advanceTime()
  expect(hasBankChanged.value).toBe(true)
  // Question 2 was asked for, but the new bank starts at its own first question, with an empty
  // tally.
  expect(request.data.value).toMatchObject({ position: 1, question: { id: 530 }, verdict: undefined })
  expect(bank).toMatchObject({ id: 2, rightCount: 0 })
})

test('practice that has reached the end starts at the first question', async () => {
  // Goes straight to the handler, before the page opens, so it isn't recorded in `sent`.
  await standIn('practiceCertUserAnswer', { questionId: 530, userAnswer: '[]' })
  const { request } = await open(usePractice)
  // The saved progress leads to index 31, where there is no question, so a second request asks for
  // index 1.
  expect(sentTo('practiceCertQuestionDetail')).toMatchObject([{ index: 31 }, { index: 1 }])
  expect(request.data.value?.position).toBe(1)
})

test('a second tap neither takes a paper’s answer back nor answers the next question; a confirmed one outlasts a failed hand-in', async () => {
  const ask = line.call
  // Shortens the paper to two questions, so that the second one is also the last. Other answers
  // pass unchanged.
  line.call = async (name, fields) => {
    const answer = (await ask(name, fields)) as { titleList?: unknown[] }
    return answer?.titleList ? { ...answer, titleList: answer.titleList.slice(0, 2) } : answer
  }
  const { position, question, button, choose, proceed } = await open(usePaper, { type: 1 })
  choose('A')
  await advanceTime(200)
  // The second tap on A must not deselect it. The third one comes after the move to question 2 and
  // must not choose anything there.
  choose('A')
  await advanceTime(500)
  choose('A')
  await advanceTime(JUST_CHANGED_MS)
  expect([position.value, question.value?.chosenLetters]).toEqual([2, []])

  choose('B')
  proceed()
  // Confirming turns the button into "提交", so a quick second tap would hand in the paper. It has
  // to be ignored.
  proceed()
  expect(sentTo('practiceCertSubmitExamPaper')).toEqual([])
  await advanceTime(JUST_CHANGED_MS)
  choose('C')
  expect([button.value?.text, question.value?.chosenLetters]).toEqual(['提交', ['B']])
  before.practiceCertSubmitExamPaper = offline
  proceed()
  // Two taps in a row may send the paper only once, which the last expectation checks.
  proceed()
  await advanceTime(JUST_CHANGED_MS)
  choose('C')
  // After the failed hand-in the button reads "确定" again, while B is still chosen and C isn't.
  expect([button.value?.text, question.value?.chosenLetters]).toEqual(['确定', ['B']])
  const answers = [
    { questionTitleId: 501, userAnswers: [{ id: 5010, label: '7至8小时' }] },
    { questionTitleId: 502, userAnswers: [{ id: 5021, label: '睡前调暗灯光' }] },
  ]
  expect(sentTo('practiceCertSubmitExamPaper')).toEqual([{ type: 1, userSubmitExamList: JSON.stringify(answers) }])
})

test('a formal paper that was passed at the second try has arrived, though its answer was lost', async () => {
  const ask = line.call
  line.call = async (name, fields) => {
    // The handler runs before the error is thrown, so the server has the paper although the app
    // sees a failure.
    const answer = await ask(name, fields)
    if (name === 'practiceCertSubmitExamPaper') throw new RequestError('', 'responseLost')
    return answer
  }
  const { question, position, choose, proceed } = await open(usePaper, { type: 2, reStartExam: 1 })
  for (const place of Array(10).keys()) {
    expect(position.value).toBe(place + 1)
    const { rightLetters } = question.value!
    rightLetters.forEach(choose)
    if (rightLetters.length > 1) proceed()
    // A single choice moves on after its delay of 300 ms. The rest of the wait lets the next
    // question accept taps.
    await advanceTime(300 + JUST_CHANGED_MS)
  }
  proceed()
  await advanceTime(100)
  // The app has to find out that the paper arrived, so it shows the result and no error dialog.
  expect([getCurrentRoute(), feedback.dialogs]).toEqual(['pages/profile/exam/result', []])
})
