import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatDuration } from '@/features/live/broadcast/formatDuration'
import { PRE_WX_LIVE, WX_LIVE } from '@/features/live/broadcast/kinds'
import { useBroadcast } from '@/features/live/broadcast/useBroadcast'
import { relaunch } from '@/navigation'
import { withAppInBackground } from '@/platform/appState'
import { phonePrompt } from '@/store/gate'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { fakeService, ok, type Said } from './service'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const LIVE = ok({ liveBroadcasting: { status: 1 }, status: true, onLineCount: 3 })
const MORNING = Date.UTC(2026, 0, 1)
const leave = () => relaunch('pages/live/entry')

async function watching(answers: Record<string, Said>, kind = WX_LIVE) {
  await leave()
  const asked = fakeService(answers)
  const page = await runInPage(() => useBroadcast(kind), { path: 'pages/home/wxLive/WxLive', query: { id: 1 } })
  await advanceTime(0)
  return { ...page, asked: () => asked.map(({ body }) => new URLSearchParams(body).get('type') ?? 'info') }
}

test.each([
  ['a viewer', WX_LIVE, ok({ onLineCount: 4 }), ['info', 'add', 'query', 'subtract']],
  ['a viewer whose arrival was lost', WX_LIVE, 'offline' as const, ['info', 'add', 'query']],
  ['a preview', PRE_WX_LIVE, ok({ onLineCount: 4 }), ['info', 'info', 'query']],
])('%s, away for a moment and then gone', async (_, kind, ViewCount, expected) => {
  const { asked } = await watching({ BroadCastInfo: LIVE, ViewCount }, kind)
  await withAppInBackground(async () => {})
  await advanceTime(60_000)
  await leave()
  await advanceTime(120_000)
  expect(asked()).toEqual(expected)
})

test("counts down by the server's clock, and asks now and then while the start is late", async () => {
  const answers = {
    BroadCastInfo: ok({ liveBroadcasting: { status: 0, airtime: MORNING + 9000 }, systemTime: MORNING + 4000 }),
    ViewCount: ok({}),
  }
  const { request, countdown, asked } = await watching(answers)
  expect(countdown.secondsLeft.value).toBe(5)
  answers.BroadCastInfo = ok({ liveBroadcasting: { status: 0, airtime: MORNING + 9000 }, systemTime: MORNING + 10_000 })
  await advanceTime(20_000)
  expect([countdown.secondsLeft.value, asked()]).toEqual([0, ['info', 'info']])
  answers.BroadCastInfo = LIVE
  await advanceTime(90_000)
  expect(request.data.value?.status).toBe(true)
})

test('a start that is put off is asked for at its new time', async () => {
  const at = (airtime: number, systemTime: number) =>
    ok({ liveBroadcasting: { status: 0, airtime: MORNING + airtime }, systemTime: MORNING + systemTime })
  const answers = { BroadCastInfo: at(9000, 4000), ViewCount: ok({}) }
  const { request } = await watching(answers)
  answers.BroadCastInfo = at(600_000, 10_000)
  await advanceTime(20_000)
  answers.BroadCastInfo = LIVE
  await advanceTime(600_000)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that never came is asked for no more', async () => {
  const { asked } = await watching({
    BroadCastInfo: ok({ liveBroadcasting: { status: 0, airtime: MORNING }, systemTime: MORNING + 13 * 3600_000 }),
  })
  await advanceTime(3600_000)
  expect(asked()).toEqual(['info', 'info'])
})

test('a start whose answer is lost is asked for again, and ever more seldom', async () => {
  const answers: Record<string, Said> = {
    BroadCastInfo: ok({ liveBroadcasting: { status: 0, airtime: MORNING + 9000 }, systemTime: MORNING + 4000 }),
    ViewCount: ok({}),
  }
  const { request, asked } = await watching(answers)
  answers.BroadCastInfo = 'offline'
  await advanceTime(20_000)
  expect(asked().length).toBeGreaterThan(2)
  await advanceTime(3600_000)
  for (let times = 0; times < 5; times++) await withAppInBackground(async () => {}) // each return asks too
  const before = asked().length
  expect(before).toBeLessThan(140)
  await advanceTime(600_000)
  expect(asked().length - before).toBeLessThan(22)
  answers.BroadCastInfo = LIVE
  await advanceTime(90_000)
  expect(request.data.value?.status).toBe(true)
})

test('a member without a phone number has to bind one', async () => {
  await watching({ BroadCastInfo: { code: 201, msg: '请先绑定手机号' } })
  expect(phonePrompt).toEqual({ isShown: true, isMandatory: true })
})

test('durations', () => {
  expect([60, 61.9, 3600, 3661, 7205].map(formatDuration)).toEqual([
    '60秒',
    '1分1秒',
    '60分0秒',
    '1小时1分1秒',
    '2小时5秒',
  ])
})
