import { statSync } from 'node:fs'
import { expect, test } from 'vitest'
import { lessons } from '../../server/database/player/audio'
import type { Call, Handler } from '../../server/core/endpoints'
import family from '../../server/player/audio.endpoints'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { gain } from '../../server/database/membership/ownership'
import { createApiClient } from '../support/apiClient'

const db = new Database()
const callApi = (fields: Record<string, string>) => {
  const { playInfo, lastOne, nextOne } = (family.audioPlayNext as Handler)({
    db,
    fields,
    origin: 'http://here',
  } as Call) as { playInfo: { audioAddress: string }; lastOne: unknown; nextOne: unknown }
  return [lastOne, nextOne, playInfo.audioAddress]
}

test('neighbours follow the order, the column, the list that was sent, and the kind in mixed news', () => {
  const sound = 'http://here/media/sleep.webm'
  const sample = 'http://here/media/samples/sleep.webm'
  const newest = String(lessons.at(-1)!.id)
  expect(callApi({ type: '1', id: '2001', order: 'asc' })).toEqual([-1, 2002, sound])
  expect(callApi({ type: '1', id: '2001', order: 'desc' })).toEqual([2002, -1, sound])
  expect(callApi({ type: '19', id: '2002', order: 'asc', resourceIdList: '[2001,2002,2011]' })).toEqual([
    2001,
    2011,
    sample,
  ])
  expect(callApi({ type: '3', id: '3006', order: 'desc' })).toEqual([3007, 3005, sound])
  expect(callApi({ type: '29', id: newest, resourceType: '3', order: 'desc' })).toEqual([
    '-1',
    expect.stringMatching(/^\d+_[1357]$/),
    expect.any(String),
  ])
  expect(() => callApi({ type: '1', id: '3001' })).toThrow('下架')
})

test('a course is a shorter sample until it is bought, on its page and in the player', async () => {
  const member = createApiClient('learner', db)
  async function sound() {
    const { playInfo } = await member('audioPlayNext', { type: 1, id: 2043 })
    expect((await member('getCourseDetail', { courseId: 2043 })).resourceAddress).toBe(playInfo.audioAddress)
    return { seconds: playInfo.duration!, bytes: statSync(`server${new URL(playInfo.audioAddress!).pathname}`).size }
  }
  const sample = await sound()
  gain(db, users(db).all[3].userId, 'courses', 2043)
  const whole = await sound()
  expect(sample.seconds).toBeLessThan(whole.seconds / 2)
  expect(sample.bytes).toBeLessThan(whole.bytes / 2)
})
