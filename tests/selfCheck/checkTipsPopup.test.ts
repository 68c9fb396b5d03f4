/** Tests the popup that asks for whom a check is, or for that person's sex. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import CheckTipsPopup from '@/features/selfCheck/CheckTipsPopup.vue'
import * as navigation from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { settle, useFakeServer } from './fakeServer'

// Resets the phone before each test.
useFakeServer()

/** The values of the prop `chooseIndex`. */
const QUESTION = { FOR_WHOM: 1, SEX: 2, INVALID: 3 }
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
  const popup = () =>
    h(CheckTipsPopup, {
      showCheck,
      chooseIndex,
      onShowCheckTips: (wasClosed) => events.push(wasClosed ? 'popup closed' : 'user checks themselves'),
      onChooseGender: (sex) => events.push(sex === SELF_CHECK_SEX.MALE ? 'male' : 'female'),
    })
  await runInPage(() => undefined, { component: popup })
  await settle()
}

const getButtons = () => [...document.querySelectorAll<HTMLElement>('[role=dialog] button')]

async function tapButton(position: 'first' | 'second' | 'last') {
  const index = { first: 0, second: 1, last: -1 }[position]
  getButtons().at(index)!.click()
  await advanceTime(CLOSE_DELAY_MS)
}

test('the user selects the sex', async () => {
  await openPopup(QUESTION.SEX)
  await tapButton('first')
  await tapButton('second')
  expect(events).toEqual(['male', 'female'])
})

describe('the user selects for whom the check is', () => {
  test('for themselves', async () => {
    await openPopup(QUESTION.FOR_WHOM)
    await tapButton('first')
    expect(events).toEqual(['user checks themselves'])
  })

  test('for a friend, whom they pick from the list of friends', async () => {
    await openPopup(QUESTION.FOR_WHOM)
    await tapButton('second')
    expect(events).toEqual([])
    expect(navigation.topPage.value).toMatchObject({
      path: 'pages/grow/helpFriendCheck/HelpFriendCheck',
      query: { from: 'help' },
    })
  })
})

test.each([
  { title: 'for whom the check is', question: QUESTION.FOR_WHOM, buttonCount: 3 },
  { title: 'for the sex', question: QUESTION.SEX, buttonCount: 3 },
  { title: 'nothing, because its question is invalid', question: QUESTION.INVALID, buttonCount: 1 },
])('the last button closes a popup that asks $title, and then the page', async ({ question, buttonCount }) => {
  await openPopup(question)
  expect(getButtons()).toHaveLength(buttonCount)
  await tapButton('last')
  expect(events).toEqual(['popup closed', 'page closed'])
})

test('a closed popup has no buttons', async () => {
  await openPopup(QUESTION.SEX, { showCheck: false })
  expect(getButtons()).toEqual([])
})
