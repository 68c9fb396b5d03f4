/**
 * What the mock server does with campaigns, release events and the yearly report. The user `newUser` has no tickets in
 * the seed data.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { NewDaysTaskType as TASK } from '@/services/campaign'
import { getCampaign } from '../../server/campaigns/drawCampaigns'
import { CAMPAIGN_ID } from '../../server/campaigns/drawCampaignSeeds'
import { Database } from '../../server/core/database'
import { DAY } from '../../server/core/time'
import { getSeedUser } from '../../server/core/users'
import { QUESTIONS } from '../../server/campaigns/releaseEvents'
import { createApiClient } from '../support/apiClient'

let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  // Each test gets its own database, so tickets and finished tasks don't carry over. The client
  // uses the same object, so changes to the clock or the data reach the server's code.
  db = new Database()
  callApi = createApiClient('newUser', db)
  // `db.now()` is read once, and that moment is then returned until a test sets another.
  setTime(db.now()) // The clock stands still, so that no test fails around midnight.
})

/**
 * Replaces the clock of this database only. Since it returns a fixed value, `setTime(db.now() +
 * DAY)` moves it by exactly one day.
 */
function setTime(time: number) {
  db.now = () => time
}

describe('the lottery', () => {
  const activityId = CAMPAIGN_ID.OPEN_LOTTERY
  const reportTask = (taskType: number) => callApi('fulfilTask', { activityId, taskType })
  const claimTicket = () => callApi('getLotteryTicket', { activityId })

  // Two tasks are needed for a ticket. Reporting the same type twice leaves the user with one, so
  // the claim is rejected.
  test('a task that is reported twice counts once', async () => {
    await reportTask(TASK.listen)
    await reportTask(TASK.listen)
    await expect(claimTicket()).rejects.toMatchObject({ msg: '今天的任务还没有完成' })
  })

  test('two tasks earn one ticket, and a repeated claim returns the same ticket', async () => {
    await reportTask(TASK.listen)
    await reportTask(TASK.share)
    const ticket = await claimTicket()
    expect(ticket.code).toMatch(/^\d+$/)
    // The second claim must succeed and return an equal ticket, so a client can repeat a claim
    // whose answer it never received.
    expect(await claimTicket()).toEqual(ticket)
  })

  test('the tasks start again on the next day, and the ticket stays', async () => {
    await reportTask(TASK.listen)
    await reportTask(TASK.share)
    await claimTicket()

    setTime(db.now() + DAY)
    const campaign = await callApi('getLotteryActivityDetail', { activityId })
    // The progress and the claim belong to a day and are false again, while the list of tickets
    // keeps the one from yesterday.
    expect(campaign).toMatchObject({ taskStatus: false, getTicket: false })
    expect(campaign.lotteryTicket?.lotteryTicketList).toHaveLength(1)
  })

  test('tasks do not count after the campaign has closed', async () => {
    const { closesAt } = getCampaign(db, activityId)
    // Sets the clock to the closing time itself: the campaign is already closed at that moment,
    // not only after it.
    setTime(closesAt)
    await expect(reportTask(TASK.listen)).rejects.toMatchObject({ msg: '任务时间已截止' })
  })
})

describe('the lantern quiz', () => {
  // The quiz is a parameter here because one test needs the closed quiz, while tickets are only
  // claimed for the open one.
  const saveStatus = (activityId: number, status: number) => callApi('saveTopicStatus', { activityId, status })
  const claimTicket = () => callApi('getAnswerTicket', { activityId: CAMPAIGN_ID.OPEN_QUIZ })

  test('there is no ticket after a wrong answer', async () => {
    // Saving a wrong result is accepted. The refusal comes only with the claim.
    await saveStatus(CAMPAIGN_ID.OPEN_QUIZ, QUIZ_STATUS.WRONG_ANSWER)
    await expect(claimTicket()).rejects.toMatchObject({ msg: '全部答对才能领取抽奖券' })
  })

  test('right answers earn one ticket, and a repeated claim returns the same ticket', async () => {
    await saveStatus(CAMPAIGN_ID.OPEN_QUIZ, QUIZ_STATUS.ALL_CORRECT)
    const ticket = await claimTicket()
    expect(ticket.code).toMatch(/^\d+$/)
    expect(await claimTicket()).toEqual(ticket)
  })

  test('answers do not count after the quiz has closed', async () => {
    // The promise isn't awaited here, so that `rejects` can examine the error instead of the test
    // failing on it.
    const request = saveStatus(CAMPAIGN_ID.CLOSED_QUIZ, QUIZ_STATUS.ALL_CORRECT)
    await expect(request).rejects.toMatchObject({ msg: '答题已截止' })
  })
})

