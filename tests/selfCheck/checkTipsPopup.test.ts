/** Tests the popup that asks for whom a check is, or for that person's sex. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import CheckTipsPopup from '@/features/selfCheck/CheckTipsPopup.vue'
import * as navigation from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { settle, useFakeServer } from './fakeServer'

// The popup sends no requests, but this also provides fake timers for each test.
useFakeServer()

/** The values of the prop `chooseIndex`. With an unknown one, the popup must still have its close button. */
const QUESTION = { FOR_WHOM: 1, SEX: 2, UNKNOWN: 3 }

/** The page closes this long after the popup. */
const CLOSE_DELAY_MS = 10

/** What the popup has done, in this order. */
let events: string[]
beforeEach(() => {
  events = []
  vi.spyOn(navigation, 'back').mockImplementation(async () => {
    events.push('page closed')
    return { ok: true }
  })
})

async function openPopup(chooseIndex: number, { showCheck = true } = {}) {
  // The popup only closes once the parent sets `showCheck` to false, which this one never does.
  const popup = () =>
    h(CheckTipsPopup, {
      showCheck,
      chooseIndex,
      onShowCheckTips: (wasClosed) => events.push(wasClosed ? 'popup closed' : 'user checks themselves'),
      onChooseGender: (sex) => events.push(`sex ${sex}`),
    })
  await runInPage(() => undefined, { component: popup })
  await settle()
}

const getButtons = () => [...document.querySelectorAll<HTMLElement>('[role=dialog] button')]

async function tapButton(label: string) {
  getButtons()
    .find(({ textContent }) => textContent?.trim() === label)!
    .click()
  await settle()
}

/** Taps the close button, which is below the choices. */
async function closePopup() {
  getButtons().at(-1)!.click()
  await advanceTime(CLOSE_DELAY_MS)
}

test('the user selects the sex', async () => {
  await openPopup(QUESTION.SEX)
  await tapButton('男')
  await tapButton('女')
  expect(events).toEqual([`sex ${SELF_CHECK_SEX.MALE}`, `sex ${SELF_CHECK_SEX.FEMALE}`])
})

describe('the user selects for whom the check is', () => {
  test('a user can check themselves', async () => {
    await openPopup(QUESTION.FOR_WHOM)
    await tapButton('给自己检测')
    expect(events).toEqual(['user checks themselves'])
  })

  test('a user who checks a friend picks them from the list of friends', async () => {
    await openPopup(QUESTION.FOR_WHOM)
    await tapButton('帮好友检测')
    expect(events).toEqual([])
    expect(navigation.topPage.value).toMatchObject({
      path: 'pages/grow/helpFriendCheck/HelpFriendCheck',
      query: { from: 'help' },
    })
  })
})

test.each([
  { title: 'the question for whom the check is', question: QUESTION.FOR_WHOM, choiceCount: 2 },
  { title: 'the question about the sex', question: QUESTION.SEX, choiceCount: 2 },
  { title: 'an unknown question', question: QUESTION.UNKNOWN, choiceCount: 0 },
])('with $title, the close button closes the popup, and then the page', async ({ question, choiceCount }) => {
  await openPopup(question)
  expect(getButtons()).toHaveLength(choiceCount + 1) // The last one is the close button.
  await closePopup()
  expect(events).toEqual(['popup closed', 'page closed'])
})

test('a closed popup has no buttons', async () => {
  await openPopup(QUESTION.SEX, { showCheck: false })
  expect(getButtons()).toEqual([])
})
