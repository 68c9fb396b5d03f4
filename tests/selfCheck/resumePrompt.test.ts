/** Tests the prompt that asks whether to continue a draft. Here, the draft is a check about a friend. */

import { beforeEach, expect, test, vi } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
// The names on the left are those of the platform.
import {
  getHistoryCheckData as getDraft,
  saveCheckData as saveStepSelection,
} from '@/features/selfCheck/questionnaire/drafts'
import { getCheckKey } from '@/features/selfCheck/questionnaire/usePersonalData'
import { useResumePrompt } from '@/features/selfCheck/questionnaire/useResumePrompt'
import { useFinalStep } from '@/pages/grow/improveData/useFinalStep'
import { createAttemptStore } from '@/services/attempts'
import { runInPage } from '../support/runInPage'
import { STEP_PAGE, useFakeServer } from './fakeServer'

// Clears local storage before each test.
useFakeServer()

const TARGET = { formId: '1', friendId: '601' }
const HABIT_ID = 11
const HEIGHT = 171

/** Opens the last page of the check, which asks for the personal data. */
const openFinalStep = () =>
  runInPage(useFinalStep, { query: { sex: SELF_CHECK_SEX.MALE, nextPageObj: { friendId: TARGET.friendId } } })

/** Returns the store that contains a submission until the app knows its result. */
const getSubmissionStore = () => createAttemptStore(getCheckKey(TARGET))
const loseSubmissionResponse = () => getSubmissionStore().set({ content: {}, sentAt: Date.now() })

/** The draft consists of a selected habit, the height, and a submission whose response was lost. */
beforeEach(async () => {
  const { person } = await openFinalStep()
  person.value.height = HEIGHT
  saveStepSelection(TARGET, STEP_PAGE.goodHabits, [HABIT_ID])
  loseSubmissionResponse()
})

async function startCheck(target = TARGET) {
  const openFirstPage = vi.fn()
  const prompt = await runInPage(useResumePrompt)
  prompt.startCheck(target, openFirstPage)
  return { ...prompt, openFirstPage }
}

test('a check with a draft waits for the answer of the user, and one without a draft starts immediately', async () => {
  const checkWithDraft = await startCheck()
  expect(checkWithDraft.openFirstPage).not.toHaveBeenCalled()
  const checkWithoutDraft = await startCheck({ ...TARGET, friendId: '602' })
  expect(checkWithoutDraft.openFirstPage).toHaveBeenCalledOnce()
})

test('a user who continues the draft keeps all of it', async () => {
  const { continueDraft, openFirstPage } = await startCheck()
  continueDraft()
  expect(openFirstPage).toHaveBeenCalledOnce()
  expect(getDraft(TARGET)).toEqual({ [STEP_PAGE.goodHabits]: [HABIT_ID] })
  expect(getSubmissionStore().get()).toBeDefined()
  const { person } = await openFinalStep()
  expect(person.value.height).toBe(HEIGHT)
})

test('a user who starts over has an empty form', async () => {
  const { startOver, openFirstPage } = await startCheck()
  startOver()
  expect(openFirstPage).toHaveBeenCalledOnce()
  expect(getDraft(TARGET)).toEqual({})
  expect(getSubmissionStore().get()).toBeUndefined()
  const { person } = await openFinalStep()
  expect(person.value.height).toBeUndefined()
})
