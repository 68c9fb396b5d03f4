import { expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { readAnswers } from '@/features/selfCheck/questionnaire/answers'
import { useStep } from '@/features/selfCheck/questionnaire/useStep'
import { getOpenPages, topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { FORM_RESPONSE, STEP_PAGE, useFakeServer } from './fakeServer'

/** The steps of a check, in which the user selects tags. */

const { setResponses } = useFakeServer()

const WALKING = { id: 11, name: '散步' }
const HABITS_RESPONSE = success({
  sex: SELF_CHECK_SEX.FEMALE,
  selfCheckHabitPojoList: [{ groupId: 1, selfCheckHabitList: [WALKING] }],
})
const DISEASE_ID = 3
const FRIENDS_DRAFT_KEY = 'checkId1friendId6'

const getOpenRoutes = () => getOpenPages().map(({ path }) => path)

async function openGoodHabits(query: object) {
  setResponses({ selfCheckHabitList: HABITS_RESPONSE, selfCheckIntroduce: FORM_RESPONSE })
  const step = await runInPage(() => useStep('goodHabits'), { path: STEP_PAGE.goodHabits, query: { ...query } })
  await advanceTime()
  return step
}

/**
 * The step is part of a friend's check. `groups` are the tags of the step. If a form has none, the server sends `null`.
 */
async function openHistory(groups: object[] | null) {
  setResponses({ getDiseaseList: { code: 0, data: groups }, selfCheckIntroduce: FORM_RESPONSE })
  const query = { sex: 1, nextPageObj: { friendId: '6' } }
  const step = await runInPage(() => useStep('history'), { path: STEP_PAGE.history, query })
  await advanceTime()
  return step
}

test('a step is followed by the next step of the same form, although the steps of another form are stored', async () => {
  storage.set('checkRoutePaths', [`/${STEP_PAGE.goodHabits}`])
  storage.set('checkRouteFormId', '2')
  const { submitStep } = await openGoodHabits({ sex: SELF_CHECK_SEX.MALE, nextPageObj: {} })
  await submitStep()
  expect(topPage.value?.path).toBe(STEP_PAGE.history)
})

test('the next step has the sex that the user has selected, even if the server suggests another one', async () => {
  const { submitStep } = await openGoodHabits({ sex: SELF_CHECK_SEX.MALE, nextPageObj: {} })
  await submitStep()
  expect(topPage.value?.query).toEqual({ sex: String(SELF_CHECK_SEX.MALE), id: '1', nextPageObj: '{}' })
})

test('the answers contain the selected tags, and which questions the form has asked so far', async () => {
  const { selectedIds, submitStep } = await openGoodHabits({ sex: SELF_CHECK_SEX.MALE, nextPageObj: {} })
  selectedIds.value = [WALKING.id]
  await submitStep()
  const ASKED_FOR_GOOD_HABITS = [1, 0, 0]
  expect(readAnswers()).toEqual({
    itemIds: [],
    habitIds: [WALKING.id],
    diseaseIds: [],
    remark: ASKED_FOR_GOOD_HABITS,
  })
})

test('a link to a single step leads to the first page of the form', async () => {
  await openGoodHabits({})
  expect(getOpenRoutes()).toEqual(['pages/grow/checkSex/CheckSex'])
})

test('a step without tags is skipped, and removes its answers from an earlier check', async () => {
  storage.set('medicalListData', [DISEASE_ID])
  await openHistory(null)
  expect(readAnswers().diseaseIds).toEqual([])
  expect(getOpenRoutes()).toEqual(['pages/grow/improveData/ImproveData'])
})

test('a step starts with the selection in the draft, and removes what the user deselects', async () => {
  storage.set(FRIENDS_DRAFT_KEY, { [STEP_PAGE.history]: [DISEASE_ID] })
  const { selectedIds, submitStep } = await openHistory([{ id: 1, diseaseVOList: [{ id: DISEASE_ID }] }])
  expect(selectedIds.value).toEqual([DISEASE_ID])
  selectedIds.value = []
  await submitStep()
  expect(storage.get(FRIENDS_DRAFT_KEY)).toEqual({ [STEP_PAGE.history]: [] })
})
