/** Tests how the packaged app saves a picture to the phone's album. */

import { expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { savePicture } from '@/services/pictures/saving'
import { stubNativeBridge } from '../support/nativeBridge'

const PICTURE_DATA_URL = 'data:image/png;base64,AAAA'
const WRITTEN_FILE_PATH = 'file:///picture.png'
const ALBUM_DENIED_TITLE = '无法访问相册'
const ALBUM_PERMISSION = 'android.permission.READ_EXTERNAL_STORAGE'

/** The simulated phone rejects a call if its result is an error. */
const NATIVE_ERROR = new Error('failed')

/** Creates the results of the native functions on Android for the user's answer to the request for the permission. */
const createAndroidResults = (answer: 'granted' | 'refused' | 'refusedForGood', system = 'Android 12') => ({
  systemInfo: { system },
  requestPermission: { granted: [], refused: [], refusedForGood: [], [answer]: [ALBUM_PERMISSION] },
  writeFile: WRITTEN_FILE_PATH,
})

interface SaveCase {
  case: string
  os: 'android' | 'ios'
  nativeResults: Record<string, unknown>
  expectedResult: Awaited<ReturnType<typeof savePicture>>
  expectedNativeCalls: string[]
  expectedDialogTitles: string[]
}

test.each<SaveCase>([
  {
    case: 'on Android, if the user allows it',
    os: 'android',
    nativeResults: createAndroidResults('granted'),
    expectedResult: 'saved',
    expectedNativeCalls: ['requestPermission', 'writeFile', 'saveToAlbum'],
    expectedDialogTitles: [],
  },
  {
    case: 'on Android 13, which needs no permission',
    os: 'android',
    // If the app asked for it, the request would fail, and so would this test.
    nativeResults: createAndroidResults('refusedForGood', 'Android 13'),
    expectedResult: 'saved',
    expectedNativeCalls: ['writeFile', 'saveToAlbum'],
    expectedDialogTitles: [],
  },
  {
    case: 'on Android, if the user refuses',
    os: 'android',
    nativeResults: createAndroidResults('refused'),
    expectedResult: 'denied',
    expectedNativeCalls: ['requestPermission'],
    expectedDialogTitles: [ALBUM_DENIED_TITLE],
  },
  {
    // After a refusal for good, requesting the permission already offers the phone's settings. Saving must not offer
    // them again.
    case: 'on Android, if the user has refused for good',
    os: 'android',
    nativeResults: createAndroidResults('refusedForGood'),
    expectedResult: 'denied',
    expectedNativeCalls: ['requestPermission'],
    expectedDialogTitles: [ALBUM_DENIED_TITLE],
  },
  {
    case: 'on iOS',
    os: 'ios',
    nativeResults: { writeFile: WRITTEN_FILE_PATH },
    expectedResult: 'saved',
    expectedNativeCalls: ['writeFile', 'saveToAlbum'],
    expectedDialogTitles: [],
  },
  {
    case: 'on iOS, if the file can’t be written',
    os: 'ios',
    nativeResults: { writeFile: NATIVE_ERROR },
    expectedResult: 'invalid',
    expectedNativeCalls: ['writeFile'],
    expectedDialogTitles: [],
  },
  {
    case: 'on iOS, if saving fails although the user has allowed it',
    os: 'ios',
    nativeResults: { writeFile: WRITTEN_FILE_PATH, saveToAlbum: NATIVE_ERROR, albumAccess: 'authorized' },
    expectedResult: 'failed',
    expectedNativeCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    expectedDialogTitles: [],
  },
  {
    case: 'on iOS, if saving fails because the user has refused',
    os: 'ios',
    nativeResults: { writeFile: WRITTEN_FILE_PATH, saveToAlbum: NATIVE_ERROR, albumAccess: 'denied' },
    expectedResult: 'denied',
    expectedNativeCalls: ['writeFile', 'saveToAlbum', 'albumAccess'],
    expectedDialogTitles: [ALBUM_DENIED_TITLE],
  },
])(
  'the result of saving a picture is "$expectedResult" $case',
  async ({ os, nativeResults, expectedResult, expectedNativeCalls, expectedDialogTitles }) => {
    feedback.dialogs.length = 0
    const { calls } = stubNativeBridge({ os, results: nativeResults })
    expect(await savePicture(PICTURE_DATA_URL)).toBe(expectedResult)
    // How often the app asks for Android's version doesn't matter.
    const calledNames = calls.map(([name]) => name).filter((name) => name !== 'systemInfo')
    expect(calledNames).toEqual(expectedNativeCalls)
    expect(feedback.dialogs.map(({ title }) => title)).toEqual(expectedDialogTitles)
  },
)
