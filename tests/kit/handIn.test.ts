/*
 * Checks how a form hands in a text when the answer is lost, refused or stopped, and how unsent
 * text outlives its page. The tests run `useHandIn` or `useDraft` inside a page that `onPage` sets
 * up, call what it returns, and read the outcome from `done`, the toast, the dialogs and
 * `localStorage`. A small server in memory decides which requests arrive and which answers get
 * lost. A second `onPage` with the same setup plays the user coming back, so that only what was
 * stored can carry over.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { newAmong, useDraft, useHandIn } from '@/habits'
import { holdsBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { endSession, session } from '@/store/session'
import { wait } from '@/utils/wait'
import { onPage } from '../support/onPage'

/**
 * A lost answer leaves open whether the server has the text, while a refusal is a definite answer
 * with a code. Both are functions, so each failure gets an error of its own.
 */
const LOST = () => new RequestError('网络异常', { lost: true })
const refusal = (msg: string) => new RequestError(msg, { code: 1, told: true })

// Storage, toast and dialogs are global and would carry over: an attempt or draft left by one test
// would change what the next one does.
beforeEach(() => {
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
})

/** A server that stores what comes, twice as two things, and loses the answers that `loses` says. */
function server(loses: boolean[] = [], reaches = [true, true]) {
  // The server starts with a row that has the same text as most tests send. Finding the text in
  // the list therefore proves nothing; only a row with a new id does.
  const rows: Array<{ id: number; text: string }> = [{ id: 1, text: '加油' }]
  return {
    rows,
    async add(text: string) {
      // Each call uses up one entry, and calls beyond the end of the list arrive. With `[false]`,
      // the first text gets lost on its way and the second one is stored.
      const [arrives = true] = reaches.splice(0, 1)
      if (arrives) rows.push({ id: rows.length + 1, text })
      // The sender gets the same error whether the request or only its answer was lost, so it has
      // to look into the list to tell them apart.
      if (loses.shift() || !arrives) throw LOST()
    },
    list: vi.fn(async () => [...rows]),
  }
}

function form(one: ReturnType<typeof server>, secret = false) {
  const done = vi.fn()
  // A copy, because the page must go on showing the old rows while the server's own array grows.
  const shown = [...one.rows]
  const setup = () =>
    useHandIn({
      about: () => 'comment:1',
      secret: secret ? (text: string) => text : undefined,
      send: (text: string) => one.add(text),
      ...newAmong({
        shown: () => shown,
        fetch: () => one.list(),
        key: ({ id }) => id,
        is: (row, text: string) => row.text === text,
      }),
      done,
    })
  return { done, setup }
}

test('a lost answer to what arrived is a success, also beside an older twin', async () => {
  const one = server([true])
  const { done, setup } = form(one)
  const send = await onPage(setup)
  // The second call comes while the first is still running, so it sends nothing and resolves to
  // undefined. The first finds the row with id 2 in the list and reports success despite the lost
  // answer.
  expect(await Promise.all([send('加油'), send('加油')])).toEqual([true, undefined])
  expect([one.rows.length, done.mock.calls.length, feedback.toast]).toEqual([2, 1, undefined])
})

test('among rows without an id, one more of the same is the new one', async () => {
  const eaten = ['米饭', '苹果']
  const { before, arrived } = newAmong<string, string>({
    shown: () => [...eaten],
    fetch: async () => eaten,
    is: (food, sent) => food === sent,
  })
  // Without a `key`, equal rows can only be counted. One 苹果 is known beforehand, so one on the
  // list means that nothing has arrived, and two mean that the new one has.
  const known = await before('苹果')
  expect(await arrived('苹果', known)).toBe(false)
  eaten.unshift('苹果')
  expect(await arrived('苹果', known)).toBe(true)
})

