/*
 * Requests today's summary for a new user, and expects both nutrition objects to be absent rather
 * than filled with zeros.
 */
import { expect, test } from 'vitest'
import { createApiClient } from '../support/apiClient'

test('on the mock server, a day without any food has neither energy shares nor a coverage', async () => {
  const day = await createApiClient('newUser')('foodHomePage', { flagDate: Date.now() })
  expect(day.dietaryPatternVO).toBeUndefined()
  expect(day.nutrientElementVO).toBeUndefined()
})
