/** Tests which recordings the mock server sends to the player. */

import { statSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { getSeedUser } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { getWeeklyNews } from '../../server/database/lessons/weeklyNews'
import { grantCourse } from '../../server/database/membership/ownership'
import { createApiClient } from '../support/apiClient'

// "here" is the host that the API client of the tests uses.
const RECORDING = 'http://here/media/sleep.webm'

/** What users hear of a course that they haven't bought. */
const SAMPLE = 'http://here/media/samples/sleep.webm'
const NO_NEIGHBOR = -1

// Courses in the seed data. The first two are the oldest of one column.
const FREE_COURSE_ID = 2001
const PAID_COURSE_ID = 2002
const COURSE_OF_OTHER_COLUMN_ID = 2011

describe('audioPlayNext', () => {
  /** Loads an item for the player, with the ids of the items before and after it. */
  async function loadItem(fields: { type: number; id: number; [name: string]: unknown }) {
    const callApi = createApiClient('guest')
    const { playInfo, lastOne, nextOne } = await callApi('audioPlayNext', fields)
    return { previousId: lastOne, nextId: nextOne, url: playInfo.audioAddress }
  }

  test('the items before and after a course are other courses of its column', async () => {
    const course = { type: ITEM_TYPE.COURSE, id: FREE_COURSE_ID }
    const oldestFirst = await loadItem({ ...course, order: 'asc' })
    expect(oldestFirst).toEqual({ previousId: NO_NEIGHBOR, nextId: PAID_COURSE_ID, url: RECORDING })
    const newestFirst = await loadItem({ ...course, order: 'desc' })
    expect(newestFirst).toEqual({ previousId: PAID_COURSE_ID, nextId: NO_NEIGHBOR, url: RECORDING })
  })

  test('a list of ids in the request overrides the field "order"', async () => {
    const item = await loadItem({
      type: ITEM_TYPE.LISTED_COURSE,
      id: PAID_COURSE_ID,
      order: 'asc',
      resourceIdList: JSON.stringify([COURSE_OF_OTHER_COLUMN_ID, PAID_COURSE_ID, FREE_COURSE_ID]),
    })
    expect(item).toEqual({ previousId: COURSE_OF_OTHER_COLUMN_ID, nextId: FREE_COURSE_ID, url: SAMPLE })
  })

  test('the items before and after an audio lesson are other audio lessons', async () => {
    const [OLDER_ID, AUDIO_ID, NEWER_ID] = [3005, 3006, 3007]
    const item = await loadItem({ type: ITEM_TYPE.AUDIO, id: AUDIO_ID, order: 'desc' })
    expect(item).toEqual({ previousId: NEWER_ID, nextId: OLDER_ID, url: RECORDING })
  })

  test('in the weekly news, the ids of neighbors have the form "<id>_<resourceType>"', async () => {
    const [secondLatest, latest] = getWeeklyNews().slice(-2)
    const { id, resourceType } = latest
    const item = await loadItem({ type: ITEM_TYPE.WEEKLY_NEWS, id, resourceType, order: 'desc' })
    expect(item.previousId).toBe(String(NO_NEIGHBOR))
    expect(item.nextId).toBe(`${secondLatest.id}_${secondLatest.resourceType}`)
  })

  test('the server rejects the id of an audio lesson in a request for a course', async () => {
    const AUDIO_ID = 3001
    const request = loadItem({ type: ITEM_TYPE.COURSE, id: AUDIO_ID })
    await expect(request).rejects.toThrow('下架') // "no longer available"
  })
})

test('until the user buys a course, the player and the page of the course get a short sample', async () => {
  const COURSE_ID = 2043 // This course isn't free, and the user "learner" hasn't bought it.
  const db = new Database()
  const callApi = createApiClient('learner', db)
  async function loadRecording() {
    const { playInfo } = await callApi('audioPlayNext', { type: ITEM_TYPE.COURSE, id: COURSE_ID })
    const { resourceAddress: coursePageUrl } = await callApi('getCourseDetail', { courseId: COURSE_ID })
    const url = playInfo.audioAddress!
    const { size } = statSync(`server${new URL(url).pathname}`) // the server's URLs are the paths of its files
    return { url, coursePageUrl, seconds: playInfo.duration!, size }
  }

  const sample = await loadRecording()
  grantCourse(db, getSeedUser(db, 'learner').userId, COURSE_ID)
  const recording = await loadRecording()
  expect(sample.seconds).toBeLessThan(recording.seconds / 2)
  expect(sample.size).toBeLessThan(recording.size / 2)
  expect(sample.coursePageUrl).toBe(sample.url)
  expect(recording.coursePageUrl).toBe(recording.url)
})
