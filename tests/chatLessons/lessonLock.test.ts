/** Tests the start button of chat lessons, some of which friends of the user have to unlock. */

import { expect, test } from 'vitest'
import type { ChatLessonLock } from '@/apis/records/chatLessons'
import { getStartText } from '@/pages/home/mutualDetail/lessonLock'

// In spite of their names, `unlockState` is 1 for lessons that friends have to unlock, and `lockState` is 1 once they
// have.
test.each<{ title: string; lock: ChatLessonLock; expectedText: string }>([
  {
    title: 'how many friends are needed',
    lock: { unlockNum: 8, needToShareNum: 8 },
    expectedText: '帮助8个好友即可解锁',
  },
  {
    title: 'how many friends are still missing',
    lock: { unlockNum: 8, needToShareNum: 6, alreadyShareInfoList: [{}, {}] },
    expectedText: '再帮助6个好友即可解锁',
  },
  {
    title: 'that the lesson can start, if no friend is missing',
    lock: { unlockNum: 2, needToShareNum: 0, alreadyShareInfoList: [{}, {}] },
    expectedText: '开始互动，有惊喜',
  },
  {
    title: 'that the lesson can start, if the user has unlocked it',
    lock: { unlockNum: 8, needToShareNum: 8, lockState: 1 },
    expectedText: '开始互动，有惊喜',
  },
])('the start button says $title', ({ lock, expectedText }) => {
  expect(getStartText({ unlockState: 1, ...lock })).toBe(expectedText)
})
