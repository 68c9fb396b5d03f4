/** Students write about what they learn in a practical class. The API calls such a text a share (分享). */

import { defineTable } from '../core/database'
import { DAY, HOUR } from '../core/time'
import { getSeedUser } from '../core/users'
import { findActivity, findStudentByUser } from '../database/practice/activities'
import { PROGRAMME_ACTIVITY_ID, SLEEP_ACTIVITY_ID } from '../database/practice/activitySeeds'

/** The text of one student. Each student can write one for each activity. */
interface ClassShare {
  studentId: number
  activityId: number
  title: string
  text: string
  /** The answers to `TOPIC_QUESTIONS`, in the same order. */
  topicAnswers: string[]
  /** What the coach of the class has written about the text. */
  comments: string[]
  createdAt: number
}

/** Students answer these questions before they write their text. */
export const TOPIC_QUESTIONS = ['你想分享哪一件事？', '你用了课上的什么方法？']

/** A share by the user `main`, who has data on every page. */
interface ShareSeed extends Omit<ClassShare, 'studentId' | 'createdAt'> {
  /** On which day the user wrote the text. 0 is the first day of the activity. */
  daysAfterStart: number
}

const SEEDS: ShareSeed[] = [
  {
    activityId: SLEEP_ACTIVITY_ID.CURRENT,
    daysAfterStart: 2,
    title: '把手机请出卧室的第三个晚上',
    text: '第一晚，孩子问了五遍几点了，我自己也总想去客厅看一眼。\n第二晚我们一起挑了一本书。到了第三晚，他读到一半就睡着了，比平时早了四十分钟。原来要先慢下来的是我。',
    topicAnswers: ['全家睡前不看手机的头三天。', '睡前一小时收起屏幕，每晚按同样的顺序做三件事。'],
    comments: ['你从自己做起，这一步最难。周末也尽量保持同样的时间，一周后我们再看看。'],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.ENDING,
    daysAfterStart: 12,
    title: '我学会了先说“我看见你很着急”',
    text: '早上他找不到红领巾，急得直跺脚。我把“早让你收好”咽了回去，只说：“我看见你很着急。”\n他愣了一下，自己想起来放在外套口袋里了。',
    topicAnswers: ['一个没有吵起来的早晨。', '先说出孩子的感受，再谈事情。'],
    comments: [],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.PAST,
    daysAfterStart: 14,
    title: '十五天，我们家的饭桌安静下来了',
    text: '以前一顿饭我要催十几次。这十五天，我只管做什么、几点吃，吃多少让他自己定。\n现在饭桌上没有了催促，他反倒肯尝一口青菜了。',
    topicAnswers: ['不再催饭以后的变化。', '分清哪些是我的事，哪些是孩子的事。'],
    comments: ['把决定还给孩子，他才有机会听见自己的肚子。为你的坚持高兴！'],
  },
]

/** All texts were written at half past eight in the evening. */
const TIME_OF_DAY = 20.5 * HOUR

export const getClassShares = defineTable((db): ClassShare[] =>
  SEEDS.map(({ daysAfterStart, ...share }) => ({
    ...share,
    studentId: findStudentByUser(db, share.activityId, getSeedUser(db, 'main').userId)!.id,
    createdAt: findActivity(db, share.activityId)!.startsAt + daysAfterStart * DAY + TIME_OF_DAY,
  })),
)
