/** Tests the steps of a check, in which the user selects tags. */

import { expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { readAnswers, storeAnswers } from '@/features/selfCheck/questionnaire/answers'
import { useStep } from '@/features/selfCheck/questionnaire/useStep'
import { getOpenPages, topPage, type Params } from '@/navigation'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'
import { FORM_RESPONSE, settle, STEP_PAGE, useFakeServer } from './fakeServer'

const { setResponses } = useFakeServer()

const WALKING = { id: 11, name: '散步' }
const HABITS_RESPONSE = success({
  sex: SELF_CHECK_SEX.FEMALE, // Differs from the sex that the user has selected: see `OWN_CHECK_QUERY`.
  selfCheckHabitPojoList: [{ groupId: 1, selfCheckHabitList: [WALKING] }],
})
const OWN_CHECK_QUERY = { sex: SELF_CHECK_SEX.MALE, nextPageObj: {} }

const DISEASE_ID = 3
const DISEASE_GROUP = { id: 1, diseaseVOList: [{ id: DISEASE_ID }] }
const FRIEND_ID = '601'
const FRIENDS_DRAFT_KEY = `checkId1friendId${FRIEND_ID}`

const getOpenRoutes = () => getOpenPages().map(({ path }) => path)

/** Opens the first step of `FORM_RESPONSE`. */
async function openGoodHabits(query: Params) {
  setResponses({ selfCheckHabitList: HABITS_RESPONSE, selfCheckIntroduce: FORM_RESPONSE })
  const step = await runInPage(() => useStep('goodHabits'), { path: STEP_PAGE.goodHabits, query })
  await settle()
  return step
}

/**
 * Opens the last step of `FORM_RESPONSE` in a check about a friend. For a form without diseases, the server sends
 * `null` instead of `groups`.
 */
async function openDiseases(groups: object[] | null) {
  setResponses({ getDiseaseList: { code: 0, data: groups }, selfCheckIntroduce: FORM_RESPONSE })
  const query = { sex: SELF_CHECK_SEX.FEMALE, nextPageObj: { friendId: FRIEND_ID } }
  const step = await runInPage(() => useStep('diseases'), { path: STEP_PAGE.diseases, query })
  await settle()
  return step
}

test('a step is followed by the next step of the same form, although the steps of another form are stored', async () => {
  storage.set('checkRoutePaths', [`/${STEP_PAGE.goodHabits}`])
  storage.set('checkRouteFormId', '2')
  const { submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
  await submitStep()
  expect(topPage.value?.path).toBe(STEP_PAGE.diseases)
})

test('the next step has the sex that the user has selected, even if the server suggests another one', async () => {
  const { submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
  await submitStep()
  expect(topPage.value?.query).toEqual({ sex: String(SELF_CHECK_SEX.MALE), id: '1', nextPageObj: '{}' })
})

test('the answers contain the selected tags, and which questions the form has asked so far', async () => {
  const { selectedIds, submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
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

test('a link to a single step leads to the first page of the check', async () => {
  const queryOfLink = {} // Only the pages of a check add `nextPageObj`.
  await openGoodHabits(queryOfLink)
  expect(getOpenRoutes()).toEqual(['pages/grow/checkSex/CheckSex'])
})

test('a step without tags is skipped, and removes its answers from an earlier check', async () => {
  storeAnswers('diseases', [DISEASE_ID])
  await openDiseases(null)
  expect(readAnswers().diseaseIds).toEqual([])
  expect(getOpenRoutes()).toEqual(['pages/grow/improveData/ImproveData'])
})

test('a step starts with the selection in the draft', async () => {
  storage.set(FRIENDS_DRAFT_KEY, { [STEP_PAGE.diseases]: [DISEASE_ID] })
  const { selectedIds } = await openDiseases([DISEASE_GROUP])
  expect(selectedIds.value).toEqual([DISEASE_ID])
})

test('tags that the user deselects are removed from the draft', async () => {
  storage.set(FRIENDS_DRAFT_KEY, { [STEP_PAGE.diseases]: [DISEASE_ID] })
  const { selectedIds, submitStep } = await openDiseases([DISEASE_GROUP])
  selectedIds.value = []
  await submitStep()
  expect(storage.get(FRIENDS_DRAFT_KEY)).toEqual({ [STEP_PAGE.diseases]: [] })
})
