/** Android's prompt for permissions. iOS asks by itself when a permission is first needed. */

import { callNative, isPackagedApp } from './bridge'
import { showDialog } from './feedback'
import { platformStorage } from './storage'

/** The permissions that the app may request, and what they allow. The mock of the prompt shows these texts. */
const PURPOSES = {
  'android.permission.CAMERA': '拍摄照片和录制视频',
  'android.permission.CALL_PHONE': '拨打电话',
  'android.permission.READ_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
  'android.permission.WRITE_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
}
type Permission = keyof typeof PURPOSES

/** Lists of permissions, by the user's answer. The names of the fields are fixed by the native part. */
interface PermissionResult {
  granted: string[]
  /** Android asks again when the permission is next requested. */
  refused: string[]
  /** Android doesn't ask again. Only the phone's settings can change that. */
  refusedForGood: string[]
}
type Answer = keyof PermissionResult

declare module './bridge' {
  interface BridgeCalls {
    requestPermission(permission: Permission): PermissionResult
  }
}

/** Android shows its prompt only if the permission is neither granted nor refused for good. */
export const requestAndroidPermission = async (permission: Permission): Promise<PermissionResult> =>
  isPackagedApp() ? callNative('requestPermission', permission) : requestMockPermission(permission)

// The mock for browsers

const MOCK_ANSWERS_KEY = 'permissions'
const getMockAnswers = () => platformStorage.get<Partial<Record<Permission, Answer>>>(MOCK_ANSWERS_KEY) ?? {}

export function grantAllMockPermissions() {
  const answers = Object.fromEntries(Object.keys(PURPOSES).map((permission) => [permission, 'granted']))
  platformStorage.set(MOCK_ANSWERS_KEY, answers)
}

async function requestMockPermission(permission: Permission): Promise<PermissionResult> {
  const answer = await getMockAnswer(permission)
  return { granted: [], refused: [], refusedForGood: [], [answer]: [permission] }
}

/** Like Android, this mock asks again after the first refusal, but not after the second. */
async function getMockAnswer(permission: Permission): Promise<Answer> {
  const previousAnswer = getMockAnswers()[permission]
  if (previousAnswer === 'granted' || previousAnswer === 'refusedForGood') return previousAnswer

  const isSecondPrompt = previousAnswer === 'refused'
  const { confirmed } = await showDialog({
    text: `要允许“Velmora”${PURPOSES[permission]}吗？`,
    confirmText: '允许',
    cancelText: isSecondPrompt ? '拒绝且不再询问' : '拒绝',
    showCancel: true,
  })
  const refusal = isSecondPrompt ? 'refusedForGood' : 'refused'
  const answer = confirmed ? 'granted' : refusal
  platformStorage.set(MOCK_ANSWERS_KEY, { ...getMockAnswers(), [permission]: answer })
  return answer
}
