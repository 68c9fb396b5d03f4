/**
 * The archives that volunteers keep about their consultees, the people whom they advise. For each conversation, a
 * volunteer answers the same questionnaire, which becomes an entry in the consultee's archive.
 */

import { ARCHIVE_QUESTION_TYPE } from '../../src/apis/records/archives'
import { defineTable, type Database } from '../core/database'
import { DAY } from '../core/time'
import { getSeedUser } from '../core/users'
import type { PersonWithPhone } from './person'
import { createSeedPerson } from './seedPeople'

export interface Question {
  id: number
  /** One of `ARCHIVE_QUESTION_TYPE`. */
  type: number
  text: string
  isRequired: boolean
  /** Missing if the user writes a text or adds files. */
  options?: string[]
}

const QUESTION_ID = { STAGE: 1, TOPICS: 2, ADVICE: 3, PICTURES: 4, VIDEO: 5 }

const questions: Question[] = [
  {
    id: QUESTION_ID.STAGE,
    type: ARCHIVE_QUESTION_TYPE.SINGLE,
    text: '孩子现在处于哪个阶段？',
    isRequired: true,
    options: ['还没上幼儿园', '幼儿园', '小学', '初中及以上'],
  },
  {
    id: QUESTION_ID.TOPICS,
    type: ARCHIVE_QUESTION_TYPE.MULTIPLE,
    text: '这次主要聊了哪些方面？',
    isRequired: true,
    options: ['睡眠作息', '饮食营养', '情绪与相处', '学习习惯', '身体与运动'],
  },
  {
    id: QUESTION_ID.ADVICE,
    type: ARCHIVE_QUESTION_TYPE.TEXT,
    text: '家长说了什么，你给了什么建议？',
    isRequired: true,
  },
  {
    id: QUESTION_ID.PICTURES,
    type: ARCHIVE_QUESTION_TYPE.PICTURES,
    text: '相关照片（作息表、餐盘等）',
    isRequired: false,
  },
  { id: QUESTION_ID.VIDEO, type: ARCHIVE_QUESTION_TYPE.VIDEO, text: '相关视频', isRequired: false },
]

/** The questionnaire that volunteers fill in for every entry. */
export const QUESTIONNAIRE = { id: 1, name: '家庭咨询记录', questions }

export interface Consultee extends PersonWithPhone {
  id: number
  /** The user id of the volunteer who advises the consultee. */
  volunteerId: number
}

/**
 * The answers by the ids of their questions. An answer is a text, or a list with commas: the indexes of the selected
 * options, or the URLs of files.
 */
export type Answers = Map<number, string>

interface Entry {
  id: number
  consulteeId: number
  submittedAt: number
  answers: Answers
}

/** The draft of an entry. A volunteer has at most one for each consultee, and one for a new consultee. */
export interface Draft {
  id: number
  volunteerId: number
  /** Missing for a new consultee, whom `person` describes instead. */
  consulteeId?: number
  person?: PersonWithPhone
  answers: Answers
}

/** New consultees and entries are added at the beginning, so the latest come first. */
export const getArchives = defineTable(createSeedArchives)

// Seed data

const FIRST_CONSULTEE_ID = 601
const CONSULTEE_COUNT = 33
/**
 * How many entries there are about the first three consultees. Each of the other consultees has one. The app loads 30
 * entries at once, so it needs a second page for the first consultee.
 */
const ENTRY_COUNTS = [32, 3, 2]
const DAYS_BETWEEN_ENTRIES = 7

const SEED_ANSWERS: Answers[] = [
  new Map([
    [QUESTION_ID.STAGE, '1'],
    [QUESTION_ID.TOPICS, '0,2'],
    [QUESTION_ID.ADVICE, '孩子每晚十点半还不肯睡，一关灯就哭。建议先把睡前的顺序固定下来，两周后再聊。'],
    [QUESTION_ID.PICTURES, '/static/square/sleep-2.png,/static/square/habit-2.png'],
    [QUESTION_ID.VIDEO, '/media/stretch.webm'],
  ]),
  new Map([
    [QUESTION_ID.STAGE, '2'],
    [QUESTION_ID.TOPICS, '3'],
    [QUESTION_ID.ADVICE, '写作业总要催。商量好先写最容易的一门，写完休息十分钟，家长不在旁边盯着。'],
  ]),
  new Map([
    [QUESTION_ID.STAGE, '0'],
    [QUESTION_ID.TOPICS, '1'],
    [QUESTION_ID.ADVICE, '只吃白米饭，不碰青菜。建议每顿放一小口在盘子里，吃不吃都不评论。'],
  ]),
  new Map([
    [QUESTION_ID.STAGE, '3'],
    [QUESTION_ID.TOPICS, '2,4'],
    [QUESTION_ID.ADVICE, '回家就关门，不愿意说话。建议周末一起去打球，路上少问成绩。'],
  ]),
]

/** All consultees of the seed data belong to the user `main`. There is a draft about the second one. */
function createSeedArchives(db: Database) {
  const volunteerId = getSeedUser(db, 'main').userId
  const consultees: Consultee[] = Array.from({ length: CONSULTEE_COUNT }, (_, index) => ({
    ...createSeedPerson(index),
    id: FIRST_CONSULTEE_ID + index,
    volunteerId,
  }))
  const entries = consultees.flatMap(({ id }, index) => createSeedEntries(db, id, index))
  const draft: Draft = {
    id: 59_001,
    volunteerId,
    consulteeId: consultees[1].id,
    answers: new Map([
      [QUESTION_ID.STAGE, '2'],
      [QUESTION_ID.ADVICE, '上次的办法试了一周，'],
    ]),
  }
  return { consultees, entries, drafts: [draft] }
}

function createSeedEntries(db: Database, consulteeId: number, consulteeIndex: number): Entry[] {
  // The first consultee has the latest entry. The fractions of days vary the time of day.
  const daysSinceLatestEntry = 1.2 + consulteeIndex * 3.1
  return Array.from({ length: ENTRY_COUNTS[consulteeIndex] ?? 1 }, (_, entryIndex) => ({
    id: consulteeId * 100 + entryIndex,
    consulteeId,
    submittedAt: db.now() - (daysSinceLatestEntry + entryIndex * DAYS_BETWEEN_ENTRIES) * DAY,
    answers: SEED_ANSWERS[(consulteeIndex + entryIndex) % SEED_ANSWERS.length],
  }))
}
