/** The consultees, archive entries and drafts that exist when the mock server starts. */

import type { Database } from '../core/database'
import { DAY } from '../core/time'
import { getSeedUser } from '../core/users'
import type { Archives, Consultee, Draft, Entry } from './archives'
import { QUESTION_ID, type Answers } from './questionnaire'
import { createSeedPerson } from './seedPeople'

const FIRST_CONSULTEE_ID = 601
const CONSULTEE_COUNT = 33

/**
 * How many entries there are about the first three consultees. Each of the other consultees has one. The app loads 30
 * entries at once, so it needs a second page for the first consultee.
 */
const ENTRY_COUNTS_OF_FIRST_CONSULTEES = [32, 3, 2]
const DAYS_BETWEEN_ENTRIES = 7

/** Lower than the ids of the entries, which start at 60,100. */
const DRAFT_ID = 59_001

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

/** Creates the seed data. All consultees belong to the user `main`, who has a draft about the second one. */
export function createSeedArchives(db: Database): Archives {
  const volunteerId = getSeedUser(db, 'main').userId
  const consultees: Consultee[] = Array.from({ length: CONSULTEE_COUNT }, (_, index) => ({
    ...createSeedPerson(index),
    id: FIRST_CONSULTEE_ID + index,
    volunteerId,
  }))
  const entries = consultees.flatMap(({ id }, index) => createSeedEntries(db, id, index))
  const draft: Draft = {
    id: DRAFT_ID,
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
  const entryCount = ENTRY_COUNTS_OF_FIRST_CONSULTEES[consulteeIndex] ?? 1
  // The first consultee has the latest entry. The fractions of days vary the time of day.
  const daysSinceLatestEntry = 1.2 + consulteeIndex * 3.1
  return Array.from({ length: entryCount }, (_, entryIndex) => ({
    id: consulteeId * 100 + entryIndex,
    consulteeId,
    submittedAt: db.now() - (daysSinceLatestEntry + entryIndex * DAYS_BETWEEN_ENTRIES) * DAY,
    answers: SEED_ANSWERS[(consulteeIndex + entryIndex) % SEED_ANSWERS.length],
  }))
}
