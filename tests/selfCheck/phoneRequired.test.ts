/**
 * Tests `useRequestWithPhone`: what a page does if the server rejects its request, or requires a phone number. The
 * example is the page of a health self-check that asks for good habits.
 */

import { beforeEach, expect, test, vi, type MockInstance } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { useStep } from '@/features/selfCheck/questionnaire/useStep'
import * as navigation from '@/navigation'
import { phonePrompt } from '@/store/gate'
import { success } from '../support/fakeFetch'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { FORM_RESPONSE, PHONE_REQUIRED_RESPONSE, settle, STEP_PAGE, useFakeServer } from './fakeServer'

const { setResponses } = useFakeServer()

const HABITS_RESPONSE = success({ selfCheckHabitPojoList: [{ groupId: 1, selfCheckHabitList: [{ id: 11 }] }] })
const REJECTED_RESPONSE = { code: 1, msg: '自检表不存在' }

/** How long the page stays open after a rejection, so that the user can read the server's message. */
const CLOSE_DELAY_MS = 1500

/** Spies on `back`, with which the page closes itself. */
let backSpy: MockInstance<typeof navigation.back>

beforeEach(() => {
  phonePrompt.isShown = false // The prompt belongs to the whole app, so it would still be open in the next test.
  backSpy = vi.spyOn(navigation, 'back')
})

async function openPage() {
  const { request } = await runInPage(() => useStep('goodHabits'), {
    path: STEP_PAGE.goodHabits,
    query: { sex: SELF_CHECK_SEX.MALE, nextPageObj: {} },
  })
  return request
}

test('the page closes after a rejection', async () => {
  setResponses({ selfCheckHabitList: REJECTED_RESPONSE })
  await openPage()
  await settle()
  expect(backSpy).not.toHaveBeenCalled()
  await advanceTime(CLOSE_DELAY_MS)
  expect(backSpy).toHaveBeenCalledOnce()
  expect(phonePrompt.isShown).toBe(false)
})

test('the page stays open after a network error', async () => {
  setResponses({ selfCheckHabitList: 'offline' })
  await openPage()
  await advanceTime(CLOSE_DELAY_MS)
  expect(backSpy).not.toHaveBeenCalled()
  expect(phonePrompt.isShown).toBe(false)
})

test('the page stays open if it shows data, and a reload is rejected', async () => {
  setResponses({ selfCheckHabitList: HABITS_RESPONSE, selfCheckIntroduce: FORM_RESPONSE })
  const request = await openPage()
  await settle()
  expect(request.data.value).toBeDefined()
  setResponses({ selfCheckHabitList: REJECTED_RESPONSE })
  await request.reload()
  await advanceTime(CLOSE_DELAY_MS)
  expect(backSpy).not.toHaveBeenCalled()
})

test('the page asks for a phone number if the server requires one', async () => {
  setResponses({ selfCheckHabitList: PHONE_REQUIRED_RESPONSE })
  await openPage()
  await advanceTime(CLOSE_DELAY_MS)
  expect(phonePrompt).toMatchObject({ isShown: true, isMandatory: true })
  expect(backSpy).not.toHaveBeenCalled()
})

test('if another page covers this one, the page only asks for the phone number when the user returns', async () => {
  // Nothing has loaded yet, so the page hasn't asked for the number.
  setResponses({ selfCheckHabitList: 'offline' })
  const request = await openPage()
  await navigation.push('pages/cycle/messageCenter/MessageCenter')
  // The server's answer arrives while the other page is on top.
  setResponses({ selfCheckHabitList: PHONE_REQUIRED_RESPONSE })
  await request.reload()
  await settle()
  expect(phonePrompt.isShown).toBe(false)
  await navigation.back()
  await settle()
  expect(phonePrompt.isShown).toBe(true)
})
