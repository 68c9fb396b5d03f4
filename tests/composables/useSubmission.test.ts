import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { POST, RequestError } from '@/apis/http'
import { detectNewRow, throwIfTextRejected, useDraft, useSubmission, useTextSubmission } from '@/composables'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { endSession, session, startSession, userId } from '@/store/session'
import { isSameText } from '@/utils/text'
import { wait } from '@/utils/wait'
import { onPage } from '../support/onPage'

const LOST = () => new RequestError('网络异常', 'responseLost')
const refusal = (msg: string) => new RequestError(msg, 'rejected', { code: 1, isSilent: true })

beforeEach(() => {
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
})

/** A server that stores what comes, twice as two things, and loses the answers that `loses` says. */
function server(loses: boolean[] = [], reaches = [true, true]) {
  const rows: Array<{ id: number; text: string }> = [{ id: 1, text: '加油' }]
  return {
    rows,
    async add(text: string) {
      const [arrives = true] = reaches.splice(0, 1)
      if (arrives) rows.push({ id: rows.length + 1, text })
      if (loses.shift() || !arrives) throw LOST()
    },
    list: vi.fn(async () => [...rows]),
  }
}

/** A comment box, or with `boxed: false` a form that ends with its page. */
function form(one: ReturnType<typeof server>, { boxed = true } = {}) {
  const done = vi.fn()
  const empty = vi.fn()
  const shown = [...one.rows]
  const setup = () =>
    useSubmission({
      draft: boxed ? { getKey: () => 'comment:1', removeSent: empty } : undefined,
      send: (text: string) => one.add(text),
      receiptCheck: detectNewRow({
        getRowsBefore: () => shown,
        fetchRows: () => one.list(),
        key: ({ id }) => id,
        matches: (row, text: string) => row.text === text,
      }),
      onSuccess: done,
    })
  return { done, empty, setup }
}
/** Waits for the question, and answers it. */
async function settle(confirmed: boolean) {
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed, value: '' })
}

test('a lost answer to what arrived is a success, also beside an older twin', async () => {
  const one = server([true])
  const { done, setup } = form(one)
  const send = await onPage(setup)
  expect(await Promise.all([send('加油'), send('加油')])).toEqual([true, undefined])
  expect([one.rows.length, done.mock.calls.length, feedback.toast]).toEqual([2, 1, undefined])
})

interface Written {
  id: number | string
  text: string
  mine?: boolean
}
const OLD = { id: 7, text: '加油', mine: true }
test.each<[string, Written[] | undefined, Written[] | null, boolean | 'unknown']>([
  ['the same under a new id', [OLD], [{ id: '8', text: '加油', mine: true }, OLD], true],
  ['it, as servers change texts', [], [{ id: 8, text: '加&quot;油&quot;<br/>', mine: true }], true],
  ['nothing new', [OLD], [{ ...OLD, id: '7' }], false],
  ['nothing new of the member’s', [OLD], [{ id: 8, text: '加油', mine: false }, OLD], false],
  ['something else that is new', [OLD], [{ id: 8, text: '加**', mine: true }, OLD], 'unknown'],
  [
    'nothing new on a full page',
    [OLD],
    [OLD, { ...OLD, id: 5, mine: false }, { ...OLD, id: 6, mine: false }],
    'unknown',
  ],
  ['the same, and nobody knows since when', undefined, [OLD], 'unknown'],
  ['nothing at all', undefined, [], false],
  ['no list', [OLD], null, 'unknown'],
])('has it arrived? The server shows %s', async (_, shown, rows, there) => {
  const { takeSnapshot: before, wasReceived: arrived } = detectNewRow<string, Written>({
    getRowsBefore: () => shown,
    fetchRows: async () => rows,
    pageSize: 3,
    key: ({ id }) => id,
    isOwn: ({ mine }) => mine,
    matches: ({ text }, sent) => isSameText(text, sent),
  })
  expect(await arrived('加“油” ��', await before('加“油” ��'))).toBe(there)
})

