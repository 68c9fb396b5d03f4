import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import {
  appendTrainingEntryScene,
  getTrainingEntrySceneForOrder,
  markTrainingEntrySceneForTarget,
} from '@/services/trainingEntry'

const TRAINING_LINK = '/pages/profile/aiShortVideo/Detail?id=3'
const TAPPED_AT = 1000
const TEN_DAYS_MS = 10 * 24 * 3600_000

beforeEach(() => localStorage.clear())

test('an order within ten days names the pop-up that led to the training', () => {
  expect(getTrainingEntrySceneForOrder()).toBe('other')
  const isTraining = markTrainingEntrySceneForTarget({ miniProgramPagePath: TRAINING_LINK }, 'popup', TAPPED_AT)
  expect(isTraining).toBe(true)
  expect(getTrainingEntrySceneForOrder(TAPPED_AT + TEN_DAYS_MS)).toBe('popup')
  expect(getTrainingEntrySceneForOrder(TAPPED_AT + TEN_DAYS_MS + 1)).toBe('other')
  expect(storage.keys()).not.toContain('vlmr_training_entry_scene_context')
})

test('a later tap on a link to another page changes nothing', () => {
  markTrainingEntrySceneForTarget(TRAINING_LINK, 'popup', TAPPED_AT)
  const isTraining = markTrainingEntrySceneForTarget('/pages/profile/aiShortVideo/DetailExtra', 'banner', TAPPED_AT)
  expect(isTraining).toBe(false)
  expect(getTrainingEntrySceneForOrder(TAPPED_AT)).toBe('popup')
})

const WEB_LINK = 'https://a.example/#/pages/profile/landingTraining/LandingTraining'
const OTHER_LINK = '/pages/profile/trainingCampList/TrainingCampList'
test.each([
  { link: TRAINING_LINK, result: `${TRAINING_LINK}&entryScene=banner` },
  { link: WEB_LINK, result: `${WEB_LINK}?entryScene=banner` },
  { link: `${TRAINING_LINK}&entryScene=other&x=1`, result: `${TRAINING_LINK}&entryScene=banner&x=1` },
  { link: OTHER_LINK, result: OTHER_LINK },
])('$link becomes $result', ({ link, result }) => {
  expect(appendTrainingEntryScene(link, 'banner')).toBe(result)
})
