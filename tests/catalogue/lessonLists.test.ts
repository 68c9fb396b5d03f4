/** How the mock server filters, sorts and counts the lessons in its lists. */

import { expect, test } from 'vitest'
import type { ItemId } from '@/apis/records/common'
import { Database } from '../../server/core/database'
import type { SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/**
 * Sent with the request and also used to cut the expected list, so both sides agree on where a
 * page ends.
 */
const PAGE_SIZE = 20
// Ids from the seed data
const RAINBOW_VIDEO_ID = 6002
const HEALTH_CATEGORY_ID = 5
const HEALTH_AUDIO_ID = 3002
const AUDIO_OF_OTHER_CATEGORY_ID = 3001

const callAsGuest = createApiClient('guest')

/**
 * The given fields are spread after the page size. Those left out aren't sent, so the server
 * applies its defaults: without `currentPage`, the first page is expected.
 */
async function loadAudioIds(fields: { order?: 'asc' | 'desc'; currentPage?: number; categoryId?: number }) {
  const { audioList } = await callAsGuest('getAudioList', { pageSize: PAGE_SIZE, ...fields })
  return audioList!.map(({ audioId }) => audioId)
}

test('the order from old to new is the exact reverse of that from new to old', async () => {
  const firstPage = await loadAudioIds({ order: 'desc', currentPage: 1 })
  const secondPage = await loadAudioIds({ order: 'desc', currentPage: 2 })
  // The test relies on a second page that is also the last one.
  expect(secondPage.length).toBeGreaterThan(0)
  // A page that isn't full must be the last one, so the two pages together are the whole list. If
  // the seed data grew to 40 lessons or more, this line would fail rather than the comparison
  // below.
  expect(secondPage.length).toBeLessThan(PAGE_SIZE)

  // With 23 lessons, for example, the reversed list would begin with the three of page 2, and the
  // first 20 would end with the fourth newest.
  const allFromOldToNew = [...firstPage, ...secondPage].reverse()
  expect(await loadAudioIds({ order: 'asc' })).toEqual(allFromOldToNew.slice(0, PAGE_SIZE))
})

test('a category contains only its own lessons', async () => {
  const ids = await loadAudioIds({ categoryId: HEALTH_CATEGORY_ID })
  // Both checks are needed: an empty list would pass the second one, and an unfiltered list the
  // first.
  expect(ids).toContain(HEALTH_AUDIO_ID)
  expect(ids).not.toContain(AUDIO_OF_OTHER_CATEGORY_ID)
})

test('a search ignores spaces at the end', async () => {
  const page = await callAsGuest('getVideoList', { videoName: '彩虹 ' })
  expect(page).toMatchObject({ total: 1, videoList: [{ videoId: RAINBOW_VIDEO_ID }] })
})

test('a video is new until the user has opened it', async () => {
  const OPENED = 1
  const NEW = 0
  // The clients share this database. With one database per client, the visit of the customer would
  // not be seen by the later request.
  const db = new Database()
  const loadReadStatus = async (user: SeedUserKey) => {
    const { videoList } = await createApiClient(user, db)('getVideoList', { videoName: '彩虹' })
    return videoList![0].userReadStatus
  }
  // The app sends this request when the user opens a video.
  await createApiClient('customer', db)('addPlayCounts', { pkId: RAINBOW_VIDEO_ID, type: 'video' })
  expect(await loadReadStatus('customer')).toBe(OPENED)
  // The video stays new for another user, so the status is kept per user and not per video.
  expect(await loadReadStatus('learner')).toBe(NEW)
})

test('the categories of the weekly news add up to the whole list', async () => {
  async function countEntries(filter: { cateId?: ItemId; type?: ItemId }) {
    const { count } = await callAsGuest('getWeeklyUpdates', filter)
    return count!
  }
  // "Screen" is the server's word for a filter.
  const categories = await callAsGuest('getWeeklyUpdatesScreen')
  const counts = await Promise.all(categories.map(({ id, type }) => countEntries({ cateId: id, type })))
  // `reduce` has no start value and throws if there are no categories, so an empty answer can't
  // pass the test.
  const sum = counts.reduce((total, count) => total + count)
  // A filter that matches nothing would not change the sum, so the comparison below would miss it.
  expect(counts).not.toContain(0)
  expect(sum).toBe(await countEntries({}))
})