test('among rows without an id, one more of the same is the new one, and one that has changed may be', async () => {
  const eaten = [{ food: '米饭' }, { food: '苹果', grams: 100 }]
  const { takeSnapshot: before, wasReceived: arrived } = detectNewRow<string, (typeof eaten)[number]>({
    getRowsBefore: () => [...eaten],
    fetchRows: async () => eaten,
    matches: ({ food }, sent) => food === sent,
  })
  const known = await before('苹果')
  expect(await arrived('苹果', known)).toBe(false)
  eaten.unshift({ food: '苹果', grams: 100 })
  expect(await arrived('苹果', known)).toBe(true)
  eaten.splice(0, 3, { food: '米饭' }, { food: '苹果', grams: 200 })
  expect([await arrived('苹果', known), await arrived('米饭', known)]).toEqual([true, 'unknown'])
})

test('what an earlier look has found is never taken for the next thing', async () => {
  const { takeSnapshot: before, wasReceived: arrived } = detectNewRow({
    getRowsBefore: () => [],
    fetchRows: async () => [{ id: 1, text: '你好' }],
    key: ({ id }) => id,
    matches: ({ text }, sent: string) => text === sent,
  })
  expect(await arrived('你好', await before('你好'))).toBe(true)
  expect(await arrived('你好', await before('你好'))).toBe(false)
})

test('what did not arrive is said, and the next tap sends it', async () => {
  const one = server([], [false])
  const { done, setup } = form(one)
  const send = await onPage(setup)
  await send('加油')
  expect([done.mock.calls.length, feedback.toast?.text]).toEqual([0, '网络异常，还没有提交成功，请再试一次'])
  await send('加油')
  expect([one.rows.length, done.mock.calls.length]).toEqual([2, 1])
})

const UNKNOWN = '网络异常，暂时不知道是否提交成功，请稍后再试'

test('a box that is seen again lets go of what has arrived, and the same once more is a new thing', async () => {
  const one = server([true])
  const { done, empty, setup } = form(one)
  one.list.mockRejectedValueOnce(LOST())
  await (
    await onPage(setup)
  )('你好')
  expect([done.mock.calls.length, empty.mock.calls.length, feedback.toast?.text]).toEqual([0, 0, UNKNOWN])

  const send = await onPage(setup)
  await vi.waitFor(() => expect(empty).toHaveBeenCalledWith('你好'))
  await send('你好')
  expect([one.rows.length, done.mock.calls.length, feedback.dialogs.length]).toEqual([3, 1, 0])
})

test.each([
  ['the same, which has arrived', '你好', undefined, undefined, 2, ['你好']],
  ['the same while nobody can tell, and "取消"', '你好', LOST(), false, 2, []],
  ['the same while nobody can tell, and "再次提交"', '你好', LOST(), true, 3, ['你好']],
  ['another thing, and "取消"', '你好！', undefined, false, 2, []],
  ['another thing, and "再次提交"', '你好！', undefined, true, 3, ['你好！']],
])('while something is in doubt: %s', async (_, text, failure, answer, there, handedIn) => {
  const one = server([true])
  const { done, setup } = form(one, { boxed: false })
  one.list.mockRejectedValueOnce(LOST())
  const send = await onPage(setup)
  await send('你好')
  if (failure) one.list.mockRejectedValueOnce(failure)
  const second = send(text)
  if (answer !== undefined) await settle(answer)
  await second
  expect([one.rows.length, done.mock.calls.map(([sent]) => sent)]).toEqual([there, handedIn])
})

test.each([
  ['this same thing was in doubt, and stands there', '早', '早', 1],
  ['the one before stands there', '早', '早上好', 0],
  ['another phone was first', '', '早', 0],
])('of what there can be only one, a refused second copy: %s', async (_, first, second, times) => {
  const record = first || '晚安'
  const done = vi.fn()
  const refused = vi.fn()
  const arrived = vi.fn(async (text: string) => record === text)
  const send = vi.fn().mockRejectedValue(refusal('已提交'))
  const handIn = await onPage(() =>
    useSubmission<string>({
      isUnique: true,
      send,
      receiptCheck: { wasReceived: arrived },
      onRejected: refused,
      onSuccess: done,
    }),
  )
  if (first) {
    send.mockRejectedValueOnce(LOST())
    arrived.mockRejectedValueOnce(LOST()).mockRejectedValueOnce(LOST())
    await handIn(first)
  }
  await handIn(second)
  expect([done.mock.calls.length, refused.mock.calls.length, feedback.dialogs.length]).toEqual([times, 1 - times, 0])
})

