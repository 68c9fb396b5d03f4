import { expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { savePicture } from '@/services/pictures/saving'
import { stubNativeBridge } from '../support/nativeBridge'

const PICTURE = 'data:image/png;base64,AAAA'
const FILE = 'file:///picture.png'
const ALBUM_DENIED_TITLE = '无法访问相册'
const PERMISSION = 'android.permission.READ_EXTERNAL_STORAGE'
const NATIVE_ERROR = new Error('failed')

/** What the native functions return if Android asks the user for the permission, and the user gives this answer. */
const createAndroidResults = (answer: 'granted' | 'refused' | 'refusedForGood', system = 'Android 12') => ({
  systemInfo: { system },
  requestPermission: { granted: [], refused: [], refusedForGood: [], [answer]: [PERMISSION] },
  writeFile: FILE,
})

interface SaveCase {
  case: string
  os: 'android' | 'ios'
  nativeResults: Record<string, unknown>
  result: Awaited<ReturnType<typeof savePicture>>
  nativeCalls: string[]
  dialogTitles: string[]
}

test.each<SaveCase>([
  {
    case: 'Android, the user allows it',
    os: 'android',
    nativeResults: createAndroidResults('granted'),
    result: 'saved',
    nativeCalls: ['requestPermission', 'writeFile', 'saveToAlbum'],
    dialogTitles: [],
  },
  {
    case: 'Android 13, which needs no permission',
    os: 'android',
    nativeResults: createAndroidResults('refusedForGood', 'Android 13'),
    result: 'saved',
    nativeCalls: ['writeFile', 'saveToAlbum'],
    dialogTitles: [],
  },
  {
    case: 'Android, the user refuses',
    os: 'android',
    nativeResults: createAndroidResults('refused'),
    result: 'denied',
    nativeCalls: ['requestPermission'],
    dialogTitles: [ALBUM_DENIED_TITLE],
  },
  {
    // The app offers the settings in another place than after a first refusal. There must only be one dialog.
    case: 'Android, the user has refused for good',
    os: 'android',
    nativeResults: createAndroidResults('refusedForGood'),
    result: 'denied',
    nativeCalls: ['requestPermission'],
    dialogTitles: [ALBUM_DENIED_TITLE],
  },
  {
    case: 'iOS',
    os: 'ios',
    nativeResults: { writeFile: FILE },
    result: 'saved',
    nativeCalls: ['writeFile', 'saveToAlbum'],
    dialogTitles: [],
  },
  {
    case: 'iOS, the file can’t be written',
    os: 'ios',
    nativeResults: { writeFile: NATIVE_ERROR },
    result: 'invalid',
    nativeCalls: ['writeFile'],
    dialogTitles: [],
  },
  {
    case: 'iOS, saving fails although the user has allowed it',
    os: 'ios',
    nativeResults: { writeFile: FILE, saveToAlbum: NATIVE_ERROR, albumAccess: 'authorized' },
    result: 'failed',
    nativeCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    dialogTitles: [],
  },
  {
    case: 'iOS, saving fails because the user has refused',
    os: 'ios',
    nativeResults: { writeFile: FILE, saveToAlbum: NATIVE_ERROR, albumAccess: 'denied' },
    result: 'denied',
    nativeCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    dialogTitles: [ALBUM_DENIED_TITLE],
  },
])('returns $result: $case', async ({ os, nativeResults, result, nativeCalls, dialogTitles }) => {
  feedback.dialogs.length = 0
  const { calls } = stubNativeBridge({ os, results: nativeResults })
  expect(await savePicture(PICTURE)).toBe(result)
  // How often the app asks for Android's version doesn't matter.
  const calledNames = calls.map(([name]) => name).filter((name) => name !== 'systemInfo')
  expect(calledNames).toEqual(nativeCalls)
  expect(feedback.dialogs.map(({ title }) => title)).toEqual(dialogTitles)
})
