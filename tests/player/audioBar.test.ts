/** The audio controls of a detail page. */

import { afterEach, beforeEach, expect, test } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { ITEM_TYPE, type AudioBarFields } from '@/apis/records/player'
import AudioBar from '@/components/player/AudioBar.vue'
import { resetPlayer } from '@/store/player'
import { createItem, player } from '@/store/player/state'

const COURSE_IN_PLAYER_ID = 5
const OTHER_COURSE_ID = 6

/** In seconds. The page shows it as 03:20. */
const DURATION_IN_PLAYER = 200

/** What the server says about the recording. Its duration is only shown while another course is in the player. */
const RECORDING: AudioBarFields = { resourceAddress: '/media/5', resourceDuration: '01:02:05' }

let app: App | undefined
// The player's state is shared by all tests, so each one starts with the same course and ends with
// a reset.
beforeEach(() => {
  player.item = createItem({ id: COURSE_IN_PLAYER_ID, type: ITEM_TYPE.COURSE })
  player.duration = DURATION_IN_PLAYER
})
afterEach(() => {
  app?.unmount()
  app = undefined
  resetPlayer()
})

/**
 * The element is never added to the document; the tests send their events straight to the slider.
 */
function mountAudioBar(courseId: number) {
  app = createApp(AudioBar, { id: courseId, type: ITEM_TYPE.COURSE, recording: RECORDING })
  const element = document.createElement('div')
  app.mount(element)
  const slider = element.querySelector('input')!
  return {
    slider,
    // Takes a percentage of the duration. As in a browser, 'input' is sent during the drag and
    // 'change' only on release.
    dragSlider(percent: number) {
      slider.value = String(percent)
      slider.dispatchEvent(new Event('input'))
    },
    releaseSlider: () => slider.dispatchEvent(new Event('change')),
    getTimeText: () => element.querySelector('.time')!.textContent,
  }
}

test('the slider stops three seconds before the end, so that a slip of the finger doesn’t end the course', async () => {
  const { dragSlider, releaseSlider, getTimeText } = mountAudioBar(COURSE_IN_PLAYER_ID)
  dragSlider(100)
  releaseSlider()
  await nextTick()
  // 100 % of 200 seconds would be 200, so the limit gives 197, shown as 03:17.
  expect(player.position).toBe(DURATION_IN_PLAYER - 3)
  expect(getTimeText()).toBe('03:17/03:20')
})

test('the slider is disabled while another course is in the player', () => {
  const { slider, getTimeText } = mountAudioBar(OTHER_COURSE_ID)
  expect(slider.disabled).toBe(true)
  // The duration comes from `RECORDING`, not from the player, whose 200 seconds belong to the
  // other course.
  expect(getTimeText()).toBe('00:00/01:02:05')
})

test('releasing the slider doesn’t move a course that has started in the meantime', () => {
  const { dragSlider, releaseSlider } = mountAudioBar(COURSE_IN_PLAYER_ID)
  dragSlider(50)
  // The drag to 50 % would mean second 100. By the time of the release, the player holds another
  // course, so its position has to stay at 20.
  player.item = createItem({ id: OTHER_COURSE_ID, type: ITEM_TYPE.COURSE })
  player.position = 20
  releaseSlider()
  expect(player.position).toBe(20)
})