test('of two whose answers were lost, the first is never taken for the second', async () => {
  const one = server([true], [true, false])
  const { done, setup } = form(one, { boxed: false })
  for (let look = 0; look < 2; look++) one.list.mockRejectedValueOnce(LOST())
  const send = await onPage(setup)
  await send('你好')
  const second = send('你好')
  await settle(true)
  await second
  expect([one.rows.length, done.mock.calls.length, feedback.toast?.text]).toEqual([2, 0, UNKNOWN])

  const rows = [{ id: 1 }]
  const { takeSnapshot: before, wasReceived: arrived } = detectNewRow({
    getRowsBefore: () => [],
    fetchRows: async () => rows,
    key: ({ id }) => id,
    matches: () => true,
  })
  expect(await arrived(undefined, await before(undefined))).toBe(true)
  expect(await arrived(undefined, await before(undefined))).toBe(false)
})

test.each([
  ['was closed', undefined],
  ['gave way to another', 'comment:2'],
])('a box that %s before its text was found keeps it until it is seen again, however late', async (_, next) => {
  const about = ref<string | undefined>('comment:1')
  let tell = (_: boolean) => {}
  const arrived = vi.fn(() => new Promise<boolean>((resolve) => (tell = resolve))).mockRejectedValueOnce(LOST())
  const writer = await onPage(() =>
    useTextSubmission({
      getDraftKey: () => about.value,
      send: () => Promise.reject(LOST()),
      receiptCheck: { wasReceived: arrived },
      onSuccess: vi.fn(),
    }),
  )
  async function open(name?: string) {
    about.value = name
    await wait(0)
  }
  await open('comment:2')
  writer.text.value = '你好'
  await open('comment:1')
  writer.text.value = '你好'
  await writer.submit()

  await open()
  await open('comment:1')
  about.value = next
  tell(true)
  await open(next)
  expect(feedback.toast?.text).not.toBe('上一次已经提交成功')
  await open('comment:2')
  expect(writer.text.value).toBe('你好')

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 90 * 24 * 3600_000)
  await open('comment:1')
  expect(writer.text.value).toBe('你好')
  tell(true)
  await vi.waitFor(() => expect(feedback.toast?.text).toBe('上一次已经提交成功'))
  expect(writer.text.value).toBe('')
})

test.each([
  ['the same words with other pictures stay', ['new'], '你好'],
  ['the same words without their pictures leave it', [], ''],
])('a post had arrived when its box is seen again: %s', async (_, chosen, left) => {
  const about = ref<string | undefined>('post')
  const pictures = ref(['old'])
  const list = vi.fn(async () => true)
  const writer = await onPage(() => {
    const sent = pictures.value
    pictures.value = []
    const made = useTextSubmission({
      getDraftKey: () => about.value,
      attachments: { getSelected: () => pictures.value, clear: () => (pictures.value = []) },
      send: () => Promise.reject(LOST()),
      receiptCheck: { wasReceived: list },
      onSuccess: vi.fn(),
    })
    pictures.value = sent
    return made
  })
  writer.text.value = '你好'
  list.mockRejectedValueOnce(LOST())
  await writer.submit()
  pictures.value = chosen
  about.value = undefined
  await wait(0)
  about.value = 'post'
  await vi.waitFor(() => expect(feedback.toast?.text).toBe('上一次已经提交成功'))
  expect([writer.text.value, pictures.value]).toEqual([left, chosen])
})

test('no look at the records stops a sending', async () => {
  const rows = [null, {}, { id: 3, text: '你好' }] as Array<{ id: number; text: string }>
  const send = vi.fn(async (_: string) => 1)
  const done = vi.fn()
  const odd = {
    key: ({ id }: { id: number }) => id,
    matches: (row: { id: number; text: string }, text: string) => row.text.trim() === text,
  }
  for (const shown of [() => rows, () => ({}) as typeof rows, () => Promise.reject(LOST())]) {
    const handIn = await onPage(() =>
      useSubmission({
        send,
        onSuccess: done,
        receiptCheck: detectNewRow({ getRowsBefore: shown, fetchRows: async () => rows, ...odd }),
      }),
    )
    await handIn('你好')
  }
  expect([send.mock.calls.length, done.mock.calls.length]).toEqual([3, 3])
})

