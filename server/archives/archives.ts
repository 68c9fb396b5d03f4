import { QUESTION, type ArchiveQuestion } from '../../src/apis/records/archives'
import type { Said } from '../core/family'
import { seeded } from '../core/members'
import { DAY } from '../core/time'
import { slice } from '../core/world'
import { seedPerson, type Person } from './person'

export const ARCHIVE = { id: 1, name: '家庭咨询记录' }

/** Without options, and free to be left empty. */
const OPEN = { isFillIn: 0, issuesContent: undefined } as const

export const QUESTIONS: Array<Omit<Said<ArchiveQuestion>, 'fillInOptionList'>> = [
  {
    id: 1,
    type: QUESTION.SINGLE,
    isFillIn: 1,
    issuesTopic: '孩子现在处于哪个阶段？',
    issuesContent: ['还没上幼儿园', '幼儿园', '小学', '初中及以上'],
  },
  {
    id: 2,
    type: QUESTION.MULTIPLE,
    isFillIn: 1,
    issuesTopic: '这次主要聊了哪些方面？',
    issuesContent: ['睡眠作息', '饮食营养', '情绪与相处', '学习习惯', '身体与运动'],
  },
  { ...OPEN, id: 3, type: QUESTION.TEXT, isFillIn: 1, issuesTopic: '家长说了什么，你给了什么建议？' },
  { ...OPEN, id: 4, type: QUESTION.PICTURES, issuesTopic: '相关照片（作息表、餐盘等）' },
  { ...OPEN, id: 5, type: QUESTION.VIDEO, issuesTopic: '相关视频' },
]

export interface Consultee extends Person {
  id: number
  volunteerId: number
  phone: string
}

/** The content of each answer, by its question's id. */
export type Answers = Map<number, string>

interface Entry {
  id: number
  consulteeId: number
  submitTime: number
  answers: Answers
}

/** A volunteer has one for each consultee, and one for a new archive. */
interface Draft {
  id: number
  volunteerId: number
  consulteeId?: number
  person?: Person & { phone: string }
  answers: Answers
}

const TALKS: Array<[stage: number, topics: string, words: string]> = [
  [1, '0,2', '孩子每晚十点半还不肯睡，一关灯就哭。建议先把睡前的顺序固定下来，两周后再聊。'],
  [2, '3', '写作业总要催。商量好先写最容易的一门，写完休息十分钟，家长不在旁边盯着。'],
  [0, '1', '只吃白米饭，不碰青菜。建议每顿放一小口在盘子里，吃不吃都不评论。'],
  [3, '2,4', '回家就关门，不愿意说话。建议周末一起去打球，路上少问成绩。'],
]
const CONSULTEES = 33
/** The first consultee has come so often that their entries fill more than a page. */
const VISITS = [32, 3, 2]

function seedAnswers(n: number): Answers {
  const [stage, topics, words] = TALKS[n % TALKS.length]
  const files = n % TALKS.length ? [] : ['/static/square/sleep-2.png,/static/square/habit-2.png', '/media/stretch.webm']
  return new Map([String(stage), topics, words, ...files].map((content, place) => [QUESTIONS[place].id, content]))
}

/** Consultees and entries stand the newest first. */
export const archives = slice((world) => {
  const volunteerId = seeded(world, 0).userId
  const consultees = Array.from({ length: CONSULTEES }, (_, n): Consultee => ({
    ...seedPerson(n),
    id: 601 + n,
    volunteerId,
  }))
  const entries = consultees.flatMap(({ id: consulteeId }, n) =>
    Array.from({ length: VISITS[n] ?? 1 }, (_, visit): Entry => ({
      id: consulteeId * 100 + visit,
      consulteeId,
      submitTime: world.now() - (1.2 + n * 3.1 + visit * 7) * DAY,
      answers: seedAnswers(n + visit),
    })),
  )
  const drafts: Draft[] = [
    {
      id: 59_001,
      volunteerId,
      consulteeId: 602,
      answers: new Map([
        [1, '2'],
        [3, '上次的办法试了一周，'],
      ]),
    },
  ]
  return { consultees, entries, drafts }
})
