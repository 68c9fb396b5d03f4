import { expect, test } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { useTrial } from '@/pages/home/courseDetail/useTrial'
import { player, playRecording } from '@/store/player'
import { runInPage } from '../support/runInPage'

const unbought = { courseId: 7, userBuyStatus: 'MEMBER', resourceAddress: 'sample.mp3?sign=1' } as CourseRecord
const bought = { courseId: 7, userBuyStatus: 'COLUMN', resourceAddress: 'whole.mp3?sign=2' } as CourseRecord

test.each([
  ['sample.mp3?sign=3', undefined],
  ['whole.mp3?sign=4', 'whole.mp3?sign=4'],
])('a lesson was bought elsewhere, and its page hears late: of %s the player keeps %s', async (src, left) => {
  const course = shallowRef<CourseRecord>()
  await runInPage(() => useTrial(() => course.value, 1))
  course.value = unbought
  playRecording({ id: 7, type: 1, src })
  await nextTick()
  course.value = bought
  await nextTick()
  expect(player.item?.src).toBe(left)
})
