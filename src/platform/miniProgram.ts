/** Opening a mini program inside WeChat. */

import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'
import { isInstalled } from './otherApps'

interface MiniProgram {
  /** WeChat's id of the mini program, which starts with "gh_". */
  originalId: string
  /** The page with its query. */
  path: string
  /** The version: 0 released, 1 development, 2 trial. */
  type: number
}

declare module './bridge' {
  interface BridgeCalls {
    launchMiniProgram(program: MiniProgram): void
  }
}

export const isWechatInstalled = () => isInstalled('wechat')

/**
 * Opens a mini program in WeChat. Resolves when it is open, and in a browser when the user returns from the mock.
 * Rejects if WeChat couldn't open it. A mini program with a result opens this app again, with launch arguments.
 */
export async function launchMiniProgram(program: MiniProgram): Promise<void> {
  if (isPackagedApp()) return callNative('launchMiniProgram', program)
  if (!(await isWechatInstalled())) throw new Error('WeChat is not installed.')
  await confirmInMockApp({
    title: '微信小程序',
    rows: [{ label: '小程序', value: program.originalId || '（未设置）' }],
    link: program.path,
    confirmText: '完成并返回',
    cancelText: '取消并返回',
  })
}
