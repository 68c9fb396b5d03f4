/** The audio controls of a detail page. */

import { afterEach, beforeEach, expect, test } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { ITEM_TYPE, type AudioBarFields } from '@/apis/records/player'
import AudioBar from '@/components/player/AudioBar.vue'
import { resetPlayer } from '@/store/player'
import { createItem, player } from '@/store/player/state'

const COURSE_IN_PLAYER = 5
const OTHER_COURSE = 6
/** In seconds. The page shows it as 03:20. */
const DURATION_IN_PLAYER = 200
/** The recording as the page knows it. While the course is in the player, the duration of the player counts. */
const RECORDING: AudioBarFields = { resourceAddress: '/media/5', resourceDuration: '01:02:05' }

let app: App | undefined
beforeEach(() => {
  player.item = createItem({ id: COURSE_IN_PLAYER, type: ITEM_TYPE.COURSE })
  player.duration = DURATION_IN_PLAYER
})
afterEach(() => {
  app?.unmount()
  app = undefined
  resetPlayer()
})

function mountAudioBar(courseId: number) {
  app = createApp(AudioBar, { id: courseId, type: ITEM_TYPE.COURSE, recording: RECORDING })
  const element = document.createElement('div')
  app.mount(element)
  return { slider: element.querySelector('input')!, getTimeText: () => element.querySelector('.time')!.textContent }
}

test('the slider stops three seconds before the end, so that a slip of the finger doesn’t end the course', async () => {
  const { slider, getTimeText } = mountAudioBar(COURSE_IN_PLAYER)
  slider.value = '100' // percent
  slider.dispatchEvent(new Event('change'))
  await nextTick()
  expect(player.position).toBe(DURATION_IN_PLAYER - 3)
  expect(getTimeText()).toBe('03:17/03:20')
})

test('the slider is disabled while another course is in the player', () => {
  const { slider, getTimeText } = mountAudioBar(OTHER_COURSE)
  expect(slider.disabled).toBe(true)
  expect(getTimeText()).toBe('00:00/01:02:05')
})

test('if another course starts while the user drags the slider, its position stays', () => {
  const { slider } = mountAudioBar(COURSE_IN_PLAYER)
  slider.value = '50'
  slider.dispatchEvent(new Event('input'))
  player.item = createItem({ id: OTHER_COURSE, type: ITEM_TYPE.COURSE })
  slider.dispatchEvent(new Event('change'))
  expect(player.position).toBe(0)
})
