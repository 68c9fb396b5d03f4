/**
 * Campaigns that end with a draw, in which every user with a ticket can win a prize. In a lottery, users get a ticket
 * on each day on which they finish enough tasks. In a quiz, they get one ticket for answering everything correctly.
 */

import { createHash } from 'node:crypto'
import { QUIZ_STATUS } from '../../src/apis/records/campaigns'
import type { CodeOf } from '../../src/utils/codes'
import { defineTable, type Database } from '../core/database'
import { throwRejection } from '../core/endpoints'
import { HOUR, startOfDay } from '../core/time'
import { getSeedUser } from '../core/users'
import { readers } from '../database/circle/people'
import { CAMPAIGN_SEEDS, DRAW_PRIZES, LOTTERY_TASKS, type DrawCampaignSeed } from './drawCampaignSeeds'

export interface Ticket {
  userId: number
  code: string
  createdAt: number
}

interface FinishedTask {
  userId: number
  taskType: number
  finishedAt: number
}

export interface DrawCampaign {
  id: number
  kind: 'lottery' | 'quiz'
  title: string
  opensAt: number
  /** After this time, tasks and answers don't count any more. */
  closesAt: number
  /** When the winners are drawn. */
  drawsAt: number
  /** Whether the campaign was withdrawn, so that users can't open it any more. */
  isWithdrawn: boolean
  tickets: Ticket[]
  /** Only for lotteries. */
  finishedTasks: FinishedTask[]
  /** Only for quizzes. The keys are the ids of the users who have answered. */
  quizStatusByUser: Map<number, CodeOf<typeof QUIZ_STATUS>>
}

const TASKS_PER_TICKET = 2

/** The number of other people who have a ticket for each campaign that has opened. */
const SEED_TICKET_COUNT = 30

const getCampaigns = defineTable((db) => CAMPAIGN_SEEDS.map((seed) => createCampaign(db, seed)))

function createCampaign(db: Database, seed: DrawCampaignSeed): DrawCampaign {
  const campaign: DrawCampaign = {
    id: seed.id,
    kind: seed.kind,
    title: seed.title,
    opensAt: db.now() + seed.opensInHours * HOUR,
    closesAt: db.now() + seed.closesInHours * HOUR,
    drawsAt: db.now() + seed.drawsInHours * HOUR,
    isWithdrawn: Boolean(seed.isWithdrawn),
    tickets: [],
    finishedTasks: [],
    quizStatusByUser: new Map(),
  }
  const hasOpened = seed.opensInHours <= 0
  if (hasOpened) addSeedTickets(db, campaign)
  return campaign
}

/**
 * Adds the tickets of other people and of the user `main`, who has two for each lottery, and one for each quiz that has
 * closed.
 */
function addSeedTickets(db: Database, campaign: DrawCampaign) {
  const { kind, opensAt } = campaign
  const { userId: mainUserId } = getSeedUser(db, 'main')
  for (const { userId } of readers.slice(0, SEED_TICKET_COUNT)) addTicket(campaign, userId, opensAt)
  if (kind === 'lottery') {
    addTicket(campaign, mainUserId, opensAt)
    addTicket(campaign, mainUserId, opensAt + 24 * HOUR)
  } else if (hasClosed(db, campaign)) {
    addTicket(campaign, mainUserId, opensAt)
    campaign.quizStatusByUser.set(mainUserId, QUIZ_STATUS.ALL_CORRECT)
  }
}

function addTicket({ id, tickets }: DrawCampaign, userId: number, createdAt: number): Ticket {
  const ticketNumber = String(tickets.length + 1).padStart(5, '0')
  const campaignNumber = 100 + id // Always three digits, so that tickets of different campaigns have different codes.
  const ticket = { userId, createdAt, code: `${campaignNumber}${ticketNumber}` }
  tickets.push(ticket)
  return ticket
}

/**
 * Returns a campaign, which has to be of the given kind. Rejects the request if there is none, or if it was withdrawn.
 */
export function getCampaign(db: Database, id: string | number, kind?: DrawCampaign['kind']): DrawCampaign {
  const campaign = getCampaigns(db).find((candidate) => candidate.id === Number(id))
  if (!campaign || (kind && campaign.kind !== kind)) throwRejection('活动不存在')
  if (campaign.isWithdrawn) throwRejection('活动已关闭')
  return campaign
}

