/** The entry scene is the part of the home tab, such as a pop-up, that has led the user to a training. */

import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import {
  appendTrainingEntryScene,
  getTrainingEntrySceneForOrder,
  markTrainingEntrySceneForTarget,
} from '@/services/trainingEntry'

const TRAINING_LINK = '/pages/profile/aiShortVideo/Detail?id=3'
const TRAINING_WEB_LINK = 'https://a.example/#/pages/profile/landingTraining/LandingTraining'

/** The app doesn't count this list as a training. */
const OTHER_LINK = '/pages/profile/trainingCampList/TrainingCampList'
/**
 * Taps and reads get explicit times, so the checks of the ten-day limit don't depend on the real
 * clock.
 */
const TAPPED_AT = 1000
const TEN_DAYS_MS = 10 * 24 * 3_600_000
const STORAGE_KEY = 'vlmr_training_entry_scene_context'

// The entry scene outlives a single call because it is stored, so without this a tap in one test
// could decide the result of the next.
beforeEach(() => localStorage.clear())

test('without a tap, the entry scene of an order is "other"', () => {
  expect(getTrainingEntrySceneForOrder()).toBe('other')
})

test.each([
  { target: TRAINING_LINK, type: 'a link to a training' },
  { target: { miniProgramPagePath: TRAINING_LINK }, type: 'an entry of the home tab that leads to a training' },
])('orders contain the entry scene for ten days after a tap on $type', ({ target }) => {
  expect(markTrainingEntrySceneForTarget(target, 'popup', TAPPED_AT)).toBe(true)
  // The limit is inclusive. Ten days are 864,000,000 ms, so a tap at 1000 still counts at
  // 864,001,000 and no longer at 864,001,001.
  expect(getTrainingEntrySceneForOrder(TAPPED_AT + TEN_DAYS_MS)).toBe('popup')
  expect(getTrainingEntrySceneForOrder(TAPPED_AT + TEN_DAYS_MS + 1)).toBe('other')
})

test('an outdated entry scene is removed from the storage', () => {
  markTrainingEntrySceneForTarget(TRAINING_LINK, 'popup', TAPPED_AT)
  // Proves that the tap was stored under this key. Otherwise the last expectation would also pass
  // if nothing had ever been written.
  expect(storage.keys()).toContain(STORAGE_KEY)
  // Only the side effect matters here: reading an outdated scene is what deletes it.
  getTrainingEntrySceneForOrder(TAPPED_AT + TEN_DAYS_MS + 1)
  expect(storage.keys()).not.toContain(STORAGE_KEY)
})

test('a later tap on a link to another page changes nothing', () => {
  markTrainingEntrySceneForTarget(TRAINING_LINK, 'popup', TAPPED_AT)
  const otherLink = '/pages/profile/aiShortVideo/DetailExtra' // Only starts like the path of a training.
  const isTraining = markTrainingEntrySceneForTarget(otherLink, 'banner', TAPPED_AT + 1)
  expect(isTraining).toBe(false)
  // If the second tap had counted, this would be "banner".
  expect(getTrainingEntrySceneForOrder(TAPPED_AT + 1)).toBe('popup')
})

// The parameter is joined with "&" if the link has a query and with "?" if it has none, even
// behind a hash. An entry scene that is already there is replaced in its place, and `x=1` after it
// stays.
test.each([
  { link: TRAINING_LINK, result: `${TRAINING_LINK}&entryScene=banner` },
  { link: TRAINING_WEB_LINK, result: `${TRAINING_WEB_LINK}?entryScene=banner` },
  { link: `${TRAINING_LINK}&entryScene=other&x=1`, result: `${TRAINING_LINK}&entryScene=banner&x=1` },
])('adding the entry scene turns $link into $result', ({ link, result }) => {
  expect(appendTrainingEntryScene(link, 'banner')).toBe(result)
})

test('the entry scene is not added to a link to another page', () => {
  expect(appendTrainingEntryScene(OTHER_LINK, 'banner')).toBe(OTHER_LINK)
})
