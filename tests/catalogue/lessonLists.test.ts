import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import type { SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** The lists of lessons on the mock server. */

const RAINBOW_VIDEO_ID = 6002
const HEALTH_CATEGORY_ID = 5
const AUDIO_ABOUT_EYES_ID = 3002
const AUDIO_ABOUT_SKIN_ID = 3001

async function loadAudioIds(fields: object) {
  const { audioList } = await createApiClient('guest')('getAudioList', { pageSize: 20, ...fields })
  return audioList!.map(({ audioId }) => audioId)
}

test('a list can be reversed, and continues on the next page', async () => {
  const newestFirst = [
    ...(await loadAudioIds({ order: 'desc', currentPage: 1 })),
    ...(await loadAudioIds({ order: 'desc', currentPage: 2 })),
  ]
  const oldestFirst = await loadAudioIds({ order: 'asc' })
  expect(oldestFirst).toEqual(newestFirst.reverse().slice(0, 20))
})

test('a category contains only its own lessons', async () => {
  const ids = await loadAudioIds({ categoryId: HEALTH_CATEGORY_ID })
  expect(ids).toContain(AUDIO_ABOUT_EYES_ID)
  expect(ids).not.toContain(AUDIO_ABOUT_SKIN_ID)
})

test('a search ignores spaces at the end', async () => {
  const page = await createApiClient('guest')('getVideoList', { videoName: '彩虹 ' })
  expect(page).toMatchObject({ total: 1, videoList: [{ videoId: RAINBOW_VIDEO_ID }] })
})

test('a video is new until the user has opened it', async () => {
  const OPENED = 1
  const NEW = 0
  const db = new Database()
  const loadReadStatus = async (user: SeedUserKey) => {
    const { videoList } = await createApiClient(user, db)('getVideoList', { videoName: '彩虹' })
    return videoList![0].userReadStatus
  }
  await createApiClient('customer', db)('addPlayCounts', { pkId: RAINBOW_VIDEO_ID, type: 'video' })
  expect(await loadReadStatus('customer')).toBe(OPENED)
  expect(await loadReadStatus('learner')).toBe(NEW)
})

test('every entry of the weekly news belongs to exactly one category', async () => {
  const callApi = createApiClient('guest')
  const countEntries = async (fields: object = {}) => (await callApi('getWeeklyUpdates', { ...fields })).count!
  const categories = await callApi('getWeeklyUpdatesScreen')
  const counts = await Promise.all(categories.map(({ id, type }) => countEntries({ cateId: id, type })))
  const sum = counts.reduce((total, count) => total + count)
  expect(counts).not.toContain(0)
  expect(sum).toBe(await countEntries())
})
