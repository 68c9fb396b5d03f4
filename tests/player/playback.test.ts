/*
 * Runs the player's store against a fake phone and a fake server, and checks which item it holds,
 * whether it sounds and which reports go out. A test chooses an item, `server.answer` supplies its
 * data, and the store drives the phone, whose progress and end the test sends by hand. Reports
 * pile up in `server.sent` until `sent()` takes them out, so a test calls it before the step whose
 * reports it wants to see alone. The tests share both fakes and the storage, so the setup resets
 * the player, the storage and the server each time.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { relaunch, topPage } from '@/navigation'
import type { AudioEvent, Track } from '@/platform/audio'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { startListeningReports } from '@/services/audioReports'
import {
  closePlayer,
  registerPlayerPage,
  playNext,
  pause,
  play,
  player,
  playItem,
  playRecording,
  playPrevious,
  updateNeighbors,
  resetPlayer,
} from '@/store/player'
import { startSession } from '@/store/session'
import { waitForPromises } from '../support/clock'

/** The phone's player, as the app sees it: the track that it holds, whether it plays, and how it sends events. */
const phone = vi.hoisted(() => ({ track: undefined as Track | undefined, sounds: false, send: (_: AudioEvent) => {} }))
// Vitest moves this call above the imports, so `phone` has to come from `vi.hoisted` to exist in
// time. `play` and `pause` send their event before they return, while `stop` sends none.
vi.mock('@/platform/audio', () => ({
  createAudioPlayer(listener: (event: AudioEvent) => void) {
    phone.send = listener
    return {
      load(track: Track) {
        phone.track = track
        phone.sounds = false
      },
      play() {
        phone.sounds = true
        listener({ type: 'play' })
      },
      pause() {
        phone.sounds = false
        listener({ type: 'pause' })
      },
      seek() {},
      stop() {
        phone.sounds = false
        phone.track = undefined
      },
    }
  },
}))

