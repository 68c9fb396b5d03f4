/** The endpoints for lotteries with daily tasks, and for quizzes. Both end with a draw. */

import { QUIZ_STATUS } from '../../src/apis/records/campaigns'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { getPerson } from '../database/circle/people'
import {
  canTakePart,
  claimDailyTicket,
  claimQuizTicket,
  recordFinishedTask,
  getCampaign,
  getDailyProgress,
  getDrawResult,
  getTicketsOf,
  hasClosed,
  type DrawCampaign,
  type Ticket,
} from './drawCampaigns'
import { CAMPAIGN_INTRODUCTIONS, OPTION_LETTERS, DRAW_PRIZES, QUIZ_QUESTIONS } from './drawCampaignSeeds'

/** The largest value of the app's `NewDaysTaskType`. The smallest is 1. */
const MAX_TASK_TYPE = 10

export default defineEndpoints({
  // Lotteries

  /**
   * Records that the user has finished a task. This accepts any task for any campaign, even for a quiz: the app reports
   * all finished tasks to its current campaign, whether or not the campaign has such a task.
   */
  fulfilTask({ db, fields, requireUser }) {
    const { userId } = requireUser()
    const campaign = getCampaign(db, fields.activityId)
    const taskType = Number(fields.taskType)
    const isKnownTask = Number.isInteger(taskType) && taskType >= 1 && taskType <= MAX_TASK_TYPE
    if (!isKnownTask) throwRejection('任务不存在')
    recordFinishedTask(db, campaign, userId, taskType)
    return true
  },

  /** A lottery, with today's tasks and the user's tickets. */
  getLotteryActivityDetail(call) {
    const campaign = getLottery(call)
    const { hasEarnedTicket, tasks, ticket } = getDailyProgress(call.db, campaign, call.user?.userId)
    return {
      ...toCampaignFields(call, campaign),
      taskEndStatus: hasClosed(call.db, campaign),
      taskStatus: hasEarnedTicket,
      getTicket: ticket !== undefined,
      lotteryTicket: { ...toOutcomeFields(call, campaign), lotteryTicketList: toTicketRows(call, campaign) },
      lotteryPrizeList: DRAW_PRIZES,
      lotteryTaskList: tasks,
    }
  },

  /** Claims today's ticket. */
  getLotteryTicket(call) {
    const ticket = claimDailyTicket(call.db, getLottery(call), call.requireUser().userId)
    return toTicketFields(ticket)
  },

  /** The winners of a lottery. */
  getLotteryResultList: (call) => toWinnerFields(call, getLottery(call)),

  // Quizzes. The API calls a quiz an "answer activity", and its questions "topics".

  /** A quiz, with the user's status and tickets. */
  getAnswerActivityDetail(call) {
    const { db, user } = call
    const campaign = getQuiz(call)
    const status = user && campaign.quizStatusByUser.get(user.userId)
    return {
      ...toCampaignFields(call, campaign),
      // The app expects the milliseconds until the quiz opens, but the time at which the quiz closes.
      startTime: campaign.opensAt - db.now(),
      endTime: sendAsMilliseconds(campaign.closesAt),
      topicStatus: status ?? QUIZ_STATUS.NOT_ANSWERED,
      answerTicket: { ...toOutcomeFields(call, campaign), answerTicketList: toTicketRows(call, campaign) },
      answerPrizeList: DRAW_PRIZES,
    }
  },

  /** The questions of a quiz. */
  getAnswerTopicList(call) {
    if (call.db.now() < getQuiz(call).opensAt) throwRejection('答题还没有开始')
    const topicPojoList = QUIZ_QUESTIONS.map(({ text, rightAnswer, options }) => ({
      name: text,
      rightAnswers: rightAnswer,
      answerTopicAnswerPojoList: options.map((option, index) => ({
        itemType: OPTION_LETTERS[index],
        answerName: option,
      })),
    }))
    return { topicPojoList }
  },

  /** The app checks the answers itself, and sends the result. */
  saveTopicStatus(call) {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const campaign = getQuiz(call)
    const status = Number(fields.status)
    if (status !== QUIZ_STATUS.WRONG_ANSWER && status !== QUIZ_STATUS.ALL_CORRECT) throwRejection('答题状态有误')
    // Users who have passed the quiz can't fail it later.
    if (campaign.quizStatusByUser.get(userId) === QUIZ_STATUS.ALL_CORRECT) return
    if (db.now() < campaign.opensAt) throwRejection('答题还没有开始')
    if (hasClosed(db, campaign)) throwRejection('答题已截止')
    if (!canTakePart(db, userId)) throwRejection('您的身份没有答题权限')
    campaign.quizStatusByUser.set(userId, status)
  },

  /** Claims the ticket for a quiz that the user has passed. */
  getAnswerTicket(call) {
    const ticket = claimQuizTicket(call.db, getQuiz(call), call.requireUser().userId)
    return toTicketFields(ticket)
  },

  /** The winners of a quiz. */
  getAnswerResultList: (call) => toWinnerFields(call, getQuiz(call)),
})

const getLottery = ({ db, fields }: Call) => getCampaign(db, fields.activityId, 'lottery')
const getQuiz = ({ db, fields }: Call) => getCampaign(db, fields.activityId, 'quiz')

const toCampaignFields = ({ db, user }: Call, campaign: DrawCampaign) => ({
  title: campaign.title,
  imgUrl: `/static/campaign/${campaign.kind}-head.png`,
  content: CAMPAIGN_INTRODUCTIONS[campaign.kind],
  lotteryTime: Math.max(0, campaign.drawsAt - db.now()), // The time until the draw, in ms.
  levelStatus: canTakePart(db, user?.userId),
})

/** Returns the fields that say whether the user has won a prize. */
function toOutcomeFields({ db, user }: Call, campaign: DrawCampaign) {
  const prize = user && getDrawResult(db, campaign).find(({ winnerIds }) => winnerIds.includes(user.userId))
  // To users who have a ticket but no prize, the app shows the ticket instead of this message.
  if (!prize) return { winner: false, prizeName: '还没有抽奖券哦' }
  return { winner: true, prizeName: `恭喜获得${prize.lotteryName}：${prize.prize}` }
}

const toTicketRows = ({ user }: Call, campaign: DrawCampaign) =>
  getTicketsOf(campaign, user?.userId).map(toTicketFields)

const toTicketFields = ({ code, createdAt }: Ticket) => ({ code, createTime: createdAt })

/** The winners of all prizes, or only those of the prize that the app has requested. */
function toWinnerFields({ db, fields }: Call, campaign: DrawCampaign) {
  const prizes = getDrawResult(db, campaign).filter(
    ({ prizeId }) => !fields.prizeId || prizeId === Number(fields.prizeId),
  )
  const winList = prizes.map(({ prizeId, lotteryName, winnerIds }) => ({
    prizeId,
    prizeName: lotteryName,
    memberList: winnerIds.map((userId) => {
      const { nickName, headImgUrl } = getPerson(db, userId)
      return { userName: nickName, headUrl: headImgUrl }
    }),
  }))
  return { winList }
}
