/**
 * Which pop-up picture the home tab shows. Each launch of the app allows one more picture on that day. If the user
 * doesn't open the home tab after a launch, that picture is shown later.
 */

import { beforeEach, expect, test } from 'vitest'
import { choosePopup } from '@/pages/index/popup/choosePopup'
import { popupRecord } from '@/services/homePopups'

beforeEach(() => localStorage.clear())

const createPictures = (...ids: number[]) => ids.map((id) => ({ id, image: `${id}.png` }))
const setLaunchCount = (launchCount: number) => popupRecord.update({ launchCount })

/** Does what the home tab does when the server has sent these pictures. Returns the id of the picture that is shown. */
function showNext(serverIds: number[], failedIds?: Set<number>): number | undefined {
  const choice = choosePopup(createPictures(...serverIds), failedIds)
  choice?.markAsShown()
  return choice?.popup.id
}

test('one picture is shown after the first launch of the day', () => {
  setLaunchCount(1)
  expect(showNext([1, 2, 3])).toBe(1)
  expect(showNext([1, 2, 3])).toBeUndefined()
})

test('the home tab catches up on launches after which it was not opened', () => {
  setLaunchCount(1)
  showNext([1, 2, 3])
  setLaunchCount(3)
  expect(showNext([1, 2, 3])).toBe(2)
  expect(showNext([1, 2, 3])).toBe(3)
  expect(showNext([1, 2, 3])).toBeUndefined()
})

test('each picture is shown only once a day', () => {
  setLaunchCount(2)
  showNext([1, 2])
  showNext([1, 2])
  setLaunchCount(9)
  expect(showNext([1, 2])).toBeUndefined()
})

test('new pictures are shown before older ones if the server sends them first', () => {
  setLaunchCount(1)
  showNext([1, 2])
  setLaunchCount(2)
  expect(showNext([4, 1])).toBe(4)
})

test('a new picture takes the place of a withdrawn one without another launch', () => {
  setLaunchCount(1)
  showNext([1])
  expect(showNext([4])).toBe(4)
})

test('a picture that the server has withdrawn today is still shown, after all others', () => {
  setLaunchCount(2)
  showNext([1, 2, 3])
  showNext([1, 2, 3])
  // Now the server withdraws picture 3, which nobody has seen yet.
  setLaunchCount(3)
  expect(showNext([1, 2])).toBe(3)
  expect(showNext([1, 2])).toBeUndefined()
})

test('a picture that could not be loaded is shown later', () => {
  setLaunchCount(2)
  expect(showNext([1, 2], new Set([1]))).toBe(2)
  expect(showNext([1, 2])).toBe(1)
  expect(showNext([1, 2])).toBeUndefined()
})

test('a picture that was never marked as shown is chosen again', () => {
  setLaunchCount(1)
  choosePopup(createPictures(1, 2))
  expect(showNext([1, 2])).toBe(1)
})

test('after midnight, no picture is shown before the next launch of the app', () => {
  setLaunchCount(4)
  popupRecord.update({ day: '2020-01-01' })
  // The record is from an earlier day, so its launches no longer count.
  expect(showNext([1])).toBeUndefined()
  setLaunchCount(1)
  expect(showNext([1])).toBe(1)
})
