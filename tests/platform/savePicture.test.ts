import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { savePicture } from '@/services/pictures/saving'
import { limitCanvasScale } from '@/utils/canvas'

const PICTURE = 'data:image/png;base64,AAAA'
const ALBUM_DENIED = '无法访问相册'
const PHONE_ERROR = new Error('failed')

/** On Android 12 and older, the app needs a permission. The user gives this answer when asked. */
const createAndroidPhone = (answer: 'granted' | 'refused' | 'refusedForGood', system = 'Android 12') => ({
  systemInfo: { system },
  requestPermission: { granted: [], refused: [], refusedForGood: [], [answer]: ['android.permission'] },
})

interface Saving {
  case: string
  os: 'android' | 'ios'
  /** What the phone's functions return. For an error, they fail. */
  phoneResults: Record<string, unknown>
  result: Awaited<ReturnType<typeof savePicture>>
  phoneCalls: string[]
  dialogs: string[]
}

test.each<Saving>([
  {
    case: 'Android, the user allows it',
    os: 'android',
    phoneResults: createAndroidPhone('granted'),
    result: 'saved',
    phoneCalls: ['requestPermission', 'writeFile', 'saveToAlbum'],
    dialogs: [],
  },
  {
    case: 'Android 13, which needs no permission',
    os: 'android',
    phoneResults: createAndroidPhone('refusedForGood', 'Android 13'),
    result: 'saved',
    phoneCalls: ['writeFile', 'saveToAlbum'],
    dialogs: [],
  },
  {
    case: 'Android, the user refuses',
    os: 'android',
    phoneResults: createAndroidPhone('refused'),
    result: 'denied',
    phoneCalls: ['requestPermission'],
    dialogs: [ALBUM_DENIED],
  },
  {
    case: 'Android, the user has refused for good',
    os: 'android',
    phoneResults: createAndroidPhone('refusedForGood'),
    result: 'denied',
    phoneCalls: ['requestPermission'],
    dialogs: [ALBUM_DENIED],
  },
  {
    case: 'iOS',
    os: 'ios',
    phoneResults: { albumAccess: 'undecided' },
    result: 'saved',
    phoneCalls: ['writeFile', 'saveToAlbum'],
    dialogs: [],
  },
  {
    case: 'iOS, the file can’t be written',
    os: 'ios',
    phoneResults: { writeFile: PHONE_ERROR },
    result: 'invalid',
    phoneCalls: ['writeFile'],
    dialogs: [],
  },
  {
    case: 'iOS, saving fails although the user has allowed it',
    os: 'ios',
    phoneResults: { albumAccess: 'authorized', saveToAlbum: PHONE_ERROR },
    result: 'failed',
    phoneCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    dialogs: [],
  },
  {
    case: 'iOS, saving fails because the user has refused',
    os: 'ios',
    phoneResults: { albumAccess: 'denied', saveToAlbum: PHONE_ERROR },
    result: 'denied',
    phoneCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    dialogs: [ALBUM_DENIED],
  },
])('returns $result: $case', async ({ os, phoneResults, result, phoneCalls, dialogs }) => {
  const calls: string[] = []
  feedback.dialogs.length = 0
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string) {
      if (name !== 'systemInfo') calls.push(name)
      const phoneResult = phoneResults[name]
      if (phoneResult instanceof Error) throw phoneResult
      return phoneResult ?? 'file:///picture.png'
    },
  })
  expect(await savePicture(PICTURE)).toBe(result)
  expect(calls).toEqual(phoneCalls)
  expect(feedback.dialogs.map(({ title }) => title)).toEqual(dialogs)
})

test('reduces the scale of a canvas only if a phone couldn’t draw it', () => {
  expect(limitCanvasScale(375, 2000, 4)).toBe(4)
  const scale = limitCanvasScale(375, 9000, 4)
  const pixels = 375 * scale * (9000 * scale)
  const MAX_PIXELS = 4096 ** 2
  expect(pixels).toBeLessThan(MAX_PIXELS)
})