test('what did not arrive is said, and the next tap sends it', async () => {
  const one = server([], [false])
  const { done, setup } = form(one)
  const send = await onPage(setup)
  await send('加油')
  // The list could be read and holds no new row, so the failure is certain. That is why the next
  // tap may send at once, without a question.
  expect([done.mock.calls.length, feedback.toast?.text]).toEqual([0, '网络异常，还没有提交成功，请再试一次'])
  await send('加油')
  expect([one.rows.length, done.mock.calls.length]).toEqual([2, 1])
})

test.each([false, true])(
  'a doubt outlives the page: the next tap asks before it sends (secret: %s)',
  async (secret) => {
    const one = server([true])
    const { done, setup } = form(one, secret)
    // Looking into the list fails as well, once. The row has arrived, but the page can't know
    // that, so the attempt stays in doubt.
    one.list.mockRejectedValueOnce(LOST())
    await (
      await onPage(setup)
    )('你好')
    expect([done.mock.calls.length, feedback.toast?.text]).toEqual([0, '网络异常，暂时不知道是否提交成功，请稍后再试'])
    // The doubt is kept in `localStorage`. The text itself may be readable there only if the form
    // isn't secret.
    expect(JSON.stringify(localStorage).includes('你好')).toBe(!secret)

    // This page is new and knows of the attempt only through storage. The list answers this time
    // and shows the row, so the text isn't sent again: the server still has two rows, and `done`
    // runs once.
    await (
      await onPage(setup)
    )('你好')
    expect([one.rows.length, done.mock.calls.length]).toEqual([2, 1])
  },
)

test('whoever has changed a text that arrived meanwhile is asked whether it goes out as well', async () => {
  const one = server([true])
  const { done, setup } = form(one)
  one.list.mockRejectedValueOnce(LOST())
  const send = await onPage(setup)
  await send('你好')
  // Not awaited yet, because the call can't finish before the dialog below has been answered.
  const second = send('你好！')
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].settle({ confirmed: false, value: '' })
  await second
  // The answer was no, so the changed text stays unsent. `done` still runs for the earlier text,
  // which had arrived.
  expect([one.rows.length, done.mock.calls.map(([text]) => text)]).toEqual([2, ['你好']])
})

test.each([
  ['已提交', 1],
  ['内容不合适', 0],
])('the refusal "%s" counts as a success %i times', async (msg, times) => {
  const done = vi.fn()
  const send = await onPage(() =>
    useHandIn({ send: (_: void) => Promise.reject(refusal(msg)), had: (why) => why.msg === '已提交', done }),
  )
  await send()
  expect(done).toHaveBeenCalledTimes(times)
})

test('what overwrites goes out again without a question, and a refusal may be looked into', async () => {
  const send = vi.fn().mockRejectedValueOnce(LOST()).mockRejectedValueOnce(refusal('验证码错误'))
  const done = vi.fn()
  // Sending the same field twice does no harm when it overwrites, so the lost 男 raises no question
  // before 女 goes out. The second request is refused, but `had` resolves to true, so `done` runs
  // with 女 and without an answer from the server.
  const save = await onPage(() => useHandIn({ send, overwrites: true, had: () => Promise.resolve(true), done }))
  await save('男')
  await save('女')
  expect([send.mock.calls.length, done.mock.calls, feedback.dialogs.length]).toEqual([2, [['女', undefined]], 0])
})

test.each([
  ['before it went out', new Error(), '已停止，还没有提交'],
  ['when the server may still take it in', LOST(), '已停止等待，暂时还没有提交成功，请稍后再看看'],
])('the back key asks while something is on its way; stopped %s', async (_, end, says) => {
  const done = vi.fn()
  const send = await onPage(() =>
    useHandIn({
      // The request ends only when it is aborted, and `end` sets how: a plain error means that it
      // never went out, a lost one that the server may still get it.
      send: (_: void, signal) => new Promise((_, fail) => signal.addEventListener('abort', () => fail(end))),
      arrived: () => Promise.resolve(false),
      done,
    }),
  )
  const sent = send()
  // While something is running, `holdsBack` keeps the user on the page and opens the dialog.
  // Confirming it aborts the request.
  expect(holdsBack()).toBe(true)
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].settle({ confirmed: true, value: '' })
  await sent
  expect([done.mock.calls.length, feedback.toast?.text, holdsBack()]).toEqual([0, says, false])
})

