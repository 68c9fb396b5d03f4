import { beforeEach, expect, test, vi } from 'vitest'

const nothing = { granted: [] as string[], refused: [] as string[], refusedForGood: [] as string[] }
let answer: unknown
let asked: string[]
let explained: Array<string | undefined>

/** What was settled is forgotten with each launch, so each test has one of its own. */
async function launchApp(os = 'android') {
  vi.resetModules()
  const [{ permissionExplanations }, { feedback }] = await Promise.all([
    import('@/store/permissionExplanations'),
    import('@/platform/feedback'),
  ])
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string, permission?: string) {
      asked.push(permission ?? name)
      explained.push(permissionExplanations.at(-1)?.title)
      if (answer instanceof Error) throw answer
      return answer
    },
    on: () => () => {},
  })
  return { ...(await import('@/store/permissions')), permissionExplanations, feedback }
}
beforeEach(() => {
  asked = []
  explained = []
})

test('the reason stands while Android asks, and never again once that is settled', async () => {
  const { requestPermissions, permissionExplanations, feedback } = await launchApp()
  answer = { ...nothing, refused: ['x'] }
  expect(await requestPermissions('CAMERA')).toBe(0)
  answer = { ...nothing, granted: ['x'] }
  expect([await requestPermissions('CAMERA'), await requestPermissions('CAMERA')]).toEqual([1, 1])
  expect(explained).toEqual(['相机信息授权提示', '相机信息授权提示', undefined])
  expect(asked[0]).toBe('android.permission.CAMERA')
  expect([permissionExplanations.length, feedback.dialogs.length]).toEqual([0, 0])
})

test.each([
  ['a refusal for good', { ...nothing, refused: ['x'], refusedForGood: ['x'] }],
  ['a failed question', new Error('no')],
])('after %s the member is shown the way to the settings', async (_, given) => {
  const { requestPermissions, permissionExplanations, feedback } = await launchApp()
  answer = given
  expect(await requestPermissions('CALL_PHONE')).toBe(-1)
  expect(permissionExplanations.length).toBe(0)
  expect(feedback.dialogs[0]).toMatchObject({ title: '无法访问电话', confirmText: '前往系统设置' })
  answer = undefined
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await vi.waitFor(() => expect(asked).toContain('openAppSettings'))
})

test('iOS asks by itself', async () => {
  const { requestPermissions } = await launchApp('ios')
  expect([await requestPermissions('CAMERA'), asked]).toEqual([1, []])
})
