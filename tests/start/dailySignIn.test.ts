/** Opening the app counts as the task "sign in every day" of a campaign, so the app reports it to the server. */

import { expect, test, vi } from 'vitest'
import { NEXT_DAY, START_DAY, startPackagedApp } from './startPackagedApp'

/**
 * What the app has stored about the campaign in which the user takes part: its id, and the codes of its tasks, of which
 * `sign` is the daily sign-in.
 */
const STORED_CAMPAIGN = { newDaysActivityId: 5, newDaysActivityType: JSON.stringify({ sign: 1 }) }

/** Storage key: 1 after the server has accepted the report of the day. */
const SIGN_STATUS_KEY = 'signStatus'

/** The response codes of the server. */
const CODE = { ACCEPTED: 0, REJECTED: 1 }

async function startWithCampaign(responseCode: number) {
  /** The simulated server reads this for each response, so a test can change it later. */
  const responseCodes = { fulfilTask: responseCode }
  const responseData = { fulfilTask: true }
  const app = await startPackagedApp({ storedValues: STORED_CAMPAIGN, responseCodes, responseData })
  await app.settle()
  return {
    responseCodes,
    countReports: () => app.getSentFields('fulfilTask').length,
    async returnToApp() {
      app.leaveAndReturn()
      await app.settle()
    },
  }
}

test('the app reports the sign-in again after the server has rejected it', async () => {
  const { responseCodes, countReports, returnToApp } = await startWithCampaign(CODE.REJECTED)
  expect(countReports()).toBe(1)
  expect(localStorage.getItem(SIGN_STATUS_KEY)).toBeNull()

  responseCodes.fulfilTask = CODE.ACCEPTED
  await returnToApp()
  expect(countReports()).toBe(2)
  expect(localStorage.getItem(SIGN_STATUS_KEY)).toBe('1')
})

test('the app reports the sign-in once a day', async () => {
  const { countReports, returnToApp } = await startWithCampaign(CODE.ACCEPTED)
  await returnToApp()
  expect(countReports()).toBe(1)

  vi.setSystemTime(new Date(`${NEXT_DAY}T08:00`))
  await returnToApp()
  expect(countReports()).toBe(2)
})

test('the app reports the sign-in even if the phone’s clock was ahead at the last one', async () => {
  const app = await startPackagedApp({
    storedValues: { ...STORED_CAMPAIGN, [SIGN_STATUS_KEY]: 1, ActivityTime: '2026-05-06' },
  })
  await app.settle()
  expect(app.getSentFields('fulfilTask')).toHaveLength(1)
})

test('the app reports nothing if the stored codes of the tasks are invalid', async () => {
  const app = await startPackagedApp({ storedValues: { ...STORED_CAMPAIGN, newDaysActivityType: '{broken' } })
  await app.waitUntilStarted()
  expect(app.getSentFields('fulfilTask')).toHaveLength(0)
})

test('the stored result of the last report is removed if no campaign is running', async () => {
  await startPackagedApp({ storedValues: { [SIGN_STATUS_KEY]: 1, ActivityTime: START_DAY } })
  expect(localStorage.getItem(SIGN_STATUS_KEY)).toBeNull()
})
