/** When the user opens a column, the lesson that they have studied last is put into the player. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import type { AudioRowData } from '@/components/player/audioRowData'
import { useLastStudiedLesson } from '@/components/player/useLastStudiedLesson'
import { usePage } from '@/navigation'
import { registerPlayerPage, player, playItem, saveLastStudiedLesson } from '@/store/player'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { openPlayerPageBeforeEach } from './playerPage'
import { COLUMN_ID, createItemData, server } from './simulatedServer'

const LAST_STUDIED_ID = 1
const CHOSEN_ID = 2

/** The page waits for a moment before it requests the lesson. After this time, the request is on its way. */
const REQUEST_SENT_MS = 400
const FAST_RESPONSE_MS = 500
const SLOW_RESPONSE_MS = 1000

/** By then, the server has answered all requests. */
const ALL_ANSWERED_MS = 1500

const createRow = (id: number): AudioRowData => ({
  id,
  type: ITEM_TYPE.COURSE,
  order: 'asc',
  title: '',
  playCount: 0,
  src: '/media',
})

/**
 * Delays the responses so that the one to the page's own request arrives last. It could then replace the lesson that
 * the user has chosen.
 */
function delayResponses() {
  server.getItem = async (fields) => {
    const responseMs = fields.id === LAST_STUDIED_ID ? SLOW_RESPONSE_MS : FAST_RESPONSE_MS
    await new Promise((resolve) => setTimeout(resolve, responseMs))
    return createItemData(fields)
  }
}

openPlayerPageBeforeEach() // also empties the player and the storage
beforeEach(async () => {
  vi.useFakeTimers()
  delayResponses()
  saveLastStudiedLesson(COLUMN_ID, LAST_STUDIED_ID)
  // Replaces the page that is already open by one with a list of lessons.
  await runInPage(() => {
    registerPlayerPage(usePage())
    useLastStudiedLesson({
      getColumnId: () => COLUMN_ID,
      getRows: () => [createRow(LAST_STUDIED_ID), createRow(CHOSEN_ID)],
      getList: () => undefined, // this page doesn't draw the rows
    })
  })
})
afterEach(() => vi.useRealTimers())

test('the player loads the lesson that was studied last, but doesn’t start it', async () => {
  await advanceTime(ALL_ANSWERED_MS)
  expect(player.item?.id).toBe(LAST_STUDIED_ID)
  expect(player.paused).toBe(true)
})

test.each([
  { moment: 'before the page requests the last studied one', elapsedMs: 0 },
  { moment: 'while the last studied one is loading', elapsedMs: REQUEST_SENT_MS },
])('a lesson that the user chooses $moment takes precedence', async ({ elapsedMs }) => {
  await advanceTime(elapsedMs)
  void playItem({ type: ITEM_TYPE.COURSE, id: CHOSEN_ID })
  await advanceTime(ALL_ANSWERED_MS)
  expect(player.item?.id).toBe(CHOSEN_ID)
  expect(player.paused).toBe(false)
})
