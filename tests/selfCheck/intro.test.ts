import { describe, expect, test } from 'vitest'
import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import { back, getCurrentRoute, topPage, type Params } from '@/navigation'
import { useIntro } from '@/pages/grow/checkIntro/useIntro'
import { success } from '../support/fakeFetch'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { useFakeServer } from './fakeServer'

/** The introduction of a form. */

const { setResponses, getSentFields } = useFakeServer()

const INTRO_PAGE = 'pages/grow/checkIntro/CheckIntro'
const PHONE_REQUIRED = { code: 201, msg: '' }

async function openIntro(query: Params = {}) {
  const intro = await runInPage(useIntro, { path: INTRO_PAGE, query })
  await advanceTime()
  return intro
}
async function goBack() {
  await back()
  await advanceTime()
}

describe('if the server requires a phone number', () => {
  test('the introduction opens the page for the phone number only once', async () => {
    setResponses({ selfCheckIntroduce: PHONE_REQUIRED })
    await openIntro()
    expect(topPage.value?.query).toEqual({ state: 'bind', code: '1', isAuth: '1' })
    await goBack()
    expect(getCurrentRoute()).toBe(INTRO_PAGE)
    expect(getSentFields('selfCheckIntroduce')).toHaveLength(2)
  })

  test('the introduction loads when the user returns with a phone number', async () => {
    setResponses({ selfCheckIntroduce: PHONE_REQUIRED })
    const { form } = await openIntro()
    await goBack()
    // The user taps the button to retry, which opens the page for the phone number again.
    await form.reload()
    await advanceTime()
    setResponses({ selfCheckIntroduce: success({ name: '自检' }) })
    await goBack()
    expect(form.data.value).toEqual({ name: '自检' })
  })
})

describe('a user who is no student', () => {
  test('can not start a check from the list of forms', async () => {
    setResponses({ selfCheckIntroduce: success({ auth: false }) })
    const { checkForYou, canCheckFriend } = await openIntro({ source: CHECK_SOURCE.FORM_LIST })
    checkForYou()
    expect(getCurrentRoute()).toBe(INTRO_PAGE)
    expect(canCheckFriend).toBe(true)
  })

  test('can start a check by an invitation, but not for friends', async () => {
    setResponses({ selfCheckIntroduce: success({ auth: false }) })
    const { checkForYou, canCheckFriend } = await openIntro({ source: CHECK_SOURCE.INVITATION, promoteId: 0 })
    checkForYou()
    expect(getCurrentRoute()).toBe('pages/grow/checkSex/CheckSex')
    expect(canCheckFriend).toBe(false)
  })
})