describe('the draw', () => {
  test('a draw has no winners before its time', async () => {
    // This lottery has closed but isn't drawn yet. The request still succeeds, with an empty list
    // rather than an error.
    const response = await callApi('getLotteryResultList', { activityId: CAMPAIGN_ID.CLOSED_LOTTERY })
    expect(response.winList).toEqual([])
  })

  test('a user with several tickets wins one prize', async () => {
    const activityId = CAMPAIGN_ID.DRAWN_LOTTERY
    // The shared client belongs to `newUser`, so this test needs a second one on the same
    // database.
    const callAsMainUser = createApiClient('main', db)
    const { userId, nickName } = getSeedUser(db, 'main')
    // This is the stored campaign, not a copy: the tickets that are removed from it are gone for
    // the draw as well.
    const campaign = getCampaign(db, activityId)
    // Nobody else has a ticket, so this user must win.
    campaign.tickets = campaign.tickets.filter((ticket) => ticket.userId === userId)
    // With a single ticket, the test would pass without proving that several tickets win only one
    // prize.
    expect(campaign.tickets.length).toBeGreaterThan(1)

    const { winList = [] } = await callAsMainUser('getLotteryResultList', { activityId })
    // Joins the winners of all prizes. The match also requires a length of one, so a user who won
    // two prizes would appear twice and fail the test.
    const winners = winList.flatMap(({ memberList = [] }) => memberList)
    expect(winners).toMatchObject([{ userName: nickName }])
    const { lotteryTicket } = await callAsMainUser('getLotteryActivityDetail', { activityId })
    // The campaign's details have to agree with the list of winners.
    expect(lotteryTicket?.winner).toBe(true)
  })
})

describe('a release event', () => {
  /** This event is in the seed data. */
  const EVENT = { eventId: 41, shareCode: 'spring' }
  const PROFILE = { displayName: '林', avatarUrl: '/a.png' }

  test('a release event gives no ticket before the user has answered the questionnaire', async () => {
    const request = callApi('issueReleaseEventTicket', { ...EVENT, ...PROFILE })
    await expect(request).rejects.toMatchObject({ msg: '请先填写问卷' })
  })

  test('a release event gives each user one ticket, even if the request is repeated', async () => {
    // Answers each question with its first option. The server expects the answers as JSON text in
    // one field.
    const answers = QUESTIONS.map(({ id, options }) => ({ questionId: id, optionIds: [options[0].id] }))
    await callApi('submitReleaseEventQuestionnaire', { ...EVENT, answersJson: JSON.stringify(answers) })
    await callApi('issueReleaseEventTicket', { ...EVENT, ...PROFILE })
    const { ticketNoText } = await callApi('getReleaseEventEntry', EVENT)
    expect(ticketNoText).toMatch(/^\d{6}$/)

    // The repeated request must not be rejected, and the entry must keep the same six-digit
    // number.
    await callApi('issueReleaseEventTicket', { ...EVENT, ...PROFILE })
    expect(await callApi('getReleaseEventEntry', EVENT)).toMatchObject({ ticketNoText })
  })
})

// A missing report isn't an error: the request succeeds and says so in `haveReport`.
test('a user who has never studied has no yearly report', async () => {
  const report = await callApi('getYearReport', { year: 2024 })
  expect(report.haveReport).toBe(false)
})

// The dates in the seed data are relative to today, but the report is about a past year.
test('if the user has registered today, the yearly report moves the registration to its own year', async () => {
  // Puts the registration after the end of the report's year, where its real date would make no
  // sense in the report.
  getSeedUser(db, 'main').createdAt = db.now()
  const callAsMainUser = createApiClient('main', db)
  const { registerTime } = await callAsMainUser('getYearReport', { year: 2024 })
  expect(new Date(registerTime!).getFullYear()).toBe(2024)
})