test('once the server has it, the back key is free while the page still refreshes', async () => {
  // `done` never finishes here. The back key has to be free as soon as `send` has succeeded, while
  // `running` stays true until the refresh is over.
  const send = await onPage(() => useHandIn({ send: async (_: void) => 1, done: () => new Promise(() => {}) }))
  void send()
  await vi.waitFor(() => expect(holdsBack()).toBe(false))
  expect(send.running.value).toBe(true)
})

test('a refused login leaves no doubt behind', async () => {
  Object.assign(session, { userinfo: { userId: 7 } })
  const send = await onPage(() =>
    useHandIn({
      about: () => 'suggestion:1',
      async send(_: void) {
        // The session ends before the error is thrown, so the note about the attempt has to go
        // although the user it was made for is no longer logged in.
        endSession('refused')
        throw new RequestError('', { code: 403, handled: true })
      },
      done: vi.fn(),
    }),
  )
  await send()
  expect(storage.keys().filter((key) => key.startsWith('attempt'))).toEqual([])
})

test('a text stays on the phone until it is taken, and meets the draft of another phone', async () => {
  const setup = () =>
    useDraft(
      () => 'post',
      () => '',
    )
  const first = await onPage(setup)
  first.value.value = '我'
  first.meet('昨天存的草稿')
  // The text on this phone stays in the field and the other draft is only offered. Swapping
  // exchanges the two, so neither gets lost.
  expect([first.value.value, first.offered.value]).toEqual(['我', '昨天存的草稿'])
  first.swap()
  expect([first.value.value, first.offered.value]).toEqual(['昨天存的草稿', '我'])
  first.value.value = '昨天存的草稿，接着写'

  const second = await onPage(setup)
  expect(second.value.value).toBe('昨天存的草稿，接着写')
  // The text grew out of this very draft, so there is nothing to offer.
  second.meet('昨天存的草稿')
  expect(second.offered.value).toBeUndefined()
  second.taken('done', '昨天存的草稿，接着写')
  await wait(0)
  expect(Object.keys(localStorage).filter((key) => key.startsWith('unsent'))).toEqual([])
  expect((await onPage(setup)).value.value).toBe('')
})

test('a form stays on the phone without its phone number', async () => {
  const setup = () =>
    useDraft(
      () => 'form',
      () => ({ person: { name: '', phone: '' } }),
      { omits: ['phone'] },
    )
  const { value } = await onPage(setup)
  Object.assign(value.value.person, { name: '何青', phone: '13700002001' })
  await wait(0)
  expect(JSON.stringify({ ...localStorage })).not.toContain('13700002001')
  // The omitted field is found inside `person` too, and comes back with its initial value, so the
  // form keeps its shape.
  expect((await onPage(setup)).value.value).toEqual({ person: { name: '何青', phone: '' } })
})

test('a form that grew out of the server’s draft is kept, and a guest’s text goes to the member', async () => {
  const setup = () =>
    useDraft(
      () => 'form',
      () => ({ name: '' }),
    )
  const { value, meet } = await onPage(setup)
  meet({ name: '何' })
  value.value.name = '何青'
  expect((await onPage(setup)).value.value.name).toBe('何青')

  localStorage.clear()
  const guest = await onPage(() => {
    session.userinfo = {}
    return setup()
  })
  guest.value.value.name = '许暖'
  session.userinfo = { userId: 1 }
  // The key contains the user's id. After the login, the guest's text is stored under member 1 and
  // no guest's copy remains.
  expect(Object.keys(localStorage).filter((key) => key.startsWith('unsent'))).toEqual(['unsent:1:form'])

  // The same open form follows the session: another member sees an empty form, and member 1 finds
  // the text again.
  session.userinfo = { userId: 2 }
  expect(guest.value.value.name).toBe('')
  session.userinfo = { userId: 1 }
  expect(guest.value.value.name).toBe('许暖')
})
