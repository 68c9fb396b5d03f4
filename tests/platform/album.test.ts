/*
 * Runs `savePicture` against a stubbed `velmoraBridge` and checks the returned ending, the order
 * of the native calls and the titles of the dialogs. Each row gives the phone's answers by
 * function name; the stub throws an answer that is an error and returns a file path where a row
 * has none. A separate test checks how `limitCanvasScale` bounds the pixels of a canvas.
 */
import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { limitCanvasScale } from '@/utils/canvas'
import { savePicture } from '@/services/pictures/saving'

/**
 * The computed key replaces one of the three empty lists: 'refused' gives `refused: ['x']` and
 * leaves the other two empty.
 */
const android = (answer: string, system = 'Android 12') => ({
  systemInfo: { system },
  requestPermission: { granted: [], refused: [], refusedForGood: [], [answer]: ['x'] },
})
const no = new Error('no')

test.each([
  ['android', android('granted'), 'saved', ['requestPermission', 'writeFile', 'saveToAlbum'], []],
  ['android', android('refusedForGood', 'Android 13'), 'saved', ['writeFile', 'saveToAlbum'], []],
  ['android', android('refused'), 'denied', ['requestPermission'], ['无法访问相册']],
  ['android', android('refusedForGood'), 'denied', ['requestPermission'], ['无法访问相册']],
  ['ios', { albumAccess: 'undecided' }, 'saved', ['writeFile', 'saveToAlbum'], []],
  ['ios', { writeFile: no }, 'invalid', ['writeFile'], []],
  ['ios', { albumAccess: 'authorized', saveToAlbum: no }, 'failed', ['writeFile', 'saveToAlbum', 'albumAccess'], []],
  [
    'ios',
    { albumAccess: 'denied', saveToAlbum: no },
    'denied',
    ['writeFile', 'saveToAlbum', 'albumAccess'],
    ['无法访问相册'],
  ],
])('saving on %s with %j ends as %s', async (os, answers: Record<string, unknown>, ending, calls, dialogs) => {
  const asked: string[] = []
  feedback.dialogs.length = 0
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string) {
      asked.push(name)
      if (answers[name] instanceof Error) throw answers[name]
      return answers[name] ?? 'file:///picture.png'
    },
  })
  expect(await savePicture('data:image/png;base64,AAAA')).toBe(ending)
  expect(asked.filter((name) => name !== 'systemInfo')).toEqual(calls)
  expect(feedback.dialogs.map(({ title }) => title)).toEqual(dialogs)
})

test('only a picture too long for a phone’s canvas is drawn coarser', () => {
  expect(limitCanvasScale(375, 2000, 4)).toBe(4)
  // At scale 4 this picture would have 375 × 9000 × 16 = 54,000,000 pixels, above 4096² =
  // 16,777,216. The one of 2000 has 12,000,000 and keeps its scale.
  expect(375 * 9000 * limitCanvasScale(375, 9000, 4) ** 2).toBeLessThan(4096 ** 2)
})
