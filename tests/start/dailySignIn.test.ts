import { afterEach, expect, test, vi } from 'vitest'
import { startPackagedApp } from './startPackagedApp'

/** The campaign in which the user takes part, with the code of its task "sign in every day". */
const CAMPAIGN = { newDaysActivityId: 5, newDaysActivityType: JSON.stringify({ sign: 1 }) }

afterEach(() => vi.useRealTimers())

test('reports the daily sign-in of a campaign until the server accepts it, and once a day', async () => {
  const responseCodes = { fulfilTask: 1 }
  const app = await startPackagedApp({ localStorage: CAMPAIGN, responseCodes, responseData: { fulfilTask: true } })
  const returnToApp = async () => {
    app.leaveAndReturn()
    await app.getPagesAfter(10)
  }
  await app.getPagesAfter(10)
  expect(app.getRequests('fulfilTask')).toHaveLength(1)
  expect(localStorage.getItem('signStatus')).toBeNull()

  responseCodes.fulfilTask = 0
  await returnToApp()
  expect(app.getRequests('fulfilTask')).toHaveLength(2)
  await returnToApp()
  expect(app.getRequests('fulfilTask')).toHaveLength(2)

  vi.setSystemTime(new Date(2025, 4, 7, 8))
  await returnToApp()
  expect(app.getRequests('fulfilTask')).toHaveLength(3)
})

test('reports nothing if the codes of the tasks are invalid', async () => {
  const app = await startPackagedApp({ localStorage: { ...CAMPAIGN, newDaysActivityType: '{broken' } })
  expect(app.getRequests('fulfilTask')).toHaveLength(0)
})

test('removes the stored status if no campaign is running', async () => {
  await startPackagedApp({ localStorage: { signStatus: 1, ActivityTime: '2025-05-06' } })
  expect(localStorage.getItem('signStatus')).toBeNull()
})
