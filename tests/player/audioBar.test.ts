import { afterEach, beforeEach, expect, test } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { ITEM_TYPE, type AudioBarFields } from '@/apis/records/player'
import AudioBar from '@/components/player/AudioBar.vue'
import { resetPlayer } from '@/store/player'
import { createItem, player } from '@/store/player/state'

/** The audio controls of a detail page. The course in the player lasts 200 seconds. */

const COURSE_IN_PLAYER = 5
const OTHER_COURSE = 6
const RECORDING: AudioBarFields = { resourceAddress: '/media/5', resourceDuration: '01:02:05' }

let app: App
beforeEach(() => {
  player.item = createItem({ id: COURSE_IN_PLAYER, type: ITEM_TYPE.COURSE })
  player.duration = 200
})
afterEach(() => {
  app.unmount()
  resetPlayer()
})

function showBar(courseId: number) {
  app = createApp(AudioBar, { id: courseId, type: ITEM_TYPE.COURSE, recording: RECORDING })
  const element = document.createElement('div')
  app.mount(element)
  return { slider: element.querySelector('input')!, getTime: () => element.querySelector('.time')!.textContent }
}

test('the slider stops three seconds before the end', async () => {
  const { slider, getTime } = showBar(COURSE_IN_PLAYER)
  slider.value = '100'
  slider.dispatchEvent(new Event('change'))
  await nextTick()
  expect(player.position).toBe(197)
  expect(getTime()).toBe('03:17/03:20')
})

test('the slider is disabled while another course is in the player', () => {
  const { slider, getTime } = showBar(OTHER_COURSE)
  expect(slider.disabled).toBe(true)
  expect(getTime()).toBe('00:00/01:02:05')
})

test('if another course starts while the user drags the slider, its position stays', async () => {
  const { slider } = showBar(COURSE_IN_PLAYER)
  slider.value = '50'
  slider.dispatchEvent(new Event('input'))
  player.item = createItem({ id: OTHER_COURSE, type: ITEM_TYPE.COURSE })
  slider.dispatchEvent(new Event('change'))
  expect(player.position).toBe(0)
})
