/** What the server is told about how far a student has watched a replay. */

import { expect, test } from 'vitest'
import { PLAYBACK_SOURCE } from '@/apis/records/meetingRecordings'
import { createReplayState } from '@/features/live/replay/state'
import { buildStudyRecord } from '@/features/live/replay/studyTime'

const DURATION = 600
const QUERY = { studentId: 'x', strategyId: '4a' }

/** Creates the state of a replay at this position, in seconds. */
const createState = (position: number) =>
  Object.assign(createReplayState(), { playbackUrl: 'video', videoCurrent: position, duration: DURATION })

test('nothing is reported before the first minute is over', () => {
  expect(buildStudyRecord(QUERY, createState(59.9))).toBeUndefined()
})

test('the report contains whole seconds, and only the number at the start of each id', () => {
  expect(buildStudyRecord(QUERY, createState(60.9))).toMatchObject({
    fullStudy: 0,
    studyTime: 60,
    studentId: 0,
    strategyId: 4,
    playType: PLAYBACK_SOURCE.MEETING_SERVICE,
  })
})

test('the last second counts as the end', () => {
  expect(buildStudyRecord(QUERY, createState(DURATION - 0.8))).toMatchObject({ fullStudy: 1, studyTime: DURATION })
})