test.each([
  ['before it went out', new Error(), '已停止，还没有提交'],
  ['when the server may still take it in', LOST(), '已停止等待，暂时还没有提交成功，请稍后再看看'],
])('the back key asks while something is on its way; stopped %s', async (_, end, says) => {
  const done = vi.fn()
  const send = await onPage(() =>
    useSubmission({
      send: (_: void, signal) => new Promise((_, fail) => signal.addEventListener('abort', () => fail(end))),
      receiptCheck: { wasReceived: () => new Promise(() => {}) },
      onSuccess: done,
    }),
  )
  const sent = send()
  await wait(0)
  expect(interceptBack()).toBe(true)
  await settle(true)
  expect(interceptBack()).toBe(false)
  await sent
  expect([done.mock.calls.length, feedback.toast?.text]).toEqual([0, says])
})

test.each([
  ['the look before it goes out', 'before', '已停止，还没有提交'],
  ['the question whether it has arrived', 'arrived', '已停止等待，暂时还没有提交成功，请稍后再看看'],
])('stopping ends %s, too', async (_, slow, says) => {
  const waitIfSlow = (step: string) => (step === slow ? new Promise<never>(() => {}) : Promise.resolve())
  const send = await onPage(() =>
    useSubmission({
      send: (_: void) => Promise.reject(LOST()),
      receiptCheck: {
        takeSnapshot: () => waitIfSlow('before').then(() => undefined),
        wasReceived: () => waitIfSlow('arrived').then(() => 'unknown' as const),
      },
      onSuccess: vi.fn(),
    }),
  )
  void send()
  await wait(0)
  expect(interceptBack()).toBe(true)
  await settle(true)
  await vi.waitFor(() => expect([send.isRunning.value, feedback.toast?.text]).toEqual([false, says]))
})

test.each([
  ['before the member stops', 2],
  ['after that', 1],
])('whoever stops isn’t asked about the one before, be it found %s', async (_, waiting) => {
  let tell = (_: boolean) => {}
  const arrived = vi.fn(() => new Promise<boolean>((resolve) => (tell = resolve))).mockRejectedValueOnce(LOST())
  const send = vi.fn().mockRejectedValue(LOST())
  const handIn = await onPage(() =>
    useSubmission<string>({ send, receiptCheck: { wasReceived: arrived }, onSuccess: vi.fn() }),
  )
  await handIn('你好')
  const second = handIn('你好！')
  await wait(0)
  interceptBack()
  if (waiting === 2) tell(true)
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(waiting))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  tell(true)
  await second
  await wait(0)
  expect([feedback.dialogs.length, send.mock.calls.length]).toEqual([0, 1])
})

const HOUR = 3600_000
test.each([
  ['just after its author stopped waiting', true, 59_000, '你好', true],
  ['a minute after that', true, 60_000, '你好', false],
  ['some hours after a lost answer', false, 23 * HOUR, '你好', false],
  ['a day later, when newer ones may hide it', false, 25 * HOUR, '你好', true],
  ['a day later, for another text', false, 25 * HOUR, '你好！', false],
])('what the records don’t show may be there all the same: %s', async (_, stops, later, text, asks) => {
  const send = vi.fn(async (_text: string, _signal: AbortSignal) => 1)
  send.mockImplementationOnce(
    (_text, signal) =>
      new Promise((_, fail) => (stops ? signal.addEventListener('abort', () => fail(LOST())) : fail(LOST()))),
  )
  const handIn = await onPage(() =>
    useSubmission({ send, receiptCheck: { wasReceived: async () => false }, onSuccess: vi.fn() }),
  )
  const first = handIn('你好')
  await wait(0)
  if (stops) {
    interceptBack()
    await settle(true)
  }
  await first
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later)
  void handIn(text)
  await vi.waitFor(() => expect([feedback.dialogs.length, send.mock.calls.length]).toEqual(asks ? [1, 1] : [0, 2]))
})

