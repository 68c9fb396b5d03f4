import { expect, test, vi } from 'vitest'
import { START_DAY, startPackagedApp } from './startPackagedApp'

/** The campaign in which the user takes part, with the code of its task "sign in every day". */
const CAMPAIGN = { newDaysActivityId: 5, newDaysActivityType: JSON.stringify({ sign: 1 }) }

test('reports the daily sign-in of a campaign until the server accepts it, and once a day', async () => {
  const responseCodes = { fulfilTask: 1 }
  const app = await startPackagedApp({ storedValues: CAMPAIGN, responseCodes, responseData: { fulfilTask: true } })
  async function returnToApp() {
    app.leaveAndReturn()
    await app.advanceTime(0)
  }
  await app.advanceTime(0)
  expect(app.getSentFields('fulfilTask')).toHaveLength(1)
  expect(localStorage.getItem('signStatus')).toBeNull()

  responseCodes.fulfilTask = 0
  await returnToApp()
  expect(app.getSentFields('fulfilTask')).toHaveLength(2)
  // The server has accepted the report, so there is no other one that day.
  await returnToApp()
  expect(app.getSentFields('fulfilTask')).toHaveLength(2)

  const NEXT_MORNING = '2025-05-07T08:00'
  vi.setSystemTime(new Date(NEXT_MORNING))
  await returnToApp()
  expect(app.getSentFields('fulfilTask')).toHaveLength(3)
})

test('reports the sign-in even if the phone’s clock was ahead at the last one', async () => {
  const app = await startPackagedApp({ storedValues: { ...CAMPAIGN, signStatus: 1, ActivityTime: '2026-05-06' } })
  await app.advanceTime(0)
  expect(app.getSentFields('fulfilTask')).toHaveLength(1)
})

test('reports nothing if the stored codes of the tasks are invalid', async () => {
  const app = await startPackagedApp({ storedValues: { ...CAMPAIGN, newDaysActivityType: '{broken' } })
  await app.waitUntilStarted()
  expect(app.getSentFields('fulfilTask')).toHaveLength(0)
})

test('removes the stored result of the last report if no campaign is running', async () => {
  await startPackagedApp({ storedValues: { signStatus: 1, ActivityTime: START_DAY } })
  expect(localStorage.getItem('signStatus')).toBeNull()
})
