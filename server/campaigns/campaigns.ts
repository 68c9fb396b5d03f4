import { createHash } from 'node:crypto'
import { TOPIC_STATUS } from '../../src/apis/records/campaigns'
import { readers } from '../database/circle/people'
import { rejectRequest } from '../core/endpoints'
import { getSeedUser } from '../core/users'
import { HOUR } from '../core/time'
import { defineTable, type Database } from '../core/database'
import { getDayAt, getToday } from '../database/plans/days'
import { CAMPAIGN_SEEDS, PRIZES, TASKS } from './seeds'

/** The campaigns in which users get tickets for a draw: for tasks (lottery), or for the right answers to a quiz. */

export interface Ticket {
  userId: number
  code: string
  time: number
}

export interface Campaign {
  id: number
  kind: 'lottery' | 'quiz'
  title: string
  opensAt: number
  closesAt: number
  drawnAt: number
  /** Withdrawn campaigns can't be opened any more. */
  isWithdrawn: boolean
  tickets: Ticket[]
  /** Texts that consist of the user's id, the day and the type of the task. */
  finishedTasks: Set<string>
  /** The state of the quiz, by user. */
  topicStatus: Map<number, number>
}

const TASKS_PER_TICKET = 2
const SEED_TICKET_COUNT = 30

const campaigns = defineTable((db) => CAMPAIGN_SEEDS.map((seed) => createCampaign(db, seed)))

function createCampaign(db: Database, seed: (typeof CAMPAIGN_SEEDS)[number]): Campaign {
  const hoursFromNow = (hours: number) => db.now() + hours * HOUR
  const campaign: Campaign = {
    id: seed.id,
    kind: seed.kind,
    title: seed.title,
    opensAt: hoursFromNow(seed.opens),
    closesAt: hoursFromNow(seed.closes),
    drawnAt: hoursFromNow(seed.drawn),
    isWithdrawn: 'isWithdrawn' in seed,
    tickets: [],
    finishedTasks: new Set(),
    topicStatus: new Map(),
  }
  if (seed.opens > 0) return campaign

  for (const { userId } of readers.slice(0, SEED_TICKET_COUNT)) addTicket(campaign, userId, campaign.opensAt)
  const { userId } = getSeedUser(db, 'main')
  if (seed.kind === 'lottery') {
    addTicket(campaign, userId, hoursFromNow(seed.opens))
    addTicket(campaign, userId, hoursFromNow(seed.opens + 24))
  } else if (seed.closes < 0) {
    addTicket(campaign, userId, campaign.opensAt)
    campaign.topicStatus.set(userId, TOPIC_STATUS.ALL_RIGHT)
  }
  return campaign
}

function addTicket({ id, tickets }: Campaign, userId: number, time: number): Ticket {
  const ticket = { userId, time, code: `${100 + id}${String(tickets.length + 1).padStart(5, '0')}` }
  tickets.push(ticket)
  return ticket
}

export function findCampaign(db: Database, id: string | number, kind?: Campaign['kind']): Campaign {
  const campaign = campaigns(db).find((row) => row.id === Number(id) && (kind === undefined || row.kind === kind))
  if (!campaign) rejectRequest('活动不存在')
  return campaign.isWithdrawn ? rejectRequest('活动已关闭') : campaign
}

export const hasClosed = (db: Database, { closesAt }: Campaign) => db.now() >= closesAt

/** Everybody except the app stores' reviewer can take part. */
export const canTakePart = (db: Database, userId?: number) => userId !== getSeedUser(db, 'reviewer').userId

export const getTicketsOf = ({ tickets }: Campaign, userId?: number) =>
  tickets.filter((ticket) => ticket.userId === userId)

export function finishTask(db: Database, campaign: Campaign, userId: number, taskType: number) {
  campaign.finishedTasks.add(`${userId} ${getToday(db)} ${taskType}`)
}

/** Returns the user's tasks of today, and today's ticket if they have claimed it. */
export function getDailyProgress(db: Database, campaign: Campaign, userId?: number) {
  const tasks = TASKS.map((task) => ({
    taskType: task.taskType,
    taskName: task.taskName,
    taskExplain: task.taskExplain,
    jumpUrl: task.jumpUrl,
    completionStatus: campaign.finishedTasks.has(`${userId} ${getToday(db)} ${task.taskType}`),
  }))
  return {
    tasks,
    hasEarnedTicket: tasks.filter((task) => task.completionStatus).length >= TASKS_PER_TICKET,
    ticket: getTicketsOf(campaign, userId).find(({ time }) => getDayAt(db, time) === getToday(db)),
  }
}

/** A repeated call returns the same ticket, because the first response may have been lost. */
export function claimDailyTicket(db: Database, campaign: Campaign, userId: number): Ticket {
  const { hasEarnedTicket, ticket } = getDailyProgress(db, campaign, userId)
  if (ticket) return ticket
  if (hasClosed(db, campaign)) rejectRequest('任务时间已截止')
  if (!canTakePart(db, userId)) rejectRequest('当前身份无法参与活动')
  if (!hasEarnedTicket) rejectRequest('今天的任务还没有完成')
  return addTicket(campaign, userId, db.now())
}

/** A repeated call returns the same ticket, as above. */
export function claimQuizTicket(db: Database, campaign: Campaign, userId: number): Ticket {
  const [ticket] = getTicketsOf(campaign, userId)
  if (ticket) return ticket
  if (campaign.topicStatus.get(userId) !== TOPIC_STATUS.ALL_RIGHT) rejectRequest('全部答对才能领取抽奖券')
  if (db.now() >= campaign.drawnAt) rejectRequest('活动已开奖')
  return addTicket(campaign, userId, db.now())
}

/**
 * Returns the prizes with their winners, or nothing before the draw. The order of the tickets depends only on their numbers, so
 * the result is always the same. Nobody wins twice.
 */
export function drawWinners(db: Database, { drawnAt, tickets }: Campaign) {
  if (db.now() < drawnAt) return []
  const shuffledTickets = [...tickets].sort((a, b) => hashTicket(a).localeCompare(hashTicket(b)))
  const remainingUserIds = [...new Set(shuffledTickets.map(({ userId }) => userId))]
  return PRIZES.map((prize) => ({ ...prize, winners: remainingUserIds.splice(0, prize.count) }))
}

const hashTicket = ({ code }: Ticket) => createHash('sha256').update(code).digest('hex')