type Sent = [path: string, fields: Record<string, unknown>]
const server = vi.hoisted(() => ({ sent: [] as Sent[], answer: (_: Record<string, unknown>): unknown => undefined }))
// Requests for an item are answered by the current test and not recorded. Other requests are
// recorded as reports and get no answer.
vi.mock('@/apis/http', () => ({
  getUnshownMessage: () => '网络异常',
  POST: async (path: string, fields: Record<string, unknown>) => {
    // The copy through JSON keeps the fields as they were when sent and drops undefined ones, as a
    // JSON request body would.
    const kept = JSON.parse(JSON.stringify(fields)) as Record<string, unknown>
    if (path.endsWith('/audioPlayNext')) return server.answer(kept)
    // Cuts everything up to the last "study/" or "practice/", and the version, so that the tests
    // can compare short paths.
    server.sent.push([path.replace(/^.*(study|practice)\//, '').replace('v1.0/', ''), kept])
  },
}))
/**
 * The recording's id differs from the item's, so that the two play counts can be told apart: item
 * 1 has recording 901. A neighbor of -1 means that there is none.
 */
const item = (fields: Record<string, unknown>, more = {}) => ({
  playInfo: {
    id: Number(fields.id),
    audioId: 900 + Number(fields.id),
    audioAddress: `/media/${fields.id}`,
    title: `第${fields.id}课`,
    columnId: 5,
    columnName: '睡眠',
    duration: 300,
    ...more,
  },
  lastOne: -1,
  nextOne: -1,
})
/**
 * Jumps to a position without any waiting. The tests expect this position as the listening time,
 * so `listen(80)` leads to a report of 80 seconds.
 */
const listen = (position: number, duration = 300) => phone.send({ type: 'time', position, duration })
/**
 * Empties the list as it reads it, so each call returns just the reports since the last one.
 */
const sent = () => server.sent.splice(0)

let leavePage = () => {}
beforeEach(async () => {
  resetPlayer()
  localStorage.clear()
  server.answer = item
  server.sent = []
  leavePage()
  await relaunch('pages/home/curriculum/Curriculum')
  // This has to follow `relaunch`, since `topPage` must already be the new page. The returned
  // function is kept for the next test's setup.
  leavePage = registerPlayerPage(topPage.value!)
  startListeningReports()
})

const course = (id: number) => ({ type: 1, id, courseBeFree: true })

describe('reports', () => {
  const study = ['/studyDuration', { duration: 75 }]
  // `whole` is 1 if the phone has sent "ended", and 0 if the item was replaced or closed before
  // that.
  const practice = (whole: 0 | 1, more = {}) => [
    'saveStudyTime',
    { studentId: 7, studyTime: 75, courseId: 1, fullStudy: whole, activiteId: 3, ...more },
  ]
  const done = (type: string) => ['complete', { pkId: 1, type }]
  const counts = (word: string) => [
    ['addPlayCounts', { pkId: 1, type: word }],
    ['addPlayCounts', { pkId: 901, type: 'audio' }],
  ]
  // Each row gives the reports in the order of sending: when item 1 starts, when item 2 replaces
  // it, when it ends and when the player is closed.
  it.each<[string, number, Record<'start' | 'left' | 'over' | 'closed', unknown[]>]>([
    ['a course', 1, { start: counts('course'), left: [study], over: [done('course'), study], closed: [study] }],
    [
      'a minute',
      3,
      {
        start: [['addPlayCounts', { pkId: 901, type: 'audio' }]],
        left: [study],
        over: [done('audio'), study],
        closed: [study],
      },
    ],
    [
      'a class of the teachers',
      11,
      { start: counts('course'), left: [practice(0)], over: [done('course'), practice(1)], closed: [practice(0)] },
    ],
    [
      'a class with a schedule',
      12,
      { start: counts('course'), left: [practice(0)], over: [done('course'), practice(1)], closed: [practice(0)] },
    ],
    ['a lecture training', 13, { start: [], left: [study], over: [], closed: [study] }],
    [
      'a camp',
      14,
      {
        start: [['addZarvicTrainingStudyLog', { courseId: 1 }]],
        left: [],
        over: [['zarvic/complete', { courseId: 1 }]],
        closed: [],
      },
    ],
    [
      'a team column',
      16,
      {
        start: [['addPlayCounts', { pkId: 1, type: 'team' }]],
        left: [study],
        over: [done('course'), study],
        closed: [study],
      },
    ],
    ['an earlier review', 22, { start: [], left: [], over: [], closed: [] }],
  ])('%s sends each report once', async (_, type, expected) => {
    storage.set('studentId', 7)
    storage.set('activityId', 3)
    server.answer = (fields) => item(fields, { columnId: '' })
    const begin = async () => {
      await playItem({ type, id: 1 })
      const start = sent()
      // The position equals the duration, yet `left` and `closed` expect `fullStudy` 0 for the
      // classes. For `saveStudyTime`, it's the event "ended" that counts, not the position.
      listen(75, 75)
      return start
    }
    expect(await begin()).toEqual(expected.start)
    await playItem({ type, id: 2 })
    // Item 2 starts at once and reports its own plays, with the ids 2 and 902. They are removed
    // here to leave the reports about item 1.
    expect(sent().filter(([, fields]) => fields.courseId !== 2 && fields.pkId !== 2 && fields.pkId !== 902)).toEqual(
      expected.left,
    )
    // Item 2 has no listening time yet, and the time of item 1 is already reported, so closing
    // adds nothing.
    closePlayer()
    expect(sent()).toEqual([])

    await begin()
    phone.send({ type: 'ended' })
    expect(sent()).toEqual(expected.over)
    closePlayer()
    expect(sent()).toEqual([])

    await begin()
    closePlayer()
    closePlayer()
    expect(sent()).toEqual(expected.closed)
  })

  // Here the position does decide: 297.9 of 300 seconds is rounded down to 297 and isn't a full
  // study, while 299.4 becomes 299 and is one. 59 seconds are too short for a record.
  it.each([
    [59, undefined],
    [297.9, { studyTime: 297, fullStudy: 0 }],
    [299.4, { studyTime: 299, fullStudy: 1 }],
  ])('left at %d seconds a course of 300', async (position, expected) => {
    await playItem(course(1))
    listen(position)
    sent()
    closePlayer()
    // The record is the second report. At 59 seconds there is no second one, so `completion` is
    // undefined.
    const [, completion] = sent()
    expect(completion).toEqual(expected && ['course/complete', { columnId: 5, courseId: 1, type: 1, ...expected }])
  })

  it('a class lesson that has played to its end reports its content type and fulfils the campaign task', async () => {
    startSession({ token: 't', userinfo: { userId: 1 } })
    storage.set('newDaysActivityId', 8)
    storage.set('newDaysActivityType', JSON.stringify({ course: 4 }))
    playRecording({ type: 11, id: 1, src: '/media/1', duration: 61, practicalApiType: 2 })
    listen(61, 61)
    phone.send({ type: 'ended' })
    // No `audioId` was passed, so the play of the recording isn't counted. The stored code 4
    // becomes `taskType`, and both class ids are 0 because the storage holds none.
    expect(sent()).toEqual([
      ['addPlayCounts', { pkId: 1, type: 'course' }],
      ['fulfilTask', { activityId: 8, taskType: 4 }],
      ['complete', { pkId: 1, type: 'course' }],
      ['saveStudyTime', { studentId: 0, studyTime: 61, courseId: 1, fullStudy: 1, activiteId: 0, type: 2 }],
    ])
  })
})

describe('choosing', () => {
  it('replaces all fields of the item before, and plays nothing for an item without an address', async () => {
    playRecording({ type: 11, id: 1, src: '/media/1', practicalApiType: 2, nextId: 4 })
    // Null and 0 as neighbors must both become -1, and a null title an empty string.
    server.answer = (fields) => ({ ...item(fields, { audioAddress: '', title: null }), lastOne: 0, nextOne: null })
    await playItem(course(2))
    expect(player.item).toMatchObject({ id: 2, src: '', title: '', practicalApiType: '', prevId: -1, nextId: -1 })
    expect([phone.sounds, phone.track, player.paused]).toEqual([false, undefined, true])
  })

  it('ignores a response once another item was chosen or the player was closed', async () => {
    const waiting: Array<() => void> = []
    server.answer = (fields) => new Promise((done) => waiting.push(() => done(item(fields))))
    const first = playItem(course(1))
    const second = playItem(course(2))
    // The answers arrive in reverse order: item 2 first, then the outdated item 1. This works
    // because `playItem` sends its request before it first waits, so both entries of `waiting`
    // already exist.
    waiting[1]()
    waiting[0]()
    expect(await Promise.all([first, second])).toEqual([false, true])
    expect(player.item?.id).toBe(2)

    const third = playItem(course(3))
    closePlayer()
    waiting[2]()
    expect([await third, player.item, phone.sounds]).toEqual([false, undefined, false])
  })

  // The first two answers arrive but refuse the item through `canBuy` or `canShelves`. The third
  // one fails as a request, and the toast shows the text of `getUnshownMessage`.
  it.each([
    ['an expired team column', () => item({ id: 2 }, { canBuy: false }), '专栏已过期'],
    ['a withdrawn team column', () => item({ id: 2 }, { canBuy: true, canShelves: false }), '专栏已下架'],
    [
      'no connection',
      () => {
        throw new Error()
      },
      '网络异常',
    ],
  ])(
    '%s keeps the item before in the player, paused, and its time is reported when it is closed',
    async (_, answer, words) => {
      await playItem({ type: 16, id: 1 })
      listen(80)
      sent()
      server.answer = answer
      expect(await playItem({ type: 16, id: 2 })).toBe(false)
      expect([player.item?.id, player.paused, phone.sounds, feedback.toast?.text]).toEqual([1, true, false, words])
      closePlayer()
      expect(sent()).toEqual([['/studyDuration', { duration: 80 }]])
    },
  )

  // Item 2 gets into the player in each case. What happens during the request decides only whether
  // it sounds.
  it.each<[string, () => unknown, boolean]>([
    ['a pause', pause, false],
    ['a page without a player', () => relaunch('pages/home/dayClassList/dayClassList'), false],
    ['a pause that is taken back', () => [pause(), play()], true],
  ])('an item that is being fetched respects %s', async (_, meanwhile, sounds) => {
    await playItem(course(1))
    let arrive = () => {}
    server.answer = (fields) => new Promise((done) => (arrive = () => done(item(fields))))
    const coming = playItem(course(2))
    await meanwhile()
    arrive()
    await coming
    expect([player.item?.id, phone.sounds, player.paused, player.pendingItem]).toEqual([2, sounds, !sounds, undefined])
  })

  // Position 40 means that the recording went on, and 0 that it began anew. A different
  // `contentId` makes a new recording even at the same address. An equal one, or an address that
  // differs just in its query, doesn't.
  it.each([
    ['another content', { contentId: 7, src: '/a' }, { contentId: 8, src: '/a' }, 0],
    ['another address', { src: '/a' }, { src: '/b' }, 0],
    ['the same recording, signed anew', { src: '/a?t=1' }, { src: '/a?t=2' }, 40],
    ['the same content under a new address', { contentId: 7, src: '/a?t=1' }, { contentId: 7, src: '/a?t=2' }, 40],
  ])('distinguishes recordings with the same id: %s', (_, first, second, position) => {
    playRecording({ type: 11, id: 1, ...first })
    listen(40)
    playRecording({ type: 11, id: 1, ...second })
    expect([player.position, phone.sounds]).toEqual([position, true])
  })

  it("says so when a failed recording's new address doesn't come either", async () => {
    playRecording({ type: 11, id: 1, src: '/a', fetchNewSrc: async () => undefined })
    phone.send({ type: 'error' })
    // Clears what the error itself may have shown, so that the toast checked below comes from
    // `play`.
    feedback.toast = undefined
    play()
    await waitForPromises()
    expect([player.paused, player.pendingItem, feedback.toast]).toMatchObject([
      true,
      undefined,
      { text: '播放失败，请刷新重试' },
    ])
  })

  it('puts an item into the player without a sound, and counts the play when it starts', async () => {
    await playItem(course(1), { start: false })
    // The phone doesn't even have the track yet: it is loaded when `play` is called, and the two
    // play counts are sent then.
    expect([player.item?.id, player.paused, phone.track, sent()]).toEqual([1, true, undefined, []])
    play()
    expect([phone.sounds, sent().length]).toEqual([true, 2])
  })
})

describe('lists', () => {
  // A list of the items 1 to 3. With "desc", item 2 is followed by 1 and preceded by 3; beyond
  // either end, the neighbor is -1.
  const row = (fields: Record<string, unknown>) => {
    const id = Number(fields.id)
    const step = fields.order === 'asc' ? 1 : -1
    const at = (one: number) => (one < 1 || one > 3 ? -1 : one)
    return { ...item(fields), lastOne: at(id - step), nextOne: at(id + step) }
  }

  it('go on by themselves on every page, while a page without a mini player starts nothing', async () => {
    server.answer = row
    await playItem({ ...course(2), order: 'desc' })
    listen(100)
    await relaunch('pages/home/dayClassList/dayClassList')
    expect(phone.sounds).toBe(true)
    phone.send({ type: 'ended' })
    await vi.waitFor(() => expect(player.item?.id).toBe(1))
    expect([phone.track?.src, phone.sounds, player.paused]).toEqual(['/media/1', true, false])
    // The last known position was 100, but an item that has ended counts with its whole duration
    // of 300 seconds.
    expect(sent().filter(([path]) => path === '/studyDuration')).toEqual([['/studyDuration', { duration: 300 }]])

    pause()
    play()
    // Going on within a list is allowed on this page, but a newly chosen item is only put into the
    // player, paused.
    await playItem(course(3))
    expect([player.item?.id, player.paused, phone.sounds]).toEqual([3, true, false])
  })

  // A "pause" from the phone around the end must not be taken for a pause by the user, or the list
  // would stop after item 2.
  it.each([
    ['just before', ['pause', 'ended']],
    ['just after', ['ended', 'pause']],
  ] as const)('go on if the phone sends "pause" %s the end', async (_, news) => {
    server.answer = row
    await playItem({ ...course(2), order: 'desc' })
    listen(299)
    for (const type of news) phone.send({ type })
    await waitForPromises()
    expect([player.item?.id, player.paused, phone.sounds]).toEqual([1, false, true])
    pause()
    for (const type of news) phone.send({ type })
    expect(player.paused).toBe(true)
  })

  it('skip items without a recording when they go on by themselves, but not when the user taps "next"', async () => {
    const silent = { audioAddress: '' }
    // Item 2 has no address. After item 1, `Number(id) - 1` is 0, so `nextOne` is the string "-1",
    // which the player must store as the number -1.
    server.answer = (fields) => ({
      ...row(fields),
      ...(Number(fields.id) === 2 && item(fields, silent)),
      nextOne: Number(fields.id) - 1 || '-1',
    })
    await playItem({ ...course(3), order: 'desc' })
    listen(299)
    phone.send({ type: 'ended' })
    await waitForPromises()
    expect([player.item?.id, player.item?.nextId, phone.sounds]).toEqual([1, -1, true])
    await playItem({ ...course(3), order: 'desc' })
    await playNext()
    expect([player.item?.id, feedback.toast?.text]).toEqual([2, '这一节暂时没有音频'])
  })

  it('report the completion of each course, not only of the first', async () => {
    server.answer = row
    await playItem({ ...course(3), order: 'desc' })
    // Item 3 is left at 100 of 300 seconds, item 2 plays to its end, and item 1 is closed at 100.
    // This gives the `fullStudy` values 0, 1 and 0.
    for (const go of [playNext, () => phone.send({ type: 'ended' })]) {
      listen(100)
      await go()
      await waitForPromises()
    }
    listen(100)
    closePlayer()
    const studied = sent().filter(([path]) => path === 'course/complete')
    expect(studied.map(([, { courseId, fullStudy }]) => [courseId, fullStudy])).toEqual([
      [3, 0],
      [2, 1],
      [1, 0],
    ])
  })

  it('tell the user where they end, and follow a changed order', async () => {
    server.answer = row
    await playItem({ ...course(1), order: 'desc' })
    expect([await playNext(), feedback.toast?.text]).toEqual([false, '已经是最后一篇了'])
    // Only the neighbors change; item 1 stays in the player. It was the last item in descending
    // order and is now the first.
    await updateNeighbors(1, 'asc')
    expect(player.item).toMatchObject({ id: 1, order: 'asc', prevId: -1, nextId: 2 })
    expect([await playPrevious(), feedback.toast?.text]).toEqual([false, '已经是第一篇了'])
    expect([await playNext(), player.item?.id]).toEqual([true, 2])
  })

  it('of weekly news identify their items by id and resource type', async () => {
    // The neighbor's id must be split: "12_5" is item 12 with the resource type "5", which stays a
    // string. `unid` keeps the whole text.
    server.answer = (fields) => ({ ...item(fields), nextOne: '12_5' })
    await playItem({ type: 29, id: 4, resourceType: 3 })
    sent()
    await playNext()
    expect(player.item).toMatchObject({ id: 12, type: 29, resourceType: '5', unid: '12_5' })
    expect(sent()[0]).toEqual(['addPlayCounts', { pkId: 12, type: 'article' }])
  })
})

it('goes on where a course was left: each column keeps one position, and none after the end of the course', async () => {
  // The keys contain the type, the column and the item's id. Column 55 is there because its key
  // begins like that of column 5 and must not be removed with it.
  storage.set('audioPositionData', { type1columnId5audio1: 125, type1columnId55audio9: 30 })
  await playItem(course(1))
  expect(phone.track?.startAt).toBe(125)
  await playItem(course(2))
  listen(40)
  // Item 2 is in the same column, so its position replaces the 125 seconds of item 1.
  expect(storage.get('audioPositionData')).toEqual({ type1columnId5audio2: 40, type1columnId55audio9: 30 })
  phone.send({ type: 'ended' })
  expect(storage.get('audioPositionData')).toEqual({ type1columnId55audio9: 30 })
})
