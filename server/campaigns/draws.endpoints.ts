import { TOPIC_STATUS } from '../../src/apis/records/campaigns'
import { getPerson } from '../database/circle/people'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import {
  canTakePart,
  claimDailyTicket,
  claimQuizTicket,
  drawWinners,
  findCampaign,
  finishTask,
  getDailyProgress,
  getTicketsOf,
  hasClosed,
  type Campaign,
  type Ticket,
} from './campaigns'
import { INTRODUCTIONS, PRIZES, RIDDLES } from './seeds'

/** The lottery with daily tasks, and the quiz. */

export default defineEndpoints({
  fulfilTask: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const campaign = findCampaign(db, fields.activityId)
    if (!/^([1-9]|10)$/.test(fields.taskType)) rejectRequest('任务不存在')
    if (hasClosed(db, campaign)) rejectRequest('任务时间已截止')
    finishTask(db, campaign, userId, Number(fields.taskType))
    return true
  },

  getLotteryActivityDetail: (call) => {
    const campaign = findLottery(call)
    const { hasEarnedTicket, tasks, ticket } = getDailyProgress(call.db, campaign, call.user?.userId)
    return {
      ...getDescription(call, campaign),
      taskEndStatus: hasClosed(call.db, campaign),
      taskStatus: hasEarnedTicket,
      getTicket: Boolean(ticket),
      lotteryTicket: { ...getOutcome(call, campaign), lotteryTicketList: getTicketRows(call, campaign) },
      lotteryPrizeList: PRIZES,
      lotteryTaskList: tasks,
    }
  },
  getLotteryTicket: (call) => toTicketRow(claimDailyTicket(call.db, findLottery(call), call.requireUser().userId)),
  getLotteryResultList: (call) => getWinners(call, findLottery(call)),

  getAnswerActivityDetail: (call) => {
    const campaign = findQuiz(call)
    return {
      ...getDescription(call, campaign),
      startTime: campaign.opensAt - call.db.now(),
      endTime: inMilliseconds(campaign.closesAt),
      topicStatus: campaign.topicStatus.get(call.user?.userId ?? 0) ?? TOPIC_STATUS.UNTRIED,
      answerTicket: { ...getOutcome(call, campaign), answerTicketList: getTicketRows(call, campaign) },
      answerPrizeList: PRIZES,
    }
  },

  getAnswerTopicList: (call) => {
    if (call.db.now() < findQuiz(call).opensAt) rejectRequest('答题还没有开始')
    return {
      topicPojoList: RIDDLES.map(([name, rightAnswers, ...options]) => ({
        name,
        rightAnswers,
        answerTopicAnswerPojoList: options.map((answerName, i) => ({ itemType: 'ABCD'[i], answerName })),
      })),
    }
  },

  saveTopicStatus: (call) => {
    const { db } = call
    const { userId } = call.requireUser()
    const campaign = findQuiz(call)
    const status = Number(call.fields.status)
    if (status !== TOPIC_STATUS.WRONG && status !== TOPIC_STATUS.ALL_RIGHT) rejectRequest('答题状态有误')
    if (campaign.topicStatus.get(userId) === TOPIC_STATUS.ALL_RIGHT) return
    if (db.now() < campaign.opensAt) rejectRequest('答题还没有开始')
    if (hasClosed(db, campaign)) rejectRequest('答题已截止')
    if (!canTakePart(db, userId)) rejectRequest('您的身份没有答题权限')
    campaign.topicStatus.set(userId, status)
  },
  getAnswerTicket: (call) => toTicketRow(claimQuizTicket(call.db, findQuiz(call), call.requireUser().userId)),
  getAnswerResultList: (call) => getWinners(call, findQuiz(call)),
})

const findLottery = ({ db, fields }: Call) => findCampaign(db, fields.activityId, 'lottery')
const findQuiz = ({ db, fields }: Call) => findCampaign(db, fields.activityId, 'quiz')

const getDescription = ({ db, user }: Call, campaign: Campaign) => ({
  title: campaign.title,
  imgUrl: `/static/campaign/${campaign.kind}-head.png`,
  content: INTRODUCTIONS[campaign.kind],
  lotteryTime: Math.max(0, campaign.drawnAt - db.now()),
  levelStatus: canTakePart(db, user?.userId),
})

/** Whether the user has won a prize. */
function getOutcome({ db, user }: Call, campaign: Campaign) {
  const prize = drawWinners(db, campaign).find(({ winners }) => winners.includes(user?.userId ?? 0))
  return {
    winner: Boolean(prize),
    prizeName: prize ? `恭喜获得${prize.lotteryName}：${prize.prize}` : '还没有抽奖券哦',
  }
}

const getTicketRows = ({ user }: Call, campaign: Campaign) => getTicketsOf(campaign, user?.userId).map(toTicketRow)
const toTicketRow = ({ code, time }: Ticket) => ({ code, createTime: time })

/** The winners of all prizes, or only those of the prize that the app has requested. */
const getWinners = ({ db, fields }: Call, campaign: Campaign) => ({
  winList: drawWinners(db, campaign)
    .filter(({ prizeId }) => !fields.prizeId || prizeId === Number(fields.prizeId))
    .map(({ prizeId, lotteryName, winners }) => ({
      prizeId,
      prizeName: lotteryName,
      memberList: winners
        .map((userId) => getPerson(db, userId))
        .map(({ nickName, headImgUrl }) => ({ userName: nickName, headUrl: headImgUrl })),
    })),
})
