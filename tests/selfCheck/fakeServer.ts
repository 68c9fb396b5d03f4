/** A fake server, and some of its responses, for unit tests of health self-checks. */

import { afterEach, beforeEach, vi } from 'vitest'
import { advanceTime } from '../support/clock'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'

/** The routes of two steps in a check. */
export const STEP_PAGE = {
  goodHabits: 'pages/grow/goodHabit/GoodHabit',
  diseases: 'pages/grow/medicalList/MedicalList',
}

/** A form that first asks for good habits, and then for diseases. */
export const FORM_RESPONSE = success({
  pageAddress: JSON.stringify([`/${STEP_PAGE.goodHabits}`, `/${STEP_PAGE.diseases}`]),
})

/** The response to a user without a phone number, from endpoints that require one. */
export const PHONE_REQUIRED_RESPONSE = { code: 201, msg: '' }

/** Waits until the app has processed all responses, and finished its navigation. The time doesn't advance. */
export const settle = () => advanceTime(0)

/**
 * Replaces the server. Each test starts with empty local storage, fake timers and no network. `setResponses` sets the
 * responses of some endpoints. Requests to all other endpoints still find no network.
 */
export function useFakeServer() {
  let responses: Record<string, FakeResponse>
  let requests: ReturnType<typeof fakeFetch>
  beforeEach(() => {
    localStorage.clear()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    responses = {}
    requests = fakeFetch(responses) // Reads `responses` at each request, so `setResponses` can change them later.
  })
  afterEach(() => {
    vi.useRealTimers()
  })
  return {
    setResponses: (newResponses: Record<string, FakeResponse>) => Object.assign(responses, newResponses),
    /** Returns the fields of all requests to an endpoint. */
    getSentFields: (endpoint: string) =>
      requests
        .filter(({ url }) => url.endsWith(`/${endpoint}`))
        .map(({ body }) => Object.fromEntries(new URLSearchParams(body))),
  }
}
