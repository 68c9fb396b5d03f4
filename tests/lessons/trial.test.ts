/**
 * Users who haven't bought a course only hear a sample. These tests check what happens to the player when they buy it.
 */

import { expect, test } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { useTrialOffer } from '@/pages/home/courseDetail/useTrialOffer'
import { player, playRecording } from '@/store/player'
import { runInPage } from '../support/runInPage'

const COURSE = { courseId: 7, columnId: 3, writerId: 102, courseTitle: '' }
// The server signs the URL of a recording anew in each response.
const COURSE_BEFORE_PURCHASE: CourseRecord = {
  ...COURSE,
  userBuyStatus: 'MEMBER',
  resourceAddress: 'sample.mp3?sign=1',
}
const COURSE_AFTER_PURCHASE: CourseRecord = { ...COURSE, userBuyStatus: 'COLUMN', resourceAddress: 'whole.mp3?sign=2' }

test.each([
  { title: 'a player that still has the sample closes', src: 'sample.mp3?sign=3', srcAfterPurchase: undefined },
  {
    title: 'a player that already has the whole recording stays open',
    src: 'whole.mp3?sign=4',
    srcAfterPurchase: 'whole.mp3?sign=4',
  },
])('$title when the page learns that the course was bought', async ({ src, srcAfterPurchase }) => {
  const course = shallowRef<CourseRecord>()
  await runInPage(() => useTrialOffer(() => course.value, ITEM_TYPE.COURSE))
  course.value = COURSE_BEFORE_PURCHASE
  playRecording({ id: COURSE.courseId, type: ITEM_TYPE.COURSE, src })
  await nextTick()
  course.value = COURSE_AFTER_PURCHASE
  await nextTick()
  expect(player.item?.src).toBe(srcAfterPurchase)
})
