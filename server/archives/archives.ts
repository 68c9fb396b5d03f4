import { QUESTION_TYPE, type ArchiveQuestion } from '../../src/apis/records/archives'
import type { Complete } from '../core/endpoints'
import { getSeedUser } from '../core/users'
import { DAY } from '../core/time'
import { defineTable } from '../core/database'
import { createSeedPerson, type Person } from './person'

export const ARCHIVE = { id: 1, name: '家庭咨询记录' }

const OPTIONAL_WITHOUT_OPTIONS = { isFillIn: 0, issuesContent: undefined } as const

export const QUESTIONS: Array<Omit<Complete<ArchiveQuestion>, 'fillInOptionList'>> = [
  {
    id: 1,
    type: QUESTION_TYPE.SINGLE,
    isFillIn: 1,
    issuesTopic: '孩子现在处于哪个阶段？',
    issuesContent: ['还没上幼儿园', '幼儿园', '小学', '初中及以上'],
  },
  {
    id: 2,
    type: QUESTION_TYPE.MULTIPLE,
    isFillIn: 1,
    issuesTopic: '这次主要聊了哪些方面？',
    issuesContent: ['睡眠作息', '饮食营养', '情绪与相处', '学习习惯', '身体与运动'],
  },
  {
    id: 3,
    type: QUESTION_TYPE.TEXT,
    isFillIn: 1,
    issuesTopic: '家长说了什么，你给了什么建议？',
    issuesContent: undefined,
  },
  {
    ...OPTIONAL_WITHOUT_OPTIONS,
    id: 4,
    type: QUESTION_TYPE.PICTURES,
    issuesTopic: '相关照片（作息表、餐盘等）',
  },
  { ...OPTIONAL_WITHOUT_OPTIONS, id: 5, type: QUESTION_TYPE.VIDEO, issuesTopic: '相关视频' },
]

export interface Consultee extends Person {
  id: number
  volunteerId: number
  phone: string
}

/** The contents of the answers, by the questions' ids. */
export type Answers = Map<number, string>

interface Entry {
  id: number
  consulteeId: number
  submitTime: number
  answers: Answers
}

/** A volunteer has at most one draft about each consultee, and one about a new consultee. */
interface Draft {
  id: number
  volunteerId: number
  /** Missing for a new consultee, whom `person` describes instead. */
  consulteeId?: number
  person?: Person & { phone: string }
  answers: Answers
}

const SEED_ANSWERS: Array<[stage: string, topics: string, text: string]> = [
  ['1', '0,2', '孩子每晚十点半还不肯睡，一关灯就哭。建议先把睡前的顺序固定下来，两周后再聊。'],
  ['2', '3', '写作业总要催。商量好先写最容易的一门，写完休息十分钟，家长不在旁边盯着。'],
  ['0', '1', '只吃白米饭，不碰青菜。建议每顿放一小口在盘子里，吃不吃都不评论。'],
  ['3', '2,4', '回家就关门，不愿意说话。建议周末一起去打球，路上少问成绩。'],
]
const SEED_FILES = ['/static/square/sleep-2.png,/static/square/habit-2.png', '/media/stretch.webm']
const CONSULTEE_COUNT = 33
/** How many entries there are about the first consultees. Those about the very first fill more than a page. */
const ENTRY_COUNTS = [32, 3, 2]

/** The latest consultees and entries stand first. */
export const archives = defineTable((db) => {
  const volunteerId = getSeedUser(db, 'main').userId
  const consultees = Array.from({ length: CONSULTEE_COUNT }, (_, i): Consultee => ({
    ...createSeedPerson(i),
    id: 601 + i,
    volunteerId,
  }))
  const entries = consultees.flatMap(({ id: consulteeId }, i) =>
    Array.from({ length: ENTRY_COUNTS[i] ?? 1 }, (_, entryIndex): Entry => ({
      id: consulteeId * 100 + entryIndex,
      consulteeId,
      submitTime: db.now() - (1.2 + i * 3.1 + entryIndex * 7) * DAY,
      answers: createSeedAnswers(i + entryIndex),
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

function createSeedAnswers(seed: number): Answers {
  const variant = seed % SEED_ANSWERS.length
  const files = variant === 0 ? SEED_FILES : []
  return new Map([...SEED_ANSWERS[variant], ...files].map((content, i) => [QUESTIONS[i].id, content]))
}
