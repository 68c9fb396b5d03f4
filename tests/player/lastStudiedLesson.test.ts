import { afterEach, expect, test, vi } from 'vitest'
import { audioPlayNext } from '@/apis/listening'
import { useLastStudiedLesson, type AudioRowData } from '@/components/player/useLastStudiedLesson'
import { usePage } from '@/navigation'
import { registerPlayerPage, player, playItem, saveLastStudiedLesson, resetPlayer } from '@/store/player'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/listening', () => ({ audioPlayNext: vi.fn() }))
vi.mock('@/platform/audio', () => ({ createAudioPlayer: () => ({ load() {}, play() {}, stop() {} }) }))
afterEach(() => vi.useRealTimers())

const row = (id: number): AudioRowData => ({ id, courseId: id, type: 1, order: 'asc', title: '', counts: 0, src: '/a' })

test.each([
  ['lies ready when nothing was chosen', undefined, { id: 1, paused: true }],
  ['gives way to a tap whose answer is still on its way', 2, { id: 2, paused: false }],
])('the lesson last studied %s', async (_, tapped, expected) => {
  vi.useFakeTimers()
  resetPlayer()
  saveLastStudiedLesson(5, 1)
  vi.mocked(audioPlayNext).mockImplementation(
    (fields) => new Promise((done) => setTimeout(done, 500, { playInfo: { id: fields?.id, audioAddress: '/a' } })),
  )
  await runInPage(() => {
    registerPlayerPage(usePage())
    useLastStudiedLesson({ columnId: () => 5, rows: () => [row(1), row(2)], list: () => undefined })
  })
  if (tapped) void playItem({ type: 1, id: tapped })
  await vi.advanceTimersByTimeAsync(1000)
  expect({ id: player.item?.id, paused: player.paused }).toEqual(expected)
})
