import { expect, test, vi } from 'vitest'
import { stubNativeBridge } from '../support/nativeBridge'

/** The results of `requestPermissions`. */
const PERMISSION = { GRANTED: 1, DENIED: 0, DENIED_PERMANENTLY: -1 }

const CAMERA = 'android.permission.CAMERA'
const CALL_PHONE = 'android.permission.CALL_PHONE'
const CAMERA_EXPLANATION = '相机信息授权提示'

/** The user's answers, as Android returns them. */
const GRANTED = { granted: [CAMERA], refused: [], refusedForGood: [] }
const REFUSED = { granted: [], refused: [CAMERA], refusedForGood: [] }

/** Loads the modules again, because they remember the user's answers until the app ends. */
async function loadPermissions() {
  vi.resetModules()
  const [{ requestPermissions }, { permissionExplanations }, { feedback }] = await Promise.all([
    import('@/store/permissions'),
    import('@/store/permissionExplanations'),
    import('@/platform/feedback'),
  ])
  return { requestPermissions, permissionExplanations, feedback }
}

test('explains the permission while Android asks for it, until the user has granted it', async () => {
  const { requestPermissions, permissionExplanations, feedback } = await loadPermissions()
  const shownExplanations: Array<string | undefined> = []
  const answers = [REFUSED, GRANTED, GRANTED]
  const { getArguments } = stubNativeBridge({
    results: {
      requestPermission() {
        shownExplanations.push(permissionExplanations.at(-1)?.title)
        return answers.shift()
      },
    },
  })
  expect(await requestPermissions('CAMERA')).toBe(PERMISSION.DENIED)
  expect(await requestPermissions('CAMERA')).toBe(PERMISSION.GRANTED)
  expect(await requestPermissions('CAMERA')).toBe(PERMISSION.GRANTED)

  expect(getArguments('requestPermission')).toEqual([CAMERA, CAMERA, CAMERA])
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
])('offers the settings of the phone if $case', async ({ answer }) => {
  const { requestPermissions, permissionExplanations, feedback } = await loadPermissions()
  const { getArguments } = stubNativeBridge({ results: { requestPermission: answer } })
  expect(await requestPermissions('CALL_PHONE')).toBe(PERMISSION.DENIED_PERMANENTLY)
  expect(permissionExplanations).toHaveLength(0)
  expect(feedback.dialogs[0]).toMatchObject({ title: '无法访问电话', confirmText: '前往系统设置' })

  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await vi.waitFor(() => expect(getArguments('openAppSettings')).toHaveLength(1))
})

test('requests nothing on iOS, which asks the user by itself', async () => {
  const { requestPermissions } = await loadPermissions()
  const { calls } = stubNativeBridge({ os: 'ios' })
  expect(await requestPermissions('CAMERA')).toBe(PERMISSION.GRANTED)
  expect(calls).toEqual([])
})
