/** Some lessons are locked until enough friends have opened a link that the user has shared. */

import type { ChatLessonLock } from '@/apis/records/chatLessons'

/** Whether the lesson has to be unlocked with the help of friends. Stays true after the user has unlocked it. */
export const needsFriends = ({ unlockState }: ChatLessonLock) => Boolean(unlockState)

/** Whether the user still has to unlock the lesson. */
export const isLocked = (lock: ChatLessonLock) => needsFriends(lock) && !lock.lockState

const START_TEXT = '开始互动，有惊喜'

/** Returns the text of the start button. For a locked lesson, it says how many friends are missing. */
export function getStartText(lock: ChatLessonLock): string {
  if (!isLocked(lock)) return START_TEXT
  const { unlockNum: requiredCount = 0, needToShareNum: missingCount = 0, alreadyShareInfoList: friends = [] } = lock
  if (missingCount === requiredCount) return `帮助${requiredCount}个好友即可解锁`
  return friends.length < requiredCount ? `再帮助${missingCount}个好友即可解锁` : START_TEXT
}
