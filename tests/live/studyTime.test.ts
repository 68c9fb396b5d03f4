import { expect, test } from 'vitest'
import { createReplayState } from '@/features/live/replay/state'
import { buildStudyRecord } from '@/features/live/replay/studyTime'

const DURATION = 600
const QUERY = { studentId: 'x', strategyId: '4a' }
const createState = (position: number) =>
  Object.assign(createReplayState(), { playbackUrl: 'first', videoCurrent: position, duration: DURATION })

test('nothing is reported before the first minute is over', () => {
  expect(buildStudyRecord(QUERY, createState(59.9))).toBeUndefined()
})

test('the report contains the whole seconds, and the number at the start of each id', () => {
  expect(buildStudyRecord(QUERY, createState(60.9))).toMatchObject({
    fullStudy: 0,
    studyTime: 60,
    studentId: 0,
    strategyId: 4,
    playType: 1,
  })
})

test('the last second counts as the end', () => {
  expect(buildStudyRecord(QUERY, createState(599.2))).toMatchObject({ fullStudy: 1, studyTime: DURATION })
})