test.each([
  ['somebody else logs in', 2, []],
  ['its author is back', 1, [1]],
])('a post whose picture still uploads when its login ends: %s', async (_, member, authors) => {
  const posted = vi.fn()
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
    signal.throwIfAborted()
    posted(userId())
    return new Response('{"code":0}')
  })
  let uploaded = () => {}
  const publish = await onPage(() =>
    useSubmission({
      async send(_: void, signal) {
        await new Promise<void>((done) => (uploaded = done))
        return POST('/publish', {}, { signal })
      },
      onSuccess: vi.fn(),
    }),
  )
  const sent = publish()
  await wait(0)
  endSession('expired')
  startSession({ token: 'again', userinfo: { userId: member } })
  uploaded()
  await sent
  expect([posted.mock.calls.flat(), feedback.toast]).toEqual([authors, undefined])
})

test('once the server has it, the back key is free while the page still refreshes', async () => {
  const send = await onPage(() => useSubmission({ send: async (_: void) => 1, onSuccess: () => new Promise(() => {}) }))
  void send()
  await vi.waitFor(() => expect(interceptBack()).toBe(false))
  expect(send.isRunning.value).toBe(true)
})

test('a refused login leaves no doubt behind', async () => {
  Object.assign(session, { userinfo: { userId: 7 } })
  const send = await onPage(() =>
    useSubmission({
      draft: { getKey: () => 'suggestion:1', removeSent: vi.fn() },
      async send(_: void) {
        endSession('expired')
        throw new RequestError('', 'loginExpired', { code: 403 })
      },
      onSuccess: vi.fn(),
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
  first.mergeServerDraft('昨天存的草稿')
  expect([first.value.value, first.otherDraft.value]).toEqual(['我', '昨天存的草稿'])
  first.swapDrafts()
  expect([first.value.value, first.otherDraft.value]).toEqual(['昨天存的草稿', '我'])
  first.value.value = '昨天存的草稿，接着写'

  const second = await onPage(setup)
  expect(second.value.value).toBe('昨天存的草稿，接着写')
  second.mergeServerDraft('昨天存的草稿')
  expect(second.otherDraft.value).toBe('我')
  second.removeSent('昨天存的草稿，接着写')
  await wait(0)
  expect(Object.keys(localStorage).filter((key) => key.startsWith('unsent'))).toEqual([])
  expect((await onPage(setup)).value.value).toBe('')
})

test('both drafts stay until one is dismissed or sent, however often they are swapped', async () => {
  const setup = () =>
    useDraft(
      () => 'post',
      () => '',
    )
  const texts = ({ value, otherDraft }: ReturnType<typeof setup>) => [value.value, otherDraft.value]
  const first = await onPage(setup)
  first.value.value = '我写的'
  first.mergeServerDraft('昨天存的草稿')
  first.swapDrafts()
  first.swapDrafts()
  const second = await onPage(setup)
  second.mergeServerDraft('昨天存的草稿')
  expect(texts(second)).toEqual(['我写的', '昨天存的草稿'])

  second.markSavedAsDraft('我写的') // in the place of the other one
  const third = await onPage(setup)
  third.mergeServerDraft('我写的')
  expect(texts(third)).toEqual(['我写的', '昨天存的草稿'])
  third.dismissOtherDraft()
  expect(texts(await onPage(setup))).toEqual(['我写的', undefined])
})

test('a refused text is marked once, and written anew it meets no offer of the refused one', async () => {
  let kept = ''
  const done = vi.fn()
  const setup = () =>
    useTextSubmission({
      getDraftKey: () => 'post',
      fetchServerDraft: async () => ({ text: kept, rejectedWords: kept ? ['坏'] : [] }),
      async send(text) {
        kept = text
        throwIfTextRejected({ state: !text.includes('坏') })
        return false // says nothing
      },
      onSuccess: done,
    })
  const writer = await onPage(setup)
  writer.text.value = '坏话'
  await writer.submit()
  expect(done).not.toHaveBeenCalled()
  expect(writer.rejectedText.value).toEqual({ text: '坏话', words: ['坏'] })
  writer.rejectedText.value = undefined // they tap it, and look at another app
  await writer.serverDraft.reload()
  expect(writer.rejectedText.value).toBeUndefined()
  writer.text.value = '好话'
  const later = await onPage(setup)
  await wait(0)
  expect([later.text.value, later.otherDraft.value]).toEqual(['好话', undefined])
  await later.submit()
  expect(done).toHaveBeenCalled()
})

test('a draft that another phone has saved is shown before another takes its place, and no draft is offered twice', async () => {
  let kept = { text: '第一句', id: 7 }
  const asServersKeepIt = (text: string) => text.replace('��', '')
  const writer = await onPage(() =>
    useTextSubmission({
      getDraftKey: () => 'post',
      fetchServerDraft: async () => ({ ...kept }),
      saveServerDraft: async (text) => (kept = { text: asServersKeepIt(text), id: 7 }),
      send: vi.fn(),
      onSuccess: vi.fn(),
    }),
  )
  await wait(0)
  writer.text.value = '第一句，改过'
  kept.text = '第一句，第二句，第三句'
  await writer.saveDraft()
  expect([writer.otherDraft.value, kept.text]).toEqual(['第一句，第二句，第三句', '第一句，第二句，第三句'])

  writer.dismissOtherDraft()
  for (const text of ['第一句，改过��', '再改过��', '']) {
    writer.text.value = text
    await writer.saveDraft()
    expect([writer.text.value, writer.otherDraft.value, kept.text]).toEqual([text, undefined, asServersKeepIt(text)])
  }

  const box = document.body.appendChild(document.createElement('textarea'))
  box.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  kept.text = '平板上写的'
  await writer.serverDraft.reload()
  expect([writer.text.value, writer.otherDraft.value]).toEqual(['', '平板上写的']) // the box holds letters already
  box.dispatchEvent(new Event('compositionend', { bubbles: true }))
  box.remove()
  writer.dismissOtherDraft()
  await writer.saveDraft()
  expect(kept.text).toBe('') // the same was saved before, but not since

  writer.text.value = '发出去'
  await writer.submit()
  expect(writer.serverDraft.data.value?.id).toBeUndefined() // the next one is no new version of it
})

test('a form stays on the phone without its phone number', async () => {
  const setup = () =>
    useDraft(
      () => 'form',
      () => ({ person: { name: '', phone: '' } }),
      { unstoredFields: ['phone'] },
    )
  const { value } = await onPage(setup)
  Object.assign(value.value.person, { name: '何青', phone: '13700002001' })
  await wait(0)
  expect(JSON.stringify({ ...localStorage })).not.toContain('13700002001')
  expect((await onPage(setup)).value.value).toEqual({ person: { name: '何青', phone: '' } })
})

test('a form that has got a new field since goes on with what was kept', async () => {
  const form = (blank: object) => () =>
    useDraft<object>(
      () => 'form',
      () => blank,
    )
  const before = await onPage(form({ name: '' }))
  before.mergeServerDraft({ name: '何' })
  before.value.value = { name: '何青' }

  const now = await onPage(form({ name: '', city: '' }))
  now.mergeServerDraft({ name: '何', city: '' })
  expect([now.value.value, now.otherDraft.value]).toEqual([{ name: '何青', city: '' }, undefined])
})

test('a form that grew out of the server’s draft is kept, and a guest’s text goes to the member', async () => {
  const setup = () =>
    useDraft(
      () => 'form',
      () => ({ name: '' }),
    )
  const { value, mergeServerDraft } = await onPage(setup)
  mergeServerDraft({ name: '何' })
  value.value.name = '何青'
  expect((await onPage(setup)).value.value.name).toBe('何青')

  localStorage.clear()
  const guest = await onPage(() => {
    session.userinfo = {}
    return setup()
  })
  guest.value.value.name = '许暖'
  session.userinfo = { userId: 1 }
  expect(Object.keys(localStorage).filter((key) => key.startsWith('unsent'))).toEqual(['unsent:1:form'])

  session.userinfo = { userId: 2 }
  expect(guest.value.value.name).toBe('')
  session.userinfo = { userId: 1 }
  expect(guest.value.value.name).toBe('许暖')
})
