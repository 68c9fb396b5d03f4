/** The mini player collapses when the user scrolls down, and expands when they scroll up. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { SCROLL_END_MS, useAutoCollapse } from '@/components/player/useAutoCollapse'
import { usePage } from '@/navigation'
import { emitPageEvent, type Page } from '@/navigation/page'
import { resetPlayer } from '@/store/player'
import { createItem, player } from '@/store/player/state'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

// The clock is fake, so `advanceTime` can pass `SCROLL_END_MS` without a real wait.
beforeEach(() => {
  vi.useFakeTimers()
  player.item = createItem({ id: 5, type: ITEM_TYPE.COURSE }) // an empty player never collapses
})
afterEach(() => {
  // `player` is shared by the whole module, so a collapsed state left by one test would otherwise
  // leak into the next.
  resetPlayer()
  vi.useRealTimers()
})

const openPage = () =>
  runInPage(() => {
    useAutoCollapse()
    return usePage()
  })

/** Scrolls through these positions, in px, and then stops. */
async function scroll(page: Page, ...positions: number[]) {
  // Waiting for an event doesn't move the fake clock, so 120 and 300 belong to one scroll, which
  // ends only with the step below.
  for (const scrollTop of positions) await emitPageEvent(page, 'scroll', { scrollTop })
  await advanceTime(SCROLL_END_MS)
}

test('the mini player collapses when the user scrolls down, and expands when they scroll up', async () => {
  const page = await openPage()
  await scroll(page, 120, 300)
  expect(player.collapsed).toBe(true)
  await scroll(page, 200)
  expect(player.collapsed).toBe(false)
})

test('the mini player stays collapsed after a scroll that ends where it began', async () => {
  const page = await openPage()
  await scroll(page, 300)
  // The first scroll ended at 300 and this one ends there too. The short way up from 310 to 300
  // must not count as scrolling up.
  await scroll(page, 310, 300)
  expect(player.collapsed).toBe(true)
})

test('the mini player stays expanded when the user scrolls up a page that was scrolled before the mini player appeared', async () => {
  const page = await runInPage(() => {
    const openedPage = usePage()
    // The position has to be set before `useAutoCollapse` runs. Measured from 500, the later stop
    // at 300 is a move up; measured from 0, it would be a move down and collapse the player.
    openedPage.scroller = Object.assign(document.createElement('div'), { scrollTop: 500 })
    useAutoCollapse()
    return openedPage
  })
  await scroll(page, 300)
  expect(player.collapsed).toBe(false)
})

test('the mini player expands when the user returns to the page', async () => {
  const page = await openPage()
  await scroll(page, 300)
  expect(player.collapsed).toBe(true)
  await emitPageEvent(page, 'show', undefined)
  expect(player.collapsed).toBe(false)
})

test('a mini player that was collapsed on one page is expanded on the next one', async () => {
  player.collapsed = true
  await openPage()
  expect(player.collapsed).toBe(false)
})

test('the mini player stays expanded on a page that the user opens while the page before is still scrolling', async () => {
  const scrollingPage = await openPage()
  // No time passes after this event, so the end of the scroll is still pending when the next page
  // opens. It falls due during the `advanceTime` below and must not collapse the player there.
  await emitPageEvent(scrollingPage, 'scroll', { scrollTop: 300 })
  await openPage()
  await advanceTime(SCROLL_END_MS)
  expect(player.collapsed).toBe(false)
})
