/** Tests `useStep`: one page of a health self-check, on which the user selects tags, such as symptoms. */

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

/** The form of a check whose query names none. */
const DEFAULT_FORM_ID = '1'
const FIRST_PAGE = 'pages/grow/checkSex/CheckSex'

/** The page that follows the last step. */
const PERSONAL_DATA_PAGE = 'pages/grow/improveData/ImproveData'

const DISEASE_ID = 3
const DISEASE_GROUP = { id: 1, diseaseVOList: [{ id: DISEASE_ID }] }
const FRIEND_ID = '601'
const FRIENDS_DRAFT_KEY = `checkId${DEFAULT_FORM_ID}friendId${FRIEND_ID}`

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
  setResponses({ getDiseaseList: success(groups), selfCheckIntroduce: FORM_RESPONSE })
  const query = { sex: SELF_CHECK_SEX.FEMALE, nextPageObj: { friendId: FRIEND_ID } }
  const step = await runInPage(() => useStep('diseases'), { path: STEP_PAGE.diseases, query })
  await settle()
  return step
}

test('the next step is that of the open form, and not that of another form whose steps are stored', async () => {
  // In the other form, this step is the last one.
  storage.set('checkRoutePaths', [`/${STEP_PAGE.goodHabits}`])
  storage.set('checkRouteFormId', '2')
  const { submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
  await submitStep()
  expect(topPage.value?.path).toBe(STEP_PAGE.diseases)
})

test('the next step has the sex that the user has selected, even if the server suggests another one', async () => {
  const { submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
  await submitStep()
  expect(topPage.value?.query).toEqual({ sex: String(SELF_CHECK_SEX.MALE), id: DEFAULT_FORM_ID, nextPageObj: '{}' })
})

test('the answers contain the selected tags, and which questions the form has asked so far', async () => {
  const { selectedIds, submitStep } = await openGoodHabits(OWN_CHECK_QUERY)
  selectedIds.value = [WALKING.id]
  await submitStep()
  expect(readAnswers()).toEqual({
    itemIds: [],
    habitIds: [WALKING.id],
    diseaseIds: [],
    // Whether the form has asked for good habits, bad habits and diseases.
    remark: [1, 0, 0],
  })
})

test('a link to a single step leads to the first page of the check', async () => {
  const queryOfLink = {} // Only the pages of a check add `nextPageObj`.
  await openGoodHabits(queryOfLink)
  expect(getOpenRoutes()).toEqual([FIRST_PAGE])
})

test('a step without tags is skipped, and answers that an earlier check has left there are deleted', async () => {
  storeAnswers('diseases', [DISEASE_ID])
  await openDiseases(null)
  expect(readAnswers().diseaseIds).toEqual([])
  expect(getOpenRoutes()).toEqual([PERSONAL_DATA_PAGE])
})

// For example, the tags load again after the user has changed to another account.
test('the answers stay if the tags disappear because they could not be loaded again', async () => {
  const { request } = await openDiseases([DISEASE_GROUP])
  storeAnswers('diseases', [DISEASE_ID])
  request.reset()
  await settle()
  expect(readAnswers()).toMatchObject({ diseaseIds: [DISEASE_ID], remark: [0, 0, 1] })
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
