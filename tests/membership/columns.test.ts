/*
 * Checks helpers for time, titles and the Harmony shell at the edges of their ranges, and mounts
 * the agreement to see which event a tap sends.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import { truncateVideoTitle } from '@/features/catalogue/useCourseList'
import { formatTimeLeft } from '@/composables'
import VipAgreement from '@/components/protocol/VipAgreement.vue'
import { isHarmonyShell, toShellPromoterId } from '@/utils/harmony'

test('time left has days only where there are some', () => {
  // 93,784 seconds are one day (86,400), two hours (7,200), three minutes (180) and four seconds.
  expect([93_784, 59, 0, 604_800].map(formatTimeLeft)).toEqual(['1天02:03:04', '00:00:59', '00:00:00', '7天00:00:00'])
})

test('only beside a film a long title is cut', () => {
  // A title of 31 characters stays whole. From 32 on, the first 32 are kept and dots follow, even
  // if nothing was cut off.
  const titles = [31, 32, 40].map((length) => '课'.repeat(length))
  expect(titles.map((courseTitle) => truncateVideoTitle({ courseTitle, hasVideo: true }))).toEqual([
    titles[0],
    `${titles[1]}...`,
    `${titles[1]}...`,
  ])
  expect(truncateVideoTitle({ courseTitle: titles[2] })).toBe(titles[2])
})

test('inside the Harmony shell only whole positive numbers are promoters', () => {
  // 2,147,483,647 is the largest signed 32-bit integer. Inside the shell, valid ids keep their
  // type and others become empty; outside it, nothing changes.
  const ids = ['123', 2_147_483_647, '0', '-1', '12a', '2147483648', 1.5, ' 1', null]
  expect(ids.map((id) => toShellPromoterId(id, true))).toEqual(['123', 2_147_483_647, '', '', '', '', '', '', ''])
  expect(ids.map((id) => toShellPromoterId(id, false))).toEqual(ids)
  expect(['Mozilla/5.0 VLMR-HarmonyShell/1.0', 'VLMR-HarmonyShell/1.0.1', '', undefined].map(isHarmonyShell)).toEqual([
    true,
    false,
    false,
    false,
  ])
})

test('a tap clears the ticked box, and only asks for the tick of an empty one', () => {
  for (const value of [true, false]) {
    const cleared = vi.fn()
    const asked = vi.fn()
    const box = document.createElement('div')
    createApp(() => h(VipAgreement, { value, 'onUpdate:value': cleared, onChooseAgreement: asked })).mount(box)
    box.querySelector<HTMLElement>('[role=checkbox]')!.click()
    expect([cleared.mock.calls, asked.mock.calls]).toEqual(value ? [[[false]], []] : [[], [[true]]])
  }
})
