/**
 * Tests the last page of a check, which asks for the personal data and submits the check. All checks here are about a
 * friend.
 */

import { describe, expect, test } from 'vitest'
import { CHECK_SOURCE, SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { back, push, topPage } from '@/navigation'
import { useFinalStep } from '@/pages/grow/improveData/useFinalStep'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'
import { settle, STEP_PAGE, useFakeServer } from './fakeServer'

const { setResponses, getSentFields } = useFakeServer()

const FRIEND_ID = '601'

/** "0" counts as an id like any other. */
const PROMOTER_ID = '0'

/** The storage key of the user's answers about the friend. The first number is the id of the form, by default 1. */
const SELECTION_DRAFT_KEY = `checkId1friendId${FRIEND_ID}`
const PERSON = { name: '阿宝', birthday: '2015-06-01', height: 130, weight: 60 }
const NEW_CHECK_ID = 9
const DAY_MS = 24 * 3600_000

/**
 * Opens the page as the last step of a check about the friend. Responses that the page needs while
 * it opens must be set before this call.
 */
async function openForm() {
  const nextPageObj = { source: CHECK_SOURCE.FORM_LIST, friendId: FRIEND_ID, promoteId: PROMOTER_ID }
  const form = await runInPage(useFinalStep, { query: { sex: SELF_CHECK_SEX.MALE, nextPageObj } })
  await settle()
  return form
}

async function openCompletedForm() {
  const form = await openForm()
  Object.assign(form.person.value, PERSON)
  return form
}

/**
 * Both endpoints are switched together, because a submission also involves the list of checks.
 */
const acceptSubmission = () =>
  setResponses({ getUserCheckList: success([]), submitSelfCheck: success({ selfCheckId: NEW_CHECK_ID }) })
const loseNetwork = () => setResponses({ getUserCheckList: 'offline', submitSelfCheck: 'offline' })

test('the name is required', async () => {
  const { submit } = await openForm()
  await submit()
  expect(feedback.toast?.text).toBe('姓名不能为空')
})

test('the data of the previous check fill in only what the user has left empty', async () => {
  const { person, previousCheckRequest } = await openForm()
  person.value.name = '阿宝'
  // A date and time without an offset is read as local time, so the test expects the same day in
  // every time zone.
  const birthday = new Date('1990-05-12T00:00:00').getTime()
  setResponses({ getSelfCheckUserInfo: success({ name: '旧名', birthday, height: 170, weight: 60 }) })
  // The response is only set after the name has been typed, and this request delivers it. The
  // typed name therefore has to win over "旧名", while the three empty fields are filled.
  await previousCheckRequest.reload()
  await settle()
  expect(person.value).toEqual({ name: '阿宝', birthday: '1990-05-12', height: 170, weight: 60 })
})

test('the selections of all steps stay on the phone until the server has the check', async () => {
  // Stands for the answers of an earlier step, which the last page doesn't ask for itself but has
  // to clean up.
  storage.set(SELECTION_DRAFT_KEY, { [STEP_PAGE.goodHabits]: [1] })
  const { submit } = await openCompletedForm()
  loseNetwork()
  await submit()
  // A failed submission must not remove the answers, because the second attempt below still needs
  // them.
  expect(storage.get(SELECTION_DRAFT_KEY)).toBeDefined()

  acceptSubmission()
  await submit()
  await settle()
  expect(storage.get(SELECTION_DRAFT_KEY)).toBeUndefined()
})

test('a double tap submits the check once', async () => {
  acceptSubmission()
  const { submit } = await openCompletedForm()
  // The second call starts while the first is still waiting for the server, as with a real double
  // tap. Awaiting them one after the other would not test this.
  await Promise.all([submit(), submit()])
  expect(getSentFields('submitSelfCheck')).toHaveLength(1)
})

test('the submitted check contains the person, the friend and the promoter', async () => {
  acceptSubmission()
  const { submit } = await openCompletedForm()
  await submit()
  // The fields are compared as text, so the sex is converted. The promoter "0" must arrive as
  // well, although the number 0 would be falsy.
  expect(getSentFields('submitSelfCheck')).toMatchObject([
    {
      name: PERSON.name,
      sex: String(SELF_CHECK_SEX.MALE),
      shareId: PROMOTER_ID,
      friendId: FRIEND_ID,
      habitIds: '', // The user has selected none.
    },
  ])
})

test('if another page covers the form during the submission, the result opens when the user returns', async () => {
  acceptSubmission()
  const { submit } = await openCompletedForm()
  // Not awaited yet, so that the other page opens while the submission is still running.
  const submission = submit()
  await push('pages/cycle/messageCenter/MessageCenter')
  await submission
  await back()
  await settle()
  // The result was not on top while the message page was open. It has to appear after the return,
  // with the id that the server has given to the check.
  expect(topPage.value?.query).toEqual({ ID: String(NEW_CHECK_ID), submit: '1' })
})

describe('after a submission without a response, when the user opens the form again', () => {
  /**
   * Submits a check without a network. The user may then change the weight. When the form opens again, the server lists
   * one check, which was made `daysUntilListedCheck` after the submission.
   */
  async function submitAndReopen({ weightAfterSubmit = PERSON.weight, daysUntilListedCheck = 0 } = {}) {
    setResponses({ getUserCheckList: success([]) }) // The app loads this list before the submission.
    const { person, submit } = await openCompletedForm()
    loseNetwork()
    await submit()
    // This happens after the failed attempt, so the form now differs from what was sent if the
    // weight is another one.
    person.value.weight = weightAfterSubmit

    // With 0 days, the listed check fits the time of the attempt and counts as the lost one. With
    // 3 days, it has to be taken for a different check.
    const checkDate = Date.now() + daysUntilListedCheck * DAY_MS
    setResponses({ getUserCheckList: success([{ id: NEW_CHECK_ID, checkDate }]) })
    // The form is opened without filling it in, so any values in it have been kept from the first
    // time.
    const reopenedForm = await openForm()
    // The lost network may also have led to a message, so the text is compared, not just the
    // presence of a toast.
    const isReportedAsReceived = feedback.toast?.text === '上一次已经提交成功'
    return { reopenedForm, isReportedAsReceived }
  }

  test('a check that has arrived leads to its result', async () => {
    const { isReportedAsReceived } = await submitAndReopen()
    expect(isReportedAsReceived).toBe(true)
    expect(topPage.value?.query.ID).toBe(String(NEW_CHECK_ID))
  })

  // The user is told that the first version has arrived, but opening its result would hide the new
  // weight. The form therefore stays open with 61 instead of the submitted 60.
  test('a check that the user has changed since stays in the form', async () => {
    const { reopenedForm, isReportedAsReceived } = await submitAndReopen({ weightAfterSubmit: 61 })
    expect(isReportedAsReceived).toBe(true)
    expect(topPage.value?.query.ID).toBeUndefined()
    expect(reopenedForm.person.value.weight).toBe(61)
  })

  test('a check that has not arrived stays in the form, although another one was submitted days later', async () => {
    const { reopenedForm, isReportedAsReceived } = await submitAndReopen({ daysUntilListedCheck: 3 })
    expect(isReportedAsReceived).toBe(false)
    expect(topPage.value?.query.ID).toBeUndefined()
    // The unsent data must still be there, so that the user can submit them again.
    expect(reopenedForm.person.value.weight).toBe(PERSON.weight)
  })
})