export const hasClosed = (db: Database, { closesAt }: DrawCampaign) => db.now() >= closesAt

/**
 * Whether the user can earn tickets. On the real server, this depends on the user's level. Here, everybody can except
 * for the app stores' reviewer.
 */
export const canTakePart = (db: Database, userId?: number) => userId !== getSeedUser(db, 'reviewer').userId

export const getTicketsOf = ({ tickets }: DrawCampaign, userId?: number) =>
  tickets.filter((ticket) => ticket.userId === userId)

export function recordFinishedTask(db: Database, campaign: DrawCampaign, userId: number, taskType: number) {
  if (hasClosed(db, campaign)) throwRejection('任务时间已截止')
  campaign.finishedTasks.push({ userId, taskType, finishedAt: db.now() })
}

/** Returns the tasks with what the user has finished today, and today's ticket if the user has claimed it. */
export function getDailyProgress(db: Database, campaign: DrawCampaign, userId?: number) {
  const isToday = (time: number) => startOfDay(time) === startOfDay(db.now())
  const finishedToday = campaign.finishedTasks.filter((task) => task.userId === userId && isToday(task.finishedAt))
  const tasks = LOTTERY_TASKS.map((task) => ({
    taskType: task.taskType,
    taskName: task.taskName,
    taskExplain: task.taskExplain,
    jumpUrl: task.jumpUrl,
    completionStatus: finishedToday.some(({ taskType }) => taskType === task.taskType),
  }))
  return {
    tasks,
    hasEarnedTicket: tasks.filter((task) => task.completionStatus).length >= TASKS_PER_TICKET,
    ticket: getTicketsOf(campaign, userId).find(({ createdAt }) => isToday(createdAt)),
  }
}

/**
 * Returns today's ticket for a lottery, and creates it if necessary. A repeated call returns the same ticket, because
 * the first response may have been lost.
 */
export function claimDailyTicket(db: Database, campaign: DrawCampaign, userId: number): Ticket {
  const { hasEarnedTicket, ticket } = getDailyProgress(db, campaign, userId)
  if (ticket) return ticket
  if (hasClosed(db, campaign)) throwRejection('任务时间已截止')
  if (!canTakePart(db, userId)) throwRejection('当前身份无法参与活动')
  if (!hasEarnedTicket) throwRejection('今天的任务还没有完成')
  return addTicket(campaign, userId, db.now())
}

/**
 * Returns the user's ticket for a quiz, and creates it if necessary. Users who have passed the quiz can claim the
 * ticket until the draw, even if the quiz has closed.
 */
export function claimQuizTicket(db: Database, campaign: DrawCampaign, userId: number): Ticket {
  const existingTicket = getTicketsOf(campaign, userId).at(0)
  if (existingTicket) return existingTicket
  if (campaign.quizStatusByUser.get(userId) !== QUIZ_STATUS.ALL_CORRECT) throwRejection('全部答对才能领取抽奖券')
  if (db.now() >= campaign.drawsAt) throwRejection('活动已开奖')
  return addTicket(campaign, userId, db.now())
}

/** Returns the prizes with the ids of their winners, or an empty list before the draw. Nobody wins twice. */
export function getDrawResult(db: Database, { drawsAt, tickets }: DrawCampaign) {
  if (db.now() < drawsAt) return []
  // The hash of a ticket's code looks random, but is always the same. So every call returns the same winners.
  const shuffledTickets = [...tickets].sort((a, b) => hashTicketCode(a).localeCompare(hashTicketCode(b)))
  // The first prize goes to the first users in this list, the second prize to the next ones, and so on.
  const userIds = [...new Set(shuffledTickets.map(({ userId }) => userId))]
  let winnerCount = 0
  return DRAW_PRIZES.map((prize) => {
    const winnerIds = userIds.slice(winnerCount, winnerCount + prize.count)
    winnerCount += winnerIds.length
    return { ...prize, winnerIds }
  })
}

const hashTicketCode = ({ code }: Ticket) => createHash('sha256').update(code).digest('hex')
