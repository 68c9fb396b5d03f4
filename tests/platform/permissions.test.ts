/** Tests how the app asks the user for permissions on Android. */

import { expect, test, vi } from 'vitest'
import { PERMISSION_RESULT } from '@/store/permissions'
import { stubNativeBridge } from '../support/nativeBridge'

/**
 * The app's code uses the short name 'CAMERA', while the bridge receives this full one.
 */
const CAMERA = 'android.permission.CAMERA'
const CALL_PHONE = 'android.permission.CALL_PHONE'
const CAMERA_EXPLANATION = '相机信息授权提示'

/** What Android returns after the user's answer. */
const CAMERA_GRANTED = { granted: [CAMERA], refused: [], refusedForGood: [] }
/**
 * A plain refusal leads to `DENIED`, after which the app may ask again. Only `refusedForGood`
 * leads to `DENIED_PERMANENTLY`.
 */
const CAMERA_REFUSED = { granted: [], refused: [CAMERA], refusedForGood: [] }

/** Loads the modules again, because they remember the user's answers until the app ends. */
async function loadPermissions() {
  vi.resetModules()
  // All three are imported after the same reset, so that they share their state. A `feedback`
  // imported at the top of the file would be another instance, and its dialogs would stay empty.
  const [{ requestPermission }, { permissionExplanations }, { feedback }] = await Promise.all([
    import('@/store/permissions'),
    import('@/store/permissionExplanations'),
    import('@/platform/feedback'),
  ])
  return { requestPermission, permissionExplanations, feedback }
}

test('the app explains a permission while Android asks for it, but not after the user has granted it', async () => {
  const { requestPermission, permissionExplanations, feedback } = await loadPermissions()
  /** The explanation that was on screen during each request. */
  const shownExplanations: Array<string | undefined> = []
  // Taken from the front, one for each request: the first is refused, the next two are granted.
  const answers = [CAMERA_REFUSED, CAMERA_GRANTED, CAMERA_GRANTED]
  const { getArguments } = stubNativeBridge({
    results: {
      // A function as the result runs at the moment of the request, which is the only time when
      // the explanation can be seen.
      requestPermission() {
        shownExplanations.push(permissionExplanations.at(-1)?.title)
        return answers.shift()
      },
    },
  })
  expect(await requestPermission('CAMERA')).toBe(PERMISSION_RESULT.DENIED)
  expect(await requestPermission('CAMERA')).toBe(PERMISSION_RESULT.GRANTED)
  expect(await requestPermission('CAMERA')).toBe(PERMISSION_RESULT.GRANTED)

  expect(getArguments('requestPermission')).toEqual([CAMERA, CAMERA, CAMERA])
  // The second request still has an explanation, since the first was refused. The third comes
  // after a grant, so the list is empty and the title undefined.
  expect(shownExplanations).toEqual([CAMERA_EXPLANATION, CAMERA_EXPLANATION, undefined])
  expect(permissionExplanations).toHaveLength(0)
  expect(feedback.dialogs).toHaveLength(0)
})

test.each([
  {
    case: 'the user has refused for good',
    // This counts even if Android lists the permission as refused, too.
    answer: { granted: [], refused: [CALL_PHONE], refusedForGood: [CALL_PHONE] },
  },
  { case: 'the request fails', answer: new Error('failed') },
])('the app offers the phone’s settings, and opens them, if $case', async ({ answer }) => {
  const { requestPermission, permissionExplanations, feedback } = await loadPermissions()
  const { getArguments } = stubNativeBridge({ results: { requestPermission: answer } })
  // The result arrives while the dialog is still open, so `requestPermission` doesn't wait for the
  // user's decision about the settings.
  expect(await requestPermission('CALL_PHONE')).toBe(PERMISSION_RESULT.DENIED_PERMANENTLY)
  expect(permissionExplanations).toHaveLength(0)
  expect(feedback.dialogs[0]).toMatchObject({ title: '无法访问电话', confirmText: '前往系统设置' })

  // Closing the dialog as confirmed stands for a tap on its confirm button.
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  // The settings open only after the closed dialog's promise has been handled, so an immediate
  // check would come too early.
  await vi.waitFor(() => expect(getArguments('openAppSettings')).toHaveLength(1))
})

test('the app requests no permission on iOS, which asks the user by itself', async () => {
  const { requestPermission } = await loadPermissions()
  const { calls } = stubNativeBridge({ os: 'ios' })
  expect(await requestPermission('CAMERA')).toBe(PERMISSION_RESULT.GRANTED)
  expect(calls).toEqual([])
})
