/** Tests the page that introduces a form, and from which users start a check for themselves or for a friend. */

import { describe, expect, test } from 'vitest'
import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import { back, getCurrentPath, topPage, type Params } from '@/navigation'
import { useCheckIntro } from '@/pages/grow/checkIntro/useCheckIntro'
import { success } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'
import { PHONE_REQUIRED_RESPONSE, settle, useFakeServer } from './fakeServer'

const { setResponses, getSentFields } = useFakeServer()

const INTRO_PAGE = 'pages/grow/checkIntro/CheckIntro'
const SEX_PAGE = 'pages/grow/checkSex/CheckSex'

/** The query that turns the login page into the page for the phone number. */
const PHONE_PAGE_QUERY = { state: 'bind', code: '1', isAuth: '1' }

async function openIntro(query: Params = {}) {
  const intro = await runInPage(useCheckIntro, { path: INTRO_PAGE, query })
  await settle()
  return intro
}
async function goBack() {
  await back()
  await settle()
}

describe('if the server requires a phone number', () => {
  test('the page for the phone number opens, but not again when the user returns without a number', async () => {
    setResponses({ selfCheckIntroduce: PHONE_REQUIRED_RESPONSE })
    await openIntro()
    expect(topPage.value?.query).toEqual(PHONE_PAGE_QUERY)
    await goBack()
    expect(getSentFields('selfCheckIntroduce')).toHaveLength(2) // The page has tried again by itself.
    expect(getCurrentPath()).toBe(INTRO_PAGE)
  })

  test('the page for the phone number opens again if the user taps the button to retry', async () => {
    setResponses({ selfCheckIntroduce: PHONE_REQUIRED_RESPONSE })
    const { formRequest } = await openIntro()
    await goBack()
    await formRequest.reload()
    await settle()
    expect(topPage.value?.query).toEqual(PHONE_PAGE_QUERY)
  })

  test('the introduction loads when the user returns with a phone number', async () => {
    setResponses({ selfCheckIntroduce: PHONE_REQUIRED_RESPONSE })
    const { formRequest } = await openIntro()
    setResponses({ selfCheckIntroduce: success({ name: '自检' }) })
    await goBack()
    expect(formRequest.data.value).toEqual({ name: '自检' })
  })
})

describe('if the user is not a student', () => {
  const NOT_A_STUDENT_RESPONSE = success({ auth: false })

  test('a user who comes from the list of forms cannot check themselves, but sees the button for friends', async () => {
    setResponses({ selfCheckIntroduce: NOT_A_STUDENT_RESPONSE })
    const { checkForYou: startOwnCheck, canCheckFriend } = await openIntro({ source: CHECK_SOURCE.FORM_LIST })
    startOwnCheck()
    expect(getCurrentPath()).toBe(INTRO_PAGE)
    expect(canCheckFriend).toBe(true) // A tap on this button only says that the form is for students.
  })

  test('a user whom somebody has invited can check themselves, but not a friend', async () => {
    setResponses({ selfCheckIntroduce: NOT_A_STUDENT_RESPONSE })
    const { checkForYou: startOwnCheck, canCheckFriend } = await openIntro({
      source: CHECK_SOURCE.INVITATION,
      promoteId: 0, // Counts as an id like any other.
    })
    startOwnCheck()
    expect(getCurrentPath()).toBe(SEX_PAGE)
    expect(canCheckFriend).toBe(false)
  })
})
