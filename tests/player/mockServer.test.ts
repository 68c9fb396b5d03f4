import { statSync } from 'node:fs'
import { expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { getSeedUser } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { getCatalogueLessons } from '../../server/database/lessons/lessons'
import { addCourse } from '../../server/database/membership/ownership'
import { createApiClient } from '../support/apiClient'

const RECORDING = 'http://here/media/sleep.webm'
const SAMPLE = 'http://here/media/samples/sleep.webm'
/** The server's id for a missing neighbor. */
const NONE = -1
/** The server's code for audio among the weekly news. */
const AUDIO_NEWS = 3

const db = new Database()

async function loadItem(fields: { type: number; id: number; [name: string]: unknown }) {
  const { playInfo, lastOne, nextOne } = await createApiClient('guest', db)('audioPlayNext', fields)
  return { previousId: lastOne, nextId: nextOne, url: playInfo.audioAddress }
}

test('the items before and after a course are other courses of its column', async () => {
  const course = { type: ITEM_TYPE.COURSE, id: 2001 }
  const oldestFirst = await loadItem({ ...course, order: 'asc' })
  expect(oldestFirst).toEqual({ previousId: NONE, nextId: 2002, url: RECORDING })
  const newestFirst = await loadItem({ ...course, order: 'desc' })
  expect(newestFirst).toEqual({ previousId: 2002, nextId: NONE, url: RECORDING })
})

test('the order of a list that the app sends takes precedence', async () => {
  const item = await loadItem({
    type: ITEM_TYPE.LISTED_COURSE,
    id: 2002,
    order: 'asc',
    resourceIdList: '[2001,2002,2011]',
  })
  expect(item).toEqual({ previousId: 2001, nextId: 2011, url: SAMPLE })
})

test('the items before and after an audio lesson are other audio lessons', async () => {
  const item = await loadItem({ type: ITEM_TYPE.AUDIO, id: 3006, order: 'desc' })
  expect(item).toEqual({ previousId: 3007, nextId: 3005, url: RECORDING })
})

test('in the weekly news, the id of the next item ends with the code for its kind', async () => {
  const latestAudioId = getCatalogueLessons('audio').at(-1)!.id
  const item = await loadItem({
    type: ITEM_TYPE.WEEKLY_NEWS,
    id: latestAudioId,
    resourceType: AUDIO_NEWS,
    order: 'desc',
  })
  expect(item.previousId).toBe('-1')
  expect(item.nextId).toMatch(/^\d+_[1357]$/)
})

test('rejects an item that isn’t in the list', async () => {
  await expect(loadItem({ type: ITEM_TYPE.COURSE, id: 3001 })).rejects.toThrow('下架')
})

test('a course has a shorter recording until the user buys it, on its page and in the player', async () => {
  const COURSE_ID = 2043
  const callApi = createApiClient('learner', db)
  async function loadRecording() {
    const { playInfo } = await callApi('audioPlayNext', { type: ITEM_TYPE.COURSE, id: COURSE_ID })
    const { resourceAddress } = await callApi('getCourseDetail', { courseId: COURSE_ID })
    expect(resourceAddress).toBe(playInfo.audioAddress)
    const { size } = statSync(`server${new URL(playInfo.audioAddress!).pathname}`)
    return { seconds: playInfo.duration!, size }
  }

  const sample = await loadRecording()
  addCourse(db, getSeedUser(db, 'learner').userId, COURSE_ID)
  const recording = await loadRecording()
  expect(sample.seconds).toBeLessThan(recording.seconds / 2)
  expect(sample.size).toBeLessThan(recording.size / 2)
})
