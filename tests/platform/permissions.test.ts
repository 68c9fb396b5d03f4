import { expect, test, vi } from 'vitest'

/** The results of `requestPermissions`. After a refusal for good, the user has to open the phone's settings. */
const GRANTED = 1
const REFUSED = 0
const REFUSED_FOR_GOOD = -1

const NO_ANSWER = { granted: [] as string[], refused: [] as string[], refusedForGood: [] as string[] }
const CAMERA = 'android.permission.CAMERA'
const CAMERA_EXPLANATION = '相机信息授权提示'

/** Starts the app anew, because it remembers until its end which permissions the user has decided on. */
async function startOnPhone(os: 'android' | 'ios' = 'android') {
  vi.resetModules()
  const [{ permissionExplanations }, { feedback }] = await Promise.all([
    import('@/store/permissionExplanations'),
    import('@/platform/feedback'),
  ])
  const phone = {
    /** What the phone's functions return. For an error, they fail. */
    result: undefined as unknown,
    /** The phone's functions that were called. For a request, the name of the permission. */
    calls: [] as string[],
    /** For each call, the explanation that was on screen. */
    shownExplanations: [] as Array<string | undefined>,
  }
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string, permission?: string) {
      phone.calls.push(permission ?? name)
      phone.shownExplanations.push(permissionExplanations.at(-1)?.title)
      if (phone.result instanceof Error) throw phone.result
      return phone.result
    },
    on: () => () => {},
  })
  const { requestPermissions } = await import('@/store/permissions')
  return { phone, requestPermissions, permissionExplanations, feedback }
}

test('explains the permission while Android asks for it, until the user has decided', async () => {
  const { phone, requestPermissions, permissionExplanations, feedback } = await startOnPhone()
  phone.result = { ...NO_ANSWER, refused: [CAMERA] }
  expect(await requestPermissions('CAMERA')).toBe(REFUSED)
  phone.result = { ...NO_ANSWER, granted: [CAMERA] }
  expect(await requestPermissions('CAMERA')).toBe(GRANTED)
  expect(await requestPermissions('CAMERA')).toBe(GRANTED)

  expect(phone.calls).toEqual([CAMERA, CAMERA, CAMERA])
  expect(phone.shownExplanations).toEqual([CAMERA_EXPLANATION, CAMERA_EXPLANATION, undefined])
  expect(permissionExplanations).toHaveLength(0)
  expect(feedback.dialogs).toHaveLength(0)
})

test.each([
  { case: 'the user has refused for good', result: { ...NO_ANSWER, refused: ['x'], refusedForGood: ['x'] } },
  { case: 'the request fails', result: new Error('failed') },
])('offers the settings of the phone if $case', async ({ result }) => {
  const { phone, requestPermissions, permissionExplanations, feedback } = await startOnPhone()
  phone.result = result
  expect(await requestPermissions('CALL_PHONE')).toBe(REFUSED_FOR_GOOD)
  expect(permissionExplanations).toHaveLength(0)
  expect(feedback.dialogs[0]).toMatchObject({ title: '无法访问电话', confirmText: '前往系统设置' })

  phone.result = undefined
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await vi.waitFor(() => expect(phone.calls).toContain('openAppSettings'))
})

test('requests nothing on iOS, which asks the user by itself', async () => {
  const { phone, requestPermissions } = await startOnPhone('ios')
  expect(await requestPermissions('CAMERA')).toBe(GRANTED)
  expect(phone.calls).toEqual([])
})
