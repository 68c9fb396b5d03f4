import { afterEach, beforeEach, vi } from 'vitest'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'

/** The pages of the steps in a check. */
export const STEP_PAGE = {
  goodHabits: 'pages/grow/goodHabit/GoodHabit',
  history: 'pages/grow/medicalList/MedicalList',
}

/** A form that asks for good habits and past diseases. */
export const FORM_RESPONSE = success({
  pageAddress: JSON.stringify([`/${STEP_PAGE.goodHabits}`, `/${STEP_PAGE.history}`]),
})

/**
 * Replaces the server. Each test starts with an empty phone, fake timers and no network. `setResponses` sets the
 * responses of some endpoints. Requests to all other endpoints still find no network.
 */
export function useFakeServer() {
  let responses: Record<string, FakeResponse>
  let requests: ReturnType<typeof fakeFetch>
  beforeEach(() => {
    localStorage.clear()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    responses = {}
    requests = fakeFetch(responses)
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
