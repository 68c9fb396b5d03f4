/*
 * Checks which lesson is in the player after a page has offered the one studied last, with and
 * without a tap on another lesson. The audio device and the server are replaced by mocks, and the
 * answers arrive on a fake clock, so a tap can overlap with the page's own work.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { audioPlayNext } from '@/apis/listening'
import { useLastLearned, type AudioRowData } from '@/components/player/useLastLearned'
import { usePage } from '@/navigation'
import { hostPlayer, player, playItem, rememberLesson, resetPlayer } from '@/store/player'
import { onPage } from '../support/onPage'

vi.mock('@/apis/listening', () => ({ audioPlayNext: vi.fn() }))
vi.mock('@/platform/audio', () => ({ openAudio: () => ({ load() {}, play() {}, stop() {} }) }))
afterEach(() => vi.useRealTimers())

const row = (id: number): AudioRowData => ({ id, courseId: id, type: 1, order: 'asc', title: '', counts: 0, src: '/a' })

test.each([
  ['lies ready when nothing was chosen', undefined, { id: 1, paused: true }],
  ['gives way to a tap whose answer is still on its way', 2, { id: 2, paused: false }],
])('the lesson last studied %s', async (_, tapped, expected) => {
  vi.useFakeTimers()
  resetPlayer()
  // Stores lesson 1 for column 5, the same column that the page passes below.
  rememberLesson(5, 1)
  // Each answer takes 500 ms and repeats the requested id.
  vi.mocked(audioPlayNext).mockImplementation(
    (fields) => new Promise((done) => setTimeout(done, 500, { playInfo: { id: fields?.id, audioAddress: '/a' } })),
  )
  await onPage(() => {
    hostPlayer(usePage())
    useLastLearned({ columnId: () => 5, rows: () => [row(1), row(2)], list: () => undefined })
  })
  if (tapped) void playItem({ type: 1, id: tapped })
  await vi.advanceTimersByTimeAsync(1000)
  expect({ id: player.item?.id, paused: player.paused }).toEqual(expected)
})
