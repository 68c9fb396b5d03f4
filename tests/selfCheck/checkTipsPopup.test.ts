import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import CheckTipsPopup from '@/features/selfCheck/CheckTipsPopup.vue'
import * as navigation from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { useFakeServer } from './fakeServer'

/** The popup that asks for whom the check is, or for that person's sex. */

useFakeServer()

const QUESTION = { FOR_WHOM: 1, SEX: 2, UNKNOWN: 3 }

/** What the popup has done, in this order. */
let events: string[]
beforeEach(() => {
  events = []
  vi.spyOn(navigation, 'back').mockImplementation(async () => {
    events.push('page closed')
    return { ok: true }
  })
})

/** Taps all buttons in the popup, from top to bottom. The last one is the close button. */
async function tapAllButtons({ chooseIndex, showCheck = true }: { chooseIndex: number; showCheck?: boolean }) {
  const popup = () =>
    h(CheckTipsPopup, {
      showCheck,
      chooseIndex,
      onShowCheckTips: (wasClosed) => events.push(wasClosed ? 'popup closed' : 'for the user'),
      onChooseGender: (sex) => events.push(sex === SELF_CHECK_SEX.MALE ? 'male' : 'female'),
    })
  await runInPage(() => undefined, { component: popup })
  await advanceTime()
  for (const button of document.querySelectorAll<HTMLElement>('[role=dialog] button')) button.click()
  await advanceTime(10)
}

test('the user selects the sex', async () => {
  await tapAllButtons({ chooseIndex: QUESTION.SEX })
  expect(events).toEqual(['male', 'female', 'popup closed', 'page closed'])
})

test('the user selects for whom the check is', async () => {
  await tapAllButtons({ chooseIndex: QUESTION.FOR_WHOM })
  expect(events).toEqual(['for the user', 'popup closed'])
  expect(navigation.topPage.value).toMatchObject({
    path: 'pages/grow/helpFriendCheck/HelpFriendCheck',
    query: { from: 'help' },
  })
})

test('an unknown question has only the close button', async () => {
  await tapAllButtons({ chooseIndex: QUESTION.UNKNOWN })
  expect(events).toEqual(['popup closed', 'page closed'])
})

test('a closed popup has no buttons', async () => {
  await tapAllButtons({ chooseIndex: QUESTION.SEX, showCheck: false })
  expect(events).toEqual([])
})
