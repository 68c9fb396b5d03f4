import { expect, test } from 'vitest'
import { findCampaign } from '../../server/campaigns/campaigns'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const DAY = 86_400_000
const refusal = (msg: string) => ({ msg })

test('two tasks earn one ticket a day, until the tasks are over', async () => {
  const db = new Database()
  const callApi = createApiClient('newUser', db)
  const claim = () => callApi('getLotteryTicket', { activityId: 1 })
  const report = (taskType: number) => callApi('fulfilTask', { activityId: 1, taskType })
  const start = db.now()
  db.now = () => start
  await Promise.all([report(2), report(2)])
  await expect(claim()).rejects.toMatchObject(refusal('今天的任务还没有完成'))
  await report(4)
  expect(await claim()).toEqual(await claim())

  db.now = () => start + DAY
  const next = await callApi('getLotteryActivityDetail', { activityId: 1 })
  expect(next).toMatchObject({ taskStatus: false, getTicket: false, lotteryTicket: { lotteryTicketList: [{}] } })
  db.now = () => start + 30 * DAY
  await expect(report(2)).rejects.toMatchObject(refusal('任务时间已截止'))
})

test('the quiz gives its one ticket only after all was right', async () => {
  const callApi = createApiClient('newUser')
  const claim = () => callApi('getAnswerTicket', { activityId: 11 })
  await callApi('saveTopicStatus', { activityId: 11, status: 2 })
  await expect(claim()).rejects.toMatchObject(refusal('全部答对才能领取抽奖券'))
  await callApi('saveTopicStatus', { activityId: 11, status: 3 })
  expect(await claim()).toEqual(await claim())
  await expect(callApi('saveTopicStatus', { activityId: 13, status: 3 })).rejects.toMatchObject(refusal('答题已截止'))
})

test('the draw picks among those with a ticket, each once', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  expect((await callApi('getLotteryResultList', { activityId: 2 })).winList).toEqual([])
  const campaign = findCampaign(db, 3)
  campaign.tickets = campaign.tickets.filter(({ userId }) => userId === 1001)
  const { winList = [] } = await callApi('getLotteryResultList', { activityId: 3 })
  expect(winList.flatMap(({ memberList }) => memberList)).toMatchObject([{ userName: '小鹿妈妈' }])
  expect((await callApi('getLotteryActivityDetail', { activityId: 3 })).lotteryTicket?.winner).toBe(true)
})

test('an event gives a member one ticket, however often asked', async () => {
  const callApi = createApiClient('main')
  const event = { eventId: 41, shareCode: 'spring' }
  const issue = () => callApi('issueReleaseEventTicket', { ...event, displayName: '林', avatarUrl: '/a.png' })
  await expect(issue()).rejects.toMatchObject(refusal('请先填写问卷'))
  const answersJson = JSON.stringify([1, 2].map((questionId) => ({ questionId, optionIds: [questionId * 10] })))
  await callApi('submitReleaseEventQuestionnaire', { ...event, answersJson })
  await issue()
  await issue()
  expect((await callApi('getReleaseEventEntry', event)).ticketNoText).toBe('001286')
})

test('a member who never studied has no report', async () => {
  expect((await createApiClient('newUser')('getYearReport', { year: 2024 })).haveReport).toBe(false)
})
