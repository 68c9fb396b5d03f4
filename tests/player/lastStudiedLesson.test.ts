import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import type { AudioRowData } from '@/components/player/audioRowData'
import { useLastStudiedLesson } from '@/components/player/useLastStudiedLesson'
import { usePage } from '@/navigation'
import { registerPlayerPage, player, playItem, saveLastStudiedLesson } from '@/store/player'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { createItemResponse, openPlayerPageBeforeEach, server } from './simulatedPlayer'

/** When the user opens a column, the lesson that they have studied last is put into the player. */

const COLUMN = 5
const LAST_STUDIED_LESSON = 1
const OTHER_LESSON = 2
const RESPONSE_MS = 500

const createRow = (id: number): AudioRowData => ({
  id,
  type: ITEM_TYPE.COURSE,
  order: 'asc',
  title: '',
  playCount: 0,
  src: '/media',
})

openPlayerPageBeforeEach()
beforeEach(async () => {
  vi.useFakeTimers()
  server.getItem = async (fields) => {
    await new Promise((resolve) => setTimeout(resolve, RESPONSE_MS))
    return createItemResponse(fields)
  }
  saveLastStudiedLesson(COLUMN, LAST_STUDIED_LESSON)
  await runInPage(() => {
    registerPlayerPage(usePage())
    useLastStudiedLesson({
      columnId: () => COLUMN,
      rows: () => [createRow(LAST_STUDIED_LESSON), createRow(OTHER_LESSON)],
      list: () => undefined,
    })
  })
})
afterEach(() => vi.useRealTimers())

test('the lesson is in the player, paused', async () => {
  await advanceTime(2 * RESPONSE_MS)
  expect(player.item?.id).toBe(LAST_STUDIED_LESSON)
  expect(player.paused).toBe(true)
})

test('a lesson that the user chooses meanwhile takes precedence', async () => {
  void playItem({ type: ITEM_TYPE.COURSE, id: OTHER_LESSON })
  await advanceTime(2 * RESPONSE_MS)
  expect(player.item?.id).toBe(OTHER_LESSON)
  expect(player.paused).toBe(false)
})
