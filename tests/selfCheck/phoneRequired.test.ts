import { expect, test, vi } from 'vitest'
import { useStep } from '@/features/selfCheck/questionnaire/useStep'
import * as navigation from '@/navigation'
import { phonePrompt } from '@/store/gate'
import { success } from '../support/fakeFetch'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { FORM_RESPONSE, STEP_PAGE, useFakeServer } from './fakeServer'

/** The page of good habits, whose data the server only gives to users with a phone number. */

const { setResponses } = useFakeServer()

const HABITS_RESPONSE = success({ selfCheckHabitPojoList: [{ groupId: 1, selfCheckHabitList: [{ id: 11 }] }] })
const REJECTION = { code: 1, msg: '自检表不存在' }
const PHONE_REQUIRED = { code: 201, msg: '' }
/** The page closes after this time, so that the user can read the server's message. */
const LEAVE_DELAY_MS = 1500

async function openPage() {
  phonePrompt.isShown = false
  const closePage = vi.spyOn(navigation, 'back')
  const { step } = await runInPage(() => useStep('goodHabits'), {
    path: STEP_PAGE.goodHabits,
    query: { sex: 0, nextPageObj: {} },
  })
  await advanceTime()
  return { step, closePage }
}

test('the page closes after a rejection', async () => {
  setResponses({ selfCheckHabitList: REJECTION })
  const { closePage } = await openPage()
  expect(closePage).not.toHaveBeenCalled()
  await advanceTime(LEAVE_DELAY_MS)
  expect(closePage).toHaveBeenCalledOnce()
  expect(phonePrompt.isShown).toBe(false)
})

test('the page stays open after a network error', async () => {
  const { closePage } = await openPage()
  await advanceTime(LEAVE_DELAY_MS)
  expect(closePage).not.toHaveBeenCalled()
  expect(phonePrompt.isShown).toBe(false)
})

test('the page stays open if it shows data, and a reload is rejected', async () => {
  setResponses({ selfCheckHabitList: HABITS_RESPONSE, selfCheckIntroduce: FORM_RESPONSE })
  const { step, closePage } = await openPage()
  expect(step.data.value).toBeDefined()
  setResponses({ selfCheckHabitList: REJECTION })
  await step.reload()
  await advanceTime(LEAVE_DELAY_MS)
  expect(closePage).not.toHaveBeenCalled()
})

test('the page asks for a phone number if the server requires one', async () => {
  setResponses({ selfCheckHabitList: PHONE_REQUIRED })
  const { closePage } = await openPage()
  await advanceTime(LEAVE_DELAY_MS)
  expect(phonePrompt).toMatchObject({ isShown: true, isMandatory: true })
  expect(closePage).not.toHaveBeenCalled()
})
