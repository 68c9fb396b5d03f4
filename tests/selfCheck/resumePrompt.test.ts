import { beforeEach, expect, test } from 'vitest'
import { hasDraft, saveCheckData } from '@/features/selfCheck/questionnaire/drafts'
import { useResumePrompt } from '@/features/selfCheck/questionnaire/useResumePrompt'
import { useFinalStep } from '@/pages/grow/improveData/useFinalStep'
import { createAttemptStore } from '@/services/attempts'
import { runInPage } from '../support/runInPage'
import { STEP_PAGE, useFakeServer } from './fakeServer'

/** The question whether to continue the draft of a check, which is about a friend. */

useFakeServer()

const FRIEND_ID = '6'
const TARGET = { formId: '1', friendId: FRIEND_ID }
const HEIGHT = 171

const openPersonalData = () => runInPage(useFinalStep, { query: { sex: 0, nextPageObj: { friendId: FRIEND_ID } } })
const getUnconfirmedSubmission = () => createAttemptStore(`check:1:${FRIEND_ID}`).get()

/** The draft consists of a selected habit, the height, and a submission whose response was lost. */
beforeEach(async () => {
  const { person } = await openPersonalData()
  person.value.height = HEIGHT
  saveCheckData(TARGET, STEP_PAGE.goodHabits, [11])
  createAttemptStore(`check:1:${FRIEND_ID}`).set({ content: {}, sentAt: Date.now() })
})

test('a user who continues the draft keeps all of it', async () => {
  const { startCheck, continueDraft } = await runInPage(useResumePrompt)
  startCheck(TARGET, () => undefined)
  continueDraft()
  expect(hasDraft(TARGET)).toBe(true)
  expect(getUnconfirmedSubmission()).toBeDefined()
  const { person } = await openPersonalData()
  expect(person.value.height).toBe(HEIGHT)
})

test('a user who starts anew has an empty form', async () => {
  const { startCheck, startAnew } = await runInPage(useResumePrompt)
  startCheck(TARGET, () => undefined)
  startAnew()
  expect(hasDraft(TARGET)).toBe(false)
  expect(getUnconfirmedSubmission()).toBeUndefined()
  const { person } = await openPersonalData()
  expect(person.value.height).toBeUndefined()
})
