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
import { COLUMN_ID, createItemResponse, server } from './simulatedServer'

const LAST_STUDIED_ID = 1
const OTHER_ID = 2
const RESPONSE_MS = 500
/** The page requests the lesson after a short pause. By this time, the request has been sent, but not answered. */
const REQUEST_SENT_MS = 400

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
    // The response to the page's own request arrives last, so it could replace the lesson that the user has chosen.
    const responseMs = fields.id === LAST_STUDIED_ID ? 2 * RESPONSE_MS : RESPONSE_MS
    await new Promise((resolve) => setTimeout(resolve, responseMs))
    return createItemResponse(fields)
  }
  saveLastStudiedLesson(COLUMN_ID, LAST_STUDIED_ID)
  await runInPage(() => {
    registerPlayerPage(usePage())
    useLastStudiedLesson({
      getColumnId: () => COLUMN_ID,
      getRows: () => [createRow(LAST_STUDIED_ID), createRow(OTHER_ID)],
      getList: () => undefined, // this page doesn't draw the rows
    })
  })
})
afterEach(() => vi.useRealTimers())

test('the player loads the lesson that was studied last, but doesn’t start it', async () => {
  await advanceTime(3 * RESPONSE_MS)
  expect(player.item?.id).toBe(LAST_STUDIED_ID)
  expect(player.paused).toBe(true)
})

test.each([
  { moment: 'before the page requests the last one', elapsedMs: 0 },
  { moment: 'while the last one is loading', elapsedMs: REQUEST_SENT_MS },
])('a lesson that the user chooses $moment takes precedence', async ({ elapsedMs }) => {
  await advanceTime(elapsedMs)
  void playItem({ type: ITEM_TYPE.COURSE, id: OTHER_ID })
  await advanceTime(3 * RESPONSE_MS)
  expect(player.item?.id).toBe(OTHER_ID)
  expect(player.paused).toBe(false)
})
