import { createHash } from 'node:crypto'
import { TOPIC_STATUS } from '../../src/apis/records/campaigns'
import { readers } from '../world/circle/people'
import { refuse } from '../core/family'
import { seeded } from '../core/members'
import { HOUR } from '../core/time'
import { slice, type World } from '../core/world'
import { dayAt, today } from '../world/plans/days'
import { PHASES, PRIZES, TASKS } from './seeds'

/** The campaigns that hand out tickets and end in a draw. */

export interface Ticket {
  userId: number
  code: string
  time: number
}

export interface Campaign {
  id: number
  kind: 'lottery' | 'quiz'
  title: string
  opens: number
  closes: number
  drawn: number
  withdrawn: boolean
  tickets: Ticket[]
  /** Finished tasks, as `member day code`. */
  done: Set<string>
  /** How each member's quiz stands. */
  topicStatus: Map<number, number>
}

const TASKS_FOR_A_TICKET = 2
const SEEDED_PLAYERS = 30

function addTicket({ id, tickets }: Campaign, userId: number, time: number): Ticket {
  const ticket = { userId, time, code: `${100 + id}${String(tickets.length + 1).padStart(5, '0')}` }
  tickets.push(ticket)
  return ticket
}

function seedCampaign(world: World, phase: (typeof PHASES)[number]): Campaign {
  const at = (hours: number) => world.now() + hours * HOUR
  const campaign: Campaign = {
    ...phase,
    opens: at(phase.opens),
    closes: at(phase.closes),
    drawn: at(phase.drawn),
    withdrawn: 'withdrawn' in phase,
    tickets: [],
    done: new Set(),
    topicStatus: new Map(),
  }
  if (phase.opens > 0) return campaign
  const first = seeded(world, 0).userId
  for (const { userId } of readers.slice(0, SEEDED_PLAYERS)) addTicket(campaign, userId, campaign.opens)
  if (phase.kind === 'lottery') for (const day of [0, 1]) addTicket(campaign, first, at(phase.opens + day * 24))
  else if (phase.closes < 0) {
    addTicket(campaign, first, campaign.opens)
    campaign.topicStatus.set(first, TOPIC_STATUS.ALL_RIGHT)
  }
  return campaign
}

const campaigns = slice((world) => PHASES.map((phase) => seedCampaign(world, phase)))

export function campaignOf(world: World, id: string | number, kind?: Campaign['kind']): Campaign {
  const found = campaigns(world).find((one) => one.id === Number(id) && one.kind === (kind ?? one.kind))
  if (!found) refuse(1, '活动不存在')
  return found.withdrawn ? refuse(1, '活动已关闭') : found
}

export const isOver = (world: World, { closes }: Campaign) => world.now() >= closes
/** The account that the stores' reviewers use wins nothing. */
export const mayTakePart = (world: World, userId?: number) => userId !== seeded(world, 'reviewer').userId
export const ticketsOf = ({ tickets }: Campaign, userId?: number) => tickets.filter((one) => one.userId === userId)

export function finishTask(world: World, campaign: Campaign, userId: number, taskType: number) {
  campaign.done.add(`${userId} ${today(world)} ${taskType}`)
}

/** A member's tasks and ticket of today. */
export function dayOf(world: World, campaign: Campaign, userId?: number) {
  const tasks = TASKS.map((task) => ({
    taskType: task.taskType,
    taskName: task.taskName,
    taskExplain: task.taskExplain,
    jumpUrl: task.jumpUrl,
    completionStatus: campaign.done.has(`${userId} ${today(world)} ${task.taskType}`),
  }))
  return {
    tasks,
    earned: tasks.filter((task) => task.completionStatus).length >= TASKS_FOR_A_TICKET,
    ticket: ticketsOf(campaign, userId).find(({ time }) => dayAt(world, time) === today(world)),
  }
}

/** One a day. Asked again, it answers the same one: the first answer may have been lost on the way. */
export function claimDaysTicket(world: World, campaign: Campaign, userId: number): Ticket {
  const { earned, ticket } = dayOf(world, campaign, userId)
  if (ticket) return ticket
  if (isOver(world, campaign)) refuse(1, '任务时间已截止')
  if (!mayTakePart(world, userId)) refuse(1, '当前身份无法参与活动')
  if (!earned) refuse(1, '今天的任务还没有完成')
  return addTicket(campaign, userId, world.now())
}

export function claimQuizTicket(world: World, campaign: Campaign, userId: number): Ticket {
  const [ticket] = ticketsOf(campaign, userId)
  if (ticket) return ticket
  if (campaign.topicStatus.get(userId) !== TOPIC_STATUS.ALL_RIGHT) refuse(1, '全部答对才能领取抽奖券')
  if (world.now() >= campaign.drawn) refuse(1, '活动已开奖')
  return addTicket(campaign, userId, world.now())
}

const lot = ({ code }: Ticket) => createHash('sha256').update(code).digest('hex')

/** Each prize with its winners, once it is drawn. The tickets' numbers decide, and nobody wins twice. */
export function drawOf(world: World, { drawn, tickets }: Campaign) {
  if (world.now() < drawn) return []
  const shuffled = [...tickets].sort((a, b) => lot(a).localeCompare(lot(b)))
  const waiting = [...new Set(shuffled.map(({ userId }) => userId))]
  return PRIZES.map((prize) => ({ ...prize, winners: waiting.splice(0, prize.count) }))
}
