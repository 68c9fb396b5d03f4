import { TOPIC_STATUS } from '../../src/apis/records/campaigns'
import { personOf } from '../world/circle/people'
import { family, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'
import {
  campaignOf,
  claimDaysTicket,
  claimQuizTicket,
  dayOf,
  drawOf,
  finishTask,
  isOver,
  mayTakePart,
  ticketsOf,
  type Campaign,
  type Ticket,
} from './campaigns'
import { INTRODUCTIONS, PRIZES, RIDDLES } from './seeds'

/** The task lottery and the quiz. */

const lotteryOf = ({ world, fields }: Call) => campaignOf(world, fields.activityId, 'lottery')
const quizOf = ({ world, fields }: Call) => campaignOf(world, fields.activityId, 'quiz')

const ticketRow = ({ code, time }: Ticket) => ({ code, createTime: time })

function commonOf({ world, member }: Call, campaign: Campaign) {
  const won = drawOf(world, campaign).find(({ winners }) => winners.includes(member?.userId ?? 0))
  return {
    head: {
      title: campaign.title,
      imgUrl: `/static/campaign/${campaign.kind}-head.png`,
      content: INTRODUCTIONS[campaign.kind],
      lotteryTime: Math.max(0, campaign.drawn - world.now()),
      levelStatus: mayTakePart(world, member?.userId),
    },
    outcome: { winner: Boolean(won), prizeName: won ? `恭喜获得${won.lotteryName}：${won.prize}` : '还没有抽奖券哦' },
    tickets: ticketsOf(campaign, member?.userId).map(ticketRow),
  }
}

const resultOf = ({ world, fields }: Call, campaign: Campaign) => ({
  winList: drawOf(world, campaign)
    .filter(({ prizeId }) => !fields.prizeId || prizeId === Number(fields.prizeId))
    .map(({ prizeId, lotteryName, winners }) => ({
      prizeId,
      prizeName: lotteryName,
      memberList: winners
        .map((id) => personOf(world, id))
        .map(({ nickName, headImgUrl }) => ({ userName: nickName, headUrl: headImgUrl })),
    })),
})

export default family({
  fulfilTask: ({ world, fields, me }) => {
    const { userId } = me()
    const campaign = campaignOf(world, fields.activityId)
    if (!/^([1-9]|10)$/.test(fields.taskType)) refuse(1, '任务不存在')
    if (isOver(world, campaign)) refuse(1, '任务时间已截止')
    finishTask(world, campaign, userId, Number(fields.taskType))
    return true
  },

  getLotteryActivityDetail: (call) => {
    const campaign = lotteryOf(call)
    const { head, outcome, tickets } = commonOf(call, campaign)
    const { tasks, earned, ticket } = dayOf(call.world, campaign, call.member?.userId)
    return {
      ...head,
      taskEndStatus: isOver(call.world, campaign),
      taskStatus: earned,
      getTicket: Boolean(ticket),
      lotteryTicket: { ...outcome, lotteryTicketList: tickets },
      lotteryPrizeList: PRIZES,
      lotteryTaskList: tasks,
    }
  },
  getLotteryTicket: (call) => ticketRow(claimDaysTicket(call.world, lotteryOf(call), call.me().userId)),
  getLotteryResultList: (call) => resultOf(call, lotteryOf(call)),

  getAnswerActivityDetail: (call) => {
    const campaign = quizOf(call)
    const { head, outcome, tickets } = commonOf(call, campaign)
    return {
      ...head,
      startTime: campaign.opens - call.world.now(),
      endTime: inMs(campaign.closes),
      topicStatus: campaign.topicStatus.get(call.member?.userId ?? 0) ?? TOPIC_STATUS.UNTRIED,
      answerTicket: { ...outcome, answerTicketList: tickets },
      answerPrizeList: PRIZES,
    }
  },

  getAnswerTopicList: (call) => {
    if (call.world.now() < quizOf(call).opens) refuse(1, '答题还没有开始')
    return {
      topicPojoList: RIDDLES.map(([name, rightAnswers, ...options]) => ({
        name,
        rightAnswers,
        answerTopicAnswerPojoList: options.map((answerName, i) => ({ itemType: 'ABCD'[i], answerName })),
      })),
    }
  },

  saveTopicStatus: (call) => {
    const { world } = call
    const { userId } = call.me()
    const campaign = quizOf(call)
    const status = Number(call.fields.status)
    if (status !== TOPIC_STATUS.WRONG && status !== TOPIC_STATUS.ALL_RIGHT) refuse(1, '答题状态有误')
    if (campaign.topicStatus.get(userId) === TOPIC_STATUS.ALL_RIGHT) return
    if (world.now() < campaign.opens) refuse(1, '答题还没有开始')
    if (isOver(world, campaign)) refuse(1, '答题已截止')
    if (!mayTakePart(world, userId)) refuse(1, '您的身份没有答题权限')
    campaign.topicStatus.set(userId, status)
  },
  getAnswerTicket: (call) => ticketRow(claimQuizTicket(call.world, quizOf(call), call.me().userId)),
  getAnswerResultList: (call) => resultOf(call, quizOf(call)),
})
