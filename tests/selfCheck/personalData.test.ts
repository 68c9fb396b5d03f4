import { describe, expect, test } from 'vitest'
import { back, push, topPage } from '@/navigation'
import { useFinalStep } from '@/pages/grow/improveData/useFinalStep'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { useFakeServer } from './fakeServer'

/** The last page of a check, which asks for the personal data and submits the check. The check is about a friend. */

const { setResponses, getSentFields } = useFakeServer()

const FRIEND_ID = '6'
const DRAFT_KEY = `checkId1friendId${FRIEND_ID}`
const PERSON = { name: '阿宝', birthday: '2015-06-01', height: 130, weight: 60 }
const NEW_CHECK_ID = 9
const DAY_MS = 24 * 3600_000

async function openForm() {
  const query = { sex: 0, nextPageObj: { source: '6', friendId: FRIEND_ID, promoteId: '0' } }
  const form = await runInPage(useFinalStep, { query })
  await advanceTime()
  return form
}

test('the name is required', async () => {
  const { submit } = await openForm()
  await submit()
  expect(feedback.toast?.text).toBe('姓名不能为空')
})

test('the data of the previous check fill in only what the user has left empty', async () => {
  const { person, previousData } = await openForm()
  person.value.name = '阿宝'
  const previousPerson = { name: '旧名', birthday: new Date(1990, 4, 12).getTime(), height: 170, weight: 60 }
  setResponses({ getSelfCheckUserInfo: success(previousPerson) })
  await previousData.reload()
  await advanceTime()
  expect(person.value).toEqual({ name: '阿宝', birthday: '1990-05-12', height: 170, weight: 60 })
})

test('the draft stays on the phone until the server has the check', async () => {
  storage.set(DRAFT_KEY, { a: [1] })
  const { person, submit } = await openForm()
  Object.assign(person.value, PERSON)
  await submit()
  expect(storage.get(DRAFT_KEY)).toBeDefined()

  setResponses({ getUserCheckList: success([]), submitSelfCheck: success({ selfCheckId: NEW_CHECK_ID }) })
  await submit()
  await advanceTime()
  expect(storage.get(DRAFT_KEY)).toBeUndefined()
})

test('a double tap submits the check once, and the result waits until the user returns to the page', async () => {
  setResponses({ getUserCheckList: success([]), submitSelfCheck: success({ selfCheckId: NEW_CHECK_ID }) })
  const { person, submit } = await openForm()
  Object.assign(person.value, PERSON)
  const submissions = Promise.all([submit(), submit()])
  await push('pages/cycle/messageCenter/MessageCenter')
  await submissions
  await back()
  await advanceTime()

  const sentChecks = getSentFields('submitSelfCheck')
  expect(sentChecks).toHaveLength(1)
  expect(sentChecks[0]).toMatchObject({
    name: PERSON.name,
    sex: '0',
    shareId: '0',
    friendId: FRIEND_ID,
    habitIds: '',
  })
  expect(topPage.value?.query).toEqual({ ID: String(NEW_CHECK_ID), submit: '1' })
})

describe('after a lost response, when the user opens the form again', () => {
  /** Submits a check without a network, and opens the form again with the network. */
  async function submitAndReopen({ newWeight = PERSON.weight, daysUntilCheckInList = 0 }) {
    setResponses({ getUserCheckList: success([]) })
    const { person, submit } = await openForm()
    Object.assign(person.value, PERSON)
    setResponses({ getUserCheckList: 'offline' })
    await submit()
    person.value.weight = newWeight

    const checkDate = Date.now() + daysUntilCheckInList * DAY_MS
    setResponses({ getUserCheckList: success([{ id: NEW_CHECK_ID, checkDate }]) })
    const reopenedForm = await openForm()
    return { reopenedForm, isCheckFound: feedback.toast?.text === '上一次已经提交成功' }
  }

  test('a check that has arrived leads to its result', async () => {
    const { isCheckFound } = await submitAndReopen({})
    expect(isCheckFound).toBe(true)
    expect(topPage.value?.query.ID).toBe(String(NEW_CHECK_ID))
  })

  test('a check that the user has changed since stays in the form', async () => {
    const { reopenedForm, isCheckFound } = await submitAndReopen({ newWeight: 61 })
    expect(isCheckFound).toBe(true)
    expect(topPage.value?.query.ID).toBeUndefined()
    expect(reopenedForm.person.value.weight).toBe(61)
  })

  test('a check that has not arrived stays in the form, although another phone has submitted one later', async () => {
    const { reopenedForm, isCheckFound } = await submitAndReopen({ daysUntilCheckInList: 3 })
    expect(isCheckFound).toBe(false)
    expect(topPage.value?.query.ID).toBeUndefined()
    expect(reopenedForm.person.value.weight).toBe(PERSON.weight)
  })
})
