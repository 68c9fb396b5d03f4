/** Android's prompt for permissions. iOS asks by itself when a permission is first needed. */

import { callNative, isPackagedApp } from './bridge'
import { showDialog } from './feedback'
import { platformStorage } from './storage'

/** The permissions that the app may request. The mock of the prompt shows what they allow. */
const MOCK_PROMPT_TEXTS = {
  'android.permission.CAMERA': '拍摄照片和录制视频',
  'android.permission.CALL_PHONE': '拨打电话',
  'android.permission.READ_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
  'android.permission.WRITE_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
}
type Permission = keyof typeof MOCK_PROMPT_TEXTS

/**
 * `refused`: Android asks again when the permission is next requested. `refusedForGood`: Android doesn't ask again, and
 * only the phone's settings can change that.
 */
type Answer = 'granted' | 'refused' | 'refusedForGood'

declare module './bridge' {
  interface BridgeCalls {
    /** Returns the permission in one or more of these lists. */
    requestPermission(permission: Permission): Record<Answer, string[]>
  }
}

/**
 * Asks the user for a permission. Android shows its prompt only if the permission is neither granted nor refused for
 * good.
 */
export async function requestAndroidPermission(permission: Permission): Promise<Answer> {
  if (!isPackagedApp()) return answerMockPrompt(permission)
  const { granted, refused, refusedForGood } = await callNative('requestPermission', permission)
  // Android may also list a permission as refused if it is refused for good.
  if (refusedForGood.length) return 'refusedForGood'
  if (refused.length) return 'refused'
  // Without any answer, the settings are the only way left for the user.
  return granted.length ? 'granted' : 'refusedForGood'
}

// The mock for browsers

const MOCK_ANSWERS_KEY = 'permissions'
const readMockAnswers = () => platformStorage.get<Partial<Record<Permission, Answer>>>(MOCK_ANSWERS_KEY) ?? {}

/** Grants all permissions. The mock of the phone's settings calls this. */
export function grantAllMockPermissions() {
  const permissions = Object.keys(MOCK_PROMPT_TEXTS)
  platformStorage.set(MOCK_ANSWERS_KEY, Object.fromEntries(permissions.map((permission) => [permission, 'granted'])))
}

/**
 * Asks the user for a permission. Like Android, this mock asks again after the first refusal, but not after the second.
 */
async function answerMockPrompt(permission: Permission): Promise<Answer> {
  const previousAnswer = readMockAnswers()[permission]
  if (previousAnswer === 'granted' || previousAnswer === 'refusedForGood') return previousAnswer

  const isSecondPrompt = previousAnswer === 'refused'
  const { confirmed } = await showDialog({
    text: `要允许“Velmora”${MOCK_PROMPT_TEXTS[permission]}吗？`,
    confirmText: '允许',
    cancelText: isSecondPrompt ? '拒绝且不再询问' : '拒绝',
    showCancel: true,
  })
  const refusal = isSecondPrompt ? 'refusedForGood' : 'refused'
  const answer = confirmed ? 'granted' : refusal
  platformStorage.set(MOCK_ANSWERS_KEY, { ...readMockAnswers(), [permission]: answer })
  return answer
}
