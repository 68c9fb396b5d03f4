import { expect, test } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { back, push } from '@/navigation'
import { useTrial } from '@/pages/home/courseDetail/useTrial'
import { player, playRecording } from '@/store/player'
import { onPage } from '../support/onPage'

const unbought = { courseId: 7, userBuyStatus: 'MEMBER' } as CourseRecord
const bought = { courseId: 7, userBuyStatus: 'COLUMN' } as CourseRecord

const play = (src: string) => playRecording({ id: 7, type: 1, src })
async function playUnderAnotherPage() {
  await push('pages/home/curriculum/Curriculum')
  play('whole.mp3')
  await nextTick()
  await back()
}

test.each([
  ['the sample, which ends with it', () => play('sample.mp3'), undefined],
  ['the whole lesson, which plays on', playUnderAnotherPage, 'whole.mp3'],
])('a lesson was bought elsewhere, and the player holds %s', async (_, listen, left) => {
  const course = shallowRef<CourseRecord>()
  await onPage(() => useTrial(() => course.value, 1))
  course.value = unbought
  await listen()
  course.value = bought
  await nextTick()
  expect(player.item?.src).toBe(left)
})
