import { getSeedUser } from '../core/users'
import { DAY } from '../core/time'
import { defineTable } from '../core/database'
import { findActivity, findStudentByUser } from '../database/practice/runs'

/** What a student has written about what they have learned. Each student writes one such text. */
interface ClassShare {
  studentId: number
  title: string
  text: string
  /** The answers to `TOPIC_QUESTIONS`. */
  topic: string[]
  /** By the coach of the class. */
  comments: string[]
  time: number
}

export const TOPIC_QUESTIONS = ['你想分享哪一件事？', '你用了课上的什么方法？']

/** `day` is the day of the class on which the text was written. */
const SEEDS: Array<Omit<ClassShare, 'studentId' | 'time'> & { activityId: number; day: number }> = [
  {
    activityId: 301,
    day: 2,
    title: '把手机请出卧室的第三个晚上',
    text: '第一晚，孩子问了五遍几点了，我自己也总想去客厅看一眼。\n第二晚我们一起挑了一本书。到了第三晚，他读到一半就睡着了，比平时早了四十分钟。原来要先慢下来的是我。',
    topic: ['全家睡前不看手机的头三天。', '睡前一小时收起屏幕，每晚按同样的顺序做三件事。'],
    comments: ['你从自己做起，这一步最难。周末也尽量保持同样的时间，一周后我们再看看。'],
  },
  {
    activityId: 402,
    day: 12,
    title: '我学会了先说“我看见你很着急”',
    text: '早上他找不到红领巾，急得直跺脚。我把“早让你收好”咽了回去，只说：“我看见你很着急。”\n他愣了一下，自己想起来放在外套口袋里了。',
    topic: ['一个没有吵起来的早晨。', '先说出孩子的感受，再谈事情。'],
    comments: [],
  },
  {
    activityId: 403,
    day: 14,
    title: '十五天，我们家的饭桌安静下来了',
    text: '以前一顿饭我要催十几次。这十五天，我只管做什么、几点吃，吃多少让他自己定。\n现在饭桌上没有了催促，他反倒肯尝一口青菜了。',
    topic: ['不再催饭以后的变化。', '分清哪些是我的事，哪些是孩子的事。'],
    comments: ['把决定还给孩子，他才有机会听见自己的肚子。为你的坚持高兴！'],
  },
]

export const classShares = defineTable((db): ClassShare[] =>
  SEEDS.map(({ activityId, day, ...share }) => ({
    ...share,
    studentId: findStudentByUser(db, activityId, getSeedUser(db, 'main').userId)!.id,
    time: findActivity(db, activityId)!.startsAt + (day + 0.86) * DAY,
  })),
)
