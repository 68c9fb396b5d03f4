/**
 * Campaigns that end with a draw, for which users need tickets. There are two kinds: in a lottery, users get tickets
 * for daily tasks. In a quiz, they get one if all their answers are right.
 *
 * Field names are the server's. The server calls a campaign an "activity", a quiz an "answer activity", and a question
 * of a quiz a "topic".
 */

import type { CodeOf } from '@/utils/codes'
import type { ServerTime } from './common'

export interface CampaignTask {
  /** What the user has to do: a `NewDaysTaskType` (see `services/campaign.ts`). */
  taskType: number
  taskName?: string
  taskExplain?: string
  /** Whether the user has finished the task today. */
  completionStatus?: boolean
  /** The route of the page on which the task is done. */
  jumpUrl?: string
}

export interface Prize {
  /** The rank of the prize, such as "一等奖". */
  lotteryName?: string
  /** How many users can win the prize. */
  count?: number | string
  /** What the user wins. */
  prize?: string
}

export interface DrawTicket {
  createTime?: ServerTime
  code?: string
}

/** The result of the draw for the current user. */
export interface TicketOutcome {
  /** Whether the user has won a prize. */
  winner?: boolean
  /**
   * The prize, or a message if the user hasn't won. The app shows their tickets instead of the message if there are
   * any.
   */
  prizeName?: string
}

/** What lotteries and quizzes have in common. */
export interface DrawCampaign {
  title?: string
  imgUrl?: string
  /** HTML. */
  content?: string
  /** Despite its name, a duration: the number of milliseconds until the draw. */
  lotteryTime?: number
  /** Whether the user's level allows them to take part. */
  levelStatus?: boolean
}

/** A lottery, with the tickets of the current user. */
export interface Lottery extends DrawCampaign {
  /** Whether the time for tasks is over. */
  taskEndStatus?: boolean
  /** Whether the user has done enough tasks for today's ticket. */
  taskStatus?: boolean
  /** Whether the user has claimed today's ticket. */
  getTicket?: boolean
  lotteryTicket?: TicketOutcome & { lotteryTicketList?: DrawTicket[] }
  lotteryPrizeList?: Prize[]
  lotteryTaskList?: CampaignTask[]
}

/** How far the user has come with a quiz. */
export const QUIZ_STATUS = { NOT_ANSWERED: 1, WRONG_ANSWER: 2, ALL_CORRECT: 3 } as const

/** A quiz, with the tickets of the current user. */
export interface Quiz extends DrawCampaign {
  /** Despite its name, a duration: the number of milliseconds until the quiz opens. */
  startTime?: number
  /** When the quiz closes. Unlike `startTime`, this is a point in time, in ms since 1970. */
  endTime?: number
  topicStatus?: CodeOf<typeof QUIZ_STATUS>
  answerTicket?: TicketOutcome & { answerTicketList?: DrawTicket[] }
  answerPrizeList?: Prize[]
}

interface QuizOption {
  /** The letter of the option, such as "A". */
  itemType?: string
  /** The text of the option. */
  answerName?: string
}

/** A question of a quiz. */
export interface AnswerTopic {
  name?: string
  /** The letter of the right option: its `itemType`. */
  rightAnswers?: string
  answerTopicAnswerPojoList?: QuizOption[]
}

interface Winner {
  headUrl?: string
  userName?: string
}

/** The prizes of a draw with their winners, the highest prize first. */
export interface DrawResult {
  winList?: Array<{ prizeId: number; prizeName?: string; memberList?: Winner[] }>
}

// The platform's names for these types.
export type { Quiz as AnswerActivityDetail, Lottery as LotteryActivityDetail, DrawResult as LotteryResult }
